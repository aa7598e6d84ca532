#pragma once

#include <memory>
#include <string>

#include "resources/net/agent_helpers.h"

namespace engine {
class WebTransfer;
}

namespace GameFrame {

// Fetches files by the engine's net, one at a time. How long one may take is its worker's business.
class EngineWebRequestDownloadAgentHelper : public IDownloadAgentHelper {
 public:
  static constexpr int RangeNotSatisfiableErrorCode = 416;

  ~EngineWebRequestDownloadAgentHelper() override { Reset(); }
  void Download(const std::string& downloadUri, const std::any& userData) override;
  void Download(const std::string& downloadUri, int64_t fromPosition, const std::any& userData) override;
  void Download(const std::string& downloadUri, int64_t fromPosition, int64_t toPosition,
                const std::any& userData) override;
  void Reset() override;
  void Shutdown() override { Reset(); }

 private:
  void Get(const std::string& address, const std::string& range);
  void OnPiece(const std::string& bytes);

  std::shared_ptr<engine::WebTransfer> request_;
};

}  // namespace GameFrame
