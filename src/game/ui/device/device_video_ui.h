#pragma once

#include <functional>

#include "game/ui/device/device_sheet.h"

namespace Proj_Pvlo {

// Stands for an advert: a video that pays when it was watched to its end, or a picture (no seconds) that can
// be closed at any time.
class DeviceVideoUI : public DeviceSheet {
  GF_SCREEN(DeviceVideoUI, "Device")
  DeviceVideoUI(float seconds, std::function<void(bool watched)> closed);
  void Awake() override;
  void Dismiss() override { Close(); }

 private:
  void Close();
  void ShowTime(float left);
  void ShowEnd();

  ObjectPart imgHand{this, "imgHand"}, imgDone{this, "imgDone"}, imgPicture{this, "imgPicture"};
  Part<engine::Text> textCount{this, "textCount"};
  Part<engine::Text> textTitle{this, "textTitle"}, textInfo{this, "textInfo"};
  Part<engine::Button> btnClose{this, "btnClose"}, btnWatched{this, "btnWatched"};
  const float seconds_;
  const std::function<void(bool)> closed_;
  bool watched_ = false;
};

}  // namespace Proj_Pvlo
