/*
 * Fades a screen out when another takes over, and restores it when it is shown again.
 */
#include "game/ui/hub/door_screen.h"

#include "engine/ui/canvas.h"
#include "framework/core/modules/game_frame_entry.h"
#include "game/play/audio/sound/audio_control.h"

namespace Proj_Pvlo::UI {

void DoorScreen::GiveWay() {
  auto* const group = gameObject()->GetOrAdd<engine::CanvasGroup>();
  // Taps are refused from the start of the fade, not from its end.
  group->interactable = false;
  leaving_ = engine::AnimateValue<float>(group, 1, 0, 0.2f, [group](float alpha) { group->alpha = alpha; });
  leaving_.OnDone([this] { SetVisible(false); });
}

void DoorScreen::VisibleImp(bool isShow) {
  // Stopped first, so that an old fade cannot work against the new state.
  leaving_.Kill();
  BaseUI::VisibleImp(isShow);
  if (!isShow) return;
  if (auto* const group = gameObject()->Get<engine::CanvasGroup>())
    group->interactable = true, group->alpha = 1;
  GameFrame::GameFrameEntry::EnterHomeUI();
  Audio::AudioControl::I().BG_PlayMsuic();
}

}  // namespace Proj_Pvlo::UI
