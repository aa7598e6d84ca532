#pragma once

#include <functional>

#include "engine/routine/routine.h"
#include "game/config/tables/game_define.h"

namespace Proj_Pvlo::UI {

// Starts the activity's task, if the player has the energy; the hub closes then.
void StartTask(GamePlayFun activity, int taskIndex);

// Keeps a text about the time left true while its page is open.
engine::Routine EveryMinute(std::function<void()> show);

}  // namespace Proj_Pvlo::UI
