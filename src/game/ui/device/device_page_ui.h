#pragma once

#include <functional>

#include "game/ui/device/device_sheet.h"
#include "sdk/port/device_screens.h"

namespace Proj_Pvlo {

// A text to read, such as the terms of use. Long ones scroll, short ones make a lower sheet.
class DevicePageUI : public DeviceSheet {
  GF_SCREEN(DevicePageUI, "Device")
  DevicePageUI(sdk::DevicePage page, std::function<void(bool pressed)> closed);
  void Awake() override;
  void Dismiss() override { Close(false); }

 private:
  void Close(bool pressed);
  void ShowSections();
  void ShowPlace();

  Part<engine::Text> textTitle{this, "textTitle"};
  Part<engine::ScrollView> scvText{this, "scvText"};
  ObjectPart imgTrack{this, "imgTrack"}, imgScroll{this, "imgScroll"};
  Part<engine::Button> btnClose{this, "btnClose"}, btnStart{this, "btnStart"};
  const sdk::DevicePage page_;
  const std::function<void(bool)> closed_;
};

}  // namespace Proj_Pvlo
