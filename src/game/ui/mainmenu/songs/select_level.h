#pragma once

#include <string>
#include <vector>

#include "game/config/tables/game_define.h"

namespace Proj_Pvlo::UI {

// Starts a level for an activity, if the player has the energy. The screens from which it was chosen close
// then.
void StartLevelFrom(const std::vector<std::string>& screens, GamePlayFun playFun, int levelId);
// A plain run, from the screens of the songs.
void SelectMusicLevel(int levelId);

}  // namespace Proj_Pvlo::UI
