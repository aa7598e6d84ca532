/*
 * Moves the device's sheets in and out and sees to it that each is left only once. A single share
 * from 0 to 1 sets the mask, place, size and alpha. Awake saves the template's values before it
 * first applies the share, then moves it to 1; Leave moves it back to 0 and destroys the object.
 */
#include "game/ui/device/device_sheet.h"

#include <utility>

#include "engine/scene/rect_transform.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "framework/lang/game_frame_lang.h"

namespace Proj_Pvlo {

namespace {

constexpr float kInSeconds = 0.25f, kOutSeconds = 0.2f;
constexpr float kSmall = 0.92f;

}  // namespace

std::string DeviceView::Text(const std::string& key) {
  return GameFrame::GameFrameLang::Get("Device." + key);
}

void DeviceView::SetLabel(const engine::Button* button, const std::string& label) {
  if (auto* text = button->Object()->GetBelow<engine::Text>(true)) text->SetText(label);
}

void DeviceView::Wake(engine::Button* button, bool awake, engine::Color ink) {
  button->SetInteractable(awake);
  button->Object()->GetBelow<engine::Text>()->SetColor(awake ? engine::Color{1, 1, 1, 1} : ink);
}

void DeviceSheet::Awake() {
  textTag->SetText(Text("Name"));
  maskAlpha_ = imgMask->GetColor().a;
  place_ = sheet->Rect()->AnchoredPosition();
  sheet->GetOrAdd<engine::CanvasGroup>();
  Show(0);
  Move(1, kInSeconds, nullptr);
}

bool DeviceSheet::Leave() {
  if (std::exchange(left_, true)) return false;
  // The sheet counts as left by now, so the listener can look for another that still waits.
  if (onLeave) onLeave();
  // A sheet can be left before its template has arrived; then there is nothing to move.
  if (gameObject()) {
    gameObject()->GetOrAdd<engine::CanvasGroup>()->blocksTouches = false;
    Move(0, kOutSeconds, [this] { engine::SceneObject::Destroy(gameObject()); });
  }
  return true;
}

void DeviceSheet::Fit(float height) {
  sheet->Rect()->SetHeight(height);
}

// In real time: the game's may stand still.
void DeviceSheet::Move(float to, float seconds, std::function<void()> then) {
  // Leaving may cut the way in short. The new move starts from the share reached, so the sheet
  // doesn't jump.
  move_.Kill();
  move_ =
      engine::AnimateValue<float>(gameObject(), share_, to, seconds, [this](float share) { Show(share); });
  move_.SetRealTime().OnDone(std::move(then));
}

void DeviceSheet::Show(float share) {
  share_ = share;
  imgMask->SetAlpha(maskAlpha_ * share);
  if (way_ == Way::Rise) {
    // With a share of 0.2, a sheet 500 high lies 400 below its place.
    sheet->Rect()->SetAnchoredPosition(place_ - engine::Vec2(0, (1 - share) * sheet->Rect()->Size().y));
  } else {
    sheet->SetLocalScale(kSmall + (1 - kSmall) * share);
    sheet->Get<engine::CanvasGroup>()->alpha = share;
  }
}

}  // namespace Proj_Pvlo
