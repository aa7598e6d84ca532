#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"
#include "sdk/port/device_screens.h"

namespace sdk {
class StandInDevice;
}

namespace Proj_Pvlo {

class DeviceSheet;
class DeviceView;

// Shows what the stand-in device has to say, above everything of the game. While a sheet lies there the game
// has no focus, and the back key sends the sheet away.
class DeviceWindows final : public sdk::DeviceScreens, public engine::Mortal {
 public:
  // The device must live as long. `cover` is told when a sheet comes to lie over the game, and when the last
  // one has gone.
  DeviceWindows(sdk::StandInDevice& device, std::function<void(bool)> cover);
  ~DeviceWindows() override;
  DeviceWindows(const DeviceWindows&) = delete;

  void ShowToast(const std::string& text, float seconds) override;
  void Ask(const sdk::DeviceQuestion& question, std::function<void(bool)> answer) override;
  void ShowPage(const sdk::DevicePage& page, std::function<void(bool)> closed) override;
  void AskText(const sdk::DeviceQuestion& question,
               std::function<void(std::optional<std::string>)> answer) override;
  void ShowPurchase(const sdk::DeviceProduct& product, std::function<void(bool)> answer) override;
  void ShowVideo(float seconds, std::function<void(bool)> closed) override;
  void ShowInterstitial(std::function<void()> closed) override;
  void ShowBanner(bool visible) override;

 private:
  void Open(std::shared_ptr<DeviceSheet> sheet);
  void Load(const std::shared_ptr<DeviceView>& view);
  engine::SceneObject* Canvas();
  DeviceSheet* Topmost() const;
  bool GoBack();

  sdk::StandInDevice& device_;
  const std::function<void(bool)> cover_;
  engine::Handle<engine::SceneObject> canvas_;
  std::vector<std::shared_ptr<DeviceSheet>>
      sheets_;  // back to front, with those that are still on their way out
  std::shared_ptr<DeviceView> toast_, banner_;
};

}  // namespace Proj_Pvlo
