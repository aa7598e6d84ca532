#pragma once

namespace Proj_Pvlo {

// The framework shows effects and video buttons and plays sounds by the game's own tables.
void HandOverEffects();
void HandOverVideoButtons();
void HandOverSounds();

}  // namespace Proj_Pvlo
