/*
 * Answers requests from a table instead of a network. Start notes each address, looks it up and
 * passes on the stored answer or an error; both go out as posted jobs, so callbacks don't run
 * inside Start.
 */
#include "engine/net/offline_net.h"

namespace engine {

void OfflineNet::SetAnswer(const std::string& address, int status, std::string body) {
  // A second answer for the same address replaces the first.
  answers_[address] = {status, std::move(body)};
}

void OfflineNet::Start(std::shared_ptr<WebTransfer> transfer) {
  asked_.push_back(transfer->request.address);
  WebAnswer answer;
  const auto stored = answers_.find(transfer->request.address);
  if (stored == answers_.end()) {
    answer.error = "no connection";
  } else if (answer.status = stored->second.status; answer.status >= 400) {
    answer.error = "The requested URL returned error: " + std::to_string(answer.status);
  } else {
    answer.received = static_cast<int64_t>(stored->second.body.size());
    if (transfer->WantsPieces())
      PassPiece(transfer, stored->second.body);
    else
      answer.body = stored->second.body;
  }
  PassAnswer(transfer, std::move(answer));
}

}  // namespace engine
