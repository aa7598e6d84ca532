#pragma once

namespace Proj_Pvlo::UI {

// Starts a plain run of the level, if the player has the energy. The screens of the songs close then.
void SelectMusicLevel(int levelId);

}  // namespace Proj_Pvlo::UI
