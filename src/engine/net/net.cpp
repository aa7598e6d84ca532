#include "engine/net/net.h"

#include "engine/base/posted_jobs.h"
#include "engine/base/workers.h"
#include "engine/files/files.h"
#include "engine/net/curl_net.h"

namespace engine {
namespace {

std::unique_ptr<NetBackend>& Backend() {
  static std::unique_ptr<NetBackend> backend;
  return backend;
}

// The path of a local address; empty for all others.
std::string PathOf(const std::string& address) {
  constexpr std::string_view scheme = "file://";
  if (address.starts_with(scheme)) return address.substr(scheme.size());
  return address.find("://") == std::string::npos ? address : "";
}

void ReadFile(const std::shared_ptr<WebTransfer>& transfer, const std::string& path) {
  WebAnswer answer;
  auto content = files::Read(path);
  if (content) {
    answer.status = 200;
    answer.received = static_cast<int64_t>(content->size());
    if (transfer->WantsPieces())
      NetBackend::PassPiece(transfer, std::move(*content));
    else
      answer.body = std::move(*content);
  } else {
    answer.error = "there is no file " + path;
  }
  NetBackend::PassAnswer(transfer, std::move(answer));
}

}  // namespace

void NetBackend::PassPiece(const std::shared_ptr<WebTransfer>& transfer, std::string bytes) {
  PostJob([transfer, bytes = std::move(bytes)] {
    if (!transfer->IsAborted()) transfer->onPiece_(bytes);
  });
}

void NetBackend::PassAnswer(const std::shared_ptr<WebTransfer>& transfer, WebAnswer answer) {
  PostJob([transfer, answer = std::move(answer)] {
    if (!transfer->IsAborted() && transfer->onAnswer_) transfer->onAnswer_(answer);
  });
}

std::shared_ptr<WebTransfer> Net::Send(WebRequest request, WebTransfer::OnAnswer onAnswer,
                                       WebTransfer::OnPiece onPiece) {
  const std::string path = request.ownFiles ? PathOf(request.address) : "";
  auto transfer = std::make_shared<WebTransfer>(std::move(request), std::move(onAnswer), std::move(onPiece));
  if (!path.empty()) {
    Workers::Run([transfer, path] { ReadFile(transfer, path); });
  } else {
    if (!Backend()) Backend() = std::make_unique<CurlNet>();
    Backend()->Start(transfer);
  }
  return transfer;
}

void Net::SetBackend(std::unique_ptr<NetBackend> backend) {
  Backend() = std::move(backend);
}

}  // namespace engine
