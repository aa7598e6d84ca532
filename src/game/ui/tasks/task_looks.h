#pragma once

#include "game/config/tables/game_define.h"

namespace Proj_Pvlo::UI {

// Starts the activity's task, if the player has the energy; the hub closes then.
void StartTask(GamePlayFun activity, int taskIndex);

}  // namespace Proj_Pvlo::UI
