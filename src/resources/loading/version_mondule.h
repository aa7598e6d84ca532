#pragma once
#include <memory>

#include "framework/core/modules/game_frame_module.h"

namespace engine {
struct WebAnswer;
class WebTransfer;
}  // namespace engine

namespace GameFrame {

class IBundleServices;

// Reads the list of the bundles that were shipped and puts it in charge of finding them. The first of all
// modules.
class VersionMondule : public GameFrameModule {
 public:
  int32_t Priority() const override { return 130; }
  void Initialize() override;
  void Shutdown() override;

  const std::shared_ptr<IBundleServices>& BundleServices() const { return bundleServices_; }

 private:
  void ReadList(const engine::WebAnswer& answer);
  void CompleteInitialize();

  std::shared_ptr<IBundleServices> bundleServices_;
  std::shared_ptr<engine::WebTransfer> transfer_;
};

}  // namespace GameFrame
