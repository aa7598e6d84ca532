/*
 * Takes web requests, gives each to a file reader or a backend, and brings the results back as
 * posted jobs. Send makes a WebTransfer, which counts itself as open; ReadFile or the backend then
 * calls PassPiece and finally PassAnswer, and the callbacks of an aborted transfer are left out.
 * The count falls once per transfer, at its answer, abort or destruction, whichever comes first,
 * and KeepPace waits for it to reach zero.
 */
#include "engine/net/net.h"

#include <chrono>
#include <condition_variable>
#include <mutex>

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

// How many transfers are under way.
struct Open {
  std::mutex mutex;
  std::condition_variable noneLeft;
  int count = 0;
};
Open& AllOpen() {
  static auto* const open = new Open;  // never destroyed: the net's thread may outlive other statics
  return *open;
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

WebTransfer::WebTransfer(WebRequest request, OnAnswer onAnswer, OnPiece onPiece)
    : request(std::move(request)), onAnswer_(std::move(onAnswer)), onPiece_(std::move(onPiece)) {
  const std::lock_guard lock(AllOpen().mutex);
  ++AllOpen().count;
}
WebTransfer::~WebTransfer() {
  End();
}

void WebTransfer::Abort() {
  aborted_ = true;
  End();
}

void WebTransfer::End() {
  // Abort, PassAnswer and the destructor all come here; the exchange lets just one of them count
  // down.
  if (ended_.exchange(true)) return;
  const std::lock_guard lock(AllOpen().mutex);
  if (--AllOpen().count == 0) AllOpen().noneLeft.notify_all();
}

void NetBackend::PassPiece(const std::shared_ptr<WebTransfer>& transfer, std::string bytes) {
  // The test runs with the job, so a piece posted before an Abort is dropped too. Callers must
  // have checked WantsPieces, as onPiece_ is called without a test.
  PostJob([transfer, bytes = std::move(bytes)] {
    if (!transfer->IsAborted()) transfer->onPiece_(bytes);
  });
}

void NetBackend::PassAnswer(const std::shared_ptr<WebTransfer>& transfer, WebAnswer answer) {
  PostJob([transfer, answer = std::move(answer)] {
    if (!transfer->IsAborted() && transfer->onAnswer_) transfer->onAnswer_(answer);
  });
  // Comes after the posting: a KeepPace woken by this must find the answer's job already there.
  transfer->End();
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
  // Destroys the old backend: a CurlNet joins its thread here, and its open transfers get no
  // answer.
  Backend() = std::move(backend);
}

void Net::KeepPace(double seconds) {
  std::unique_lock lock(AllOpen().mutex);
  AllOpen().noneLeft.wait_for(lock, std::chrono::duration<double>(seconds),
                              [] { return AllOpen().count == 0; });
}

}  // namespace engine
