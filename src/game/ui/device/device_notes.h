#pragma once

#include <string>

#include "game/ui/device/device_sheet.h"

namespace Proj_Pvlo {

// A line that the device shows for a moment. Touches pass through.
class DeviceToastUI : public DeviceView {
  GF_SCREEN(DeviceToastUI, "Device")
  DeviceToastUI(std::string text, float seconds);
  void Awake() override;

 private:
  Part<engine::Text> textToast{this, "textToast"};
  const std::string text_;
  const float seconds_;
};

// A strip at the lower edge that stands for an advert beside the game.
class DeviceBannerUI : public DeviceView {
  GF_SCREEN(DeviceBannerUI, "Device")
  void Awake() override { textBanner->SetText(Text("Picture.Title")); }

 private:
  Part<engine::Text> textBanner{this, "textBanner"};
};

}  // namespace Proj_Pvlo
