/*
 * Opens a reward's description on a long press and closes it on release.
 */
#include "game/ui/common/state_item_info_event.h"

#include "engine/ui/canvas.h"
#include "game/ui/common/ui_control.h"

namespace Proj_Pvlo::UI {

void StateItemInfoEvent::Awake() {
  onLongPress.Add([this](engine::Vec2 pixels) {
    // Read at the time of the press, so a later Init takes effect without new handlers.
    if (state_ != RewardState::WaitGet)
      UIControl::I().ShowItemInfo(reward_, engine::Canvas::ScreenToCanvas(pixels));
  });
  released.Add([] { UIControl::I().CloseItemInfo(); });
}

void StateItemInfoEvent::Init(const GameRewardData& reward, RewardState state) {
  reward_ = reward;
  state_ = state;
}

}  // namespace Proj_Pvlo::UI
