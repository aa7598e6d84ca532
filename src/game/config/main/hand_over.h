#pragma once

namespace Proj_Pvlo {

// The framework plays effects and sounds by the game's own tables.
void HandOverEffects();
void HandOverSounds();

}  // namespace Proj_Pvlo
