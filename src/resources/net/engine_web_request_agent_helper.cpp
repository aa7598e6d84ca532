/*
 * Turns both forms of Request into a single transfer by engine::Net and reports its end as one of
 * two events, with the answer's body or with the error text.
 */
#include "resources/net/engine_web_request_agent_helper.h"

#include <utility>

#include "engine/net/net.h"

namespace GameFrame {

void EngineWebRequestAgentHelper::Request(const std::string& webRequestUri,
                                          const std::optional<HttpHeaders>& headers) {
  // No body at all, which differs from an empty one.
  Send(webRequestUri, std::nullopt, headers);
}
void EngineWebRequestAgentHelper::Request(const std::string& webRequestUri, const std::string& postData,
                                          const std::optional<HttpHeaders>& headers) {
  Send(webRequestUri, postData, headers);
}

void EngineWebRequestAgentHelper::Send(const std::string& address, std::optional<std::string> body,
                                       const std::optional<HttpHeaders>& headers) {
  engine::WebRequest request;
  request.address = address;
  request.body = std::move(body);
  // The limit is kept by WebRequestWorker::Update, which counts the seconds itself.
  request.timeoutSeconds = 0;
  request.headers["Content-Type"] = "application/json;charset=UTF-8";
  // Written after the default, so a caller's "Content-Type" replaces it.
  if (headers)
    for (const auto& [name, value] : *headers) request.headers[name] = value;
  // The callback holds a bare pointer to this helper, so the destructor aborts the transfer
  // through Reset.
  request_ = engine::Net::Send(std::move(request), [this](const engine::WebAnswer& answer) {
    if (answer.Good())
      WebRequestAgentHelperComplete(WebRequestAgentHelperCompleteEventArgs::Create(answer.body));
    else
      WebRequestAgentHelperError(WebRequestAgentHelperErrorEventArgs::Create(answer.error));
  });
}

void EngineWebRequestAgentHelper::Reset() {
  // The member is emptied before Abort runs, so a second or nested Reset finds nothing to end.
  if (const auto ended = std::exchange(request_, nullptr)) ended->Abort();
}

}  // namespace GameFrame
