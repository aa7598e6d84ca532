/*
 * Shows either a video, as a countdown in real time, or a picture, which is chosen when the
 * seconds aren't above 0. Only a countdown that runs out sets the watched flag, and Close hands
 * this flag to the callback once. Closing a video early thus reports false, and so does closing a
 * picture.
 */
#include "game/ui/device/device_video_ui.h"

#include <cmath>
#include <string>
#include <utility>

#include "engine/tween/tween.h"

namespace Proj_Pvlo {

DeviceVideoUI::DeviceVideoUI(float seconds, std::function<void(bool)> closed)
    : DeviceSheet(Way::Grow), seconds_(seconds), closed_(std::move(closed)) {}

void DeviceVideoUI::Awake() {
  const bool isVideo = seconds_ > 0;
  const std::string kind = isVideo ? "Video." : "Picture.";
  textTitle->SetText(Text(kind + "Title"));
  textInfo->SetText(Text(kind + "Info"));
  SetLabel(btnClose.Get(), Text("Video.Close"));
  SetLabel(btnWatched.Get(), Text(kind + "Watched"));
  btnClose->clicked.Add(this, [this] { Close(); });
  btnWatched->clicked.Add(this, [this] { Close(); });

  // A video's second button sleeps until ShowEnd wakes it; a picture's works at once.
  Wake(btnWatched.Get(), !isVideo, textTitle->GetColor());
  imgHand->SetActive(isVideo);
  textCount->Object()->SetActive(isVideo);
  imgPicture->SetActive(!isVideo);
  if (isVideo) {
    ShowTime(seconds_);
    engine::AnimateValue<float>(
        gameObject(), seconds_, 0, seconds_, [this](float left) { ShowTime(left); }, engine::Ease::Linear)
        .SetRealTime()
        .OnDone([this] { ShowEnd(); });
  }
  DeviceSheet::Awake();
  textTag->SetText(Text("Video.Name"));
}

void DeviceVideoUI::ShowTime(float left) {
  // Rounded up, so that 0 isn't shown before the end. With 4.3 seconds left it reads 5, and the
  // hand stands at 108 degrees, one turn a second.
  textCount->SetText(std::to_string(static_cast<int>(std::ceil(left))));
  imgHand->SetLocalEuler({0, 0, 360 * (left - std::floor(left))});
}

void DeviceVideoUI::ShowEnd() {
  watched_ = true;
  imgHand->SetActive(false);
  textCount->Object()->SetActive(false);
  imgDone->SetActive(true);
  textTitle->SetText(Text("Video.End.Title"));
  textInfo->SetText(Text("Video.End.Info"));
  Wake(btnWatched.Get(), true, textTitle->GetColor());
}

void DeviceVideoUI::Close() {
  if (Leave()) closed_(watched_);
}

}  // namespace Proj_Pvlo
