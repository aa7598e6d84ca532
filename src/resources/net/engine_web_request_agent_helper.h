#pragma once

#include <memory>

#include "resources/net/agent_helpers.h"

namespace engine {
class WebTransfer;
}

namespace GameFrame {

// Sends web requests by the engine's net, one at a time. How long one may take is its worker's business.
class EngineWebRequestAgentHelper : public IWebRequestAgentHelper {
 public:
  ~EngineWebRequestAgentHelper() override { Reset(); }
  void Request(const std::string& webRequestUri, const std::optional<HttpHeaders>& headers) override;
  void Request(const std::string& webRequestUri, const std::string& postData,
               const std::optional<HttpHeaders>& headers) override;
  void Reset() override;
  void Shutdown() override { Reset(); }

 private:
  void Send(const std::string& address, std::optional<std::string> body,
            const std::optional<HttpHeaders>& headers);

  std::shared_ptr<engine::WebTransfer> request_;
};

}  // namespace GameFrame
