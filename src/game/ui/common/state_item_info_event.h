#pragma once

#include "framework/ui/long_press.h"
#include "game/config/tables/game_define.h"
#include "game/progress/player/reward_data.h"

namespace Proj_Pvlo::UI {

// On what shows a reward: held for a moment, it tells what the thing is and what it is for. One that waits to
// be taken doesn't, for there a touch takes it.
class StateItemInfoEvent : public engine::ComponentOf<StateItemInfoEvent, GameFrame::LongPressEventTrigger> {
 public:
  StateItemInfoEvent() { durationThreshold = 0.8f; }
  void Init(const GameRewardData& reward, RewardState state);
  void Awake() override;

 private:
  GameRewardData reward_;
  RewardState state_ = RewardState::WaitGet;
};

}  // namespace Proj_Pvlo::UI
