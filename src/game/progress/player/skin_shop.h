#pragma once

namespace Proj_Pvlo::Player {

// Pays for a scene in stones, and unlocks it. Nothing for one that is owned already or has no price.
void BuySkinScene(int skinSceneId);

}  // namespace Proj_Pvlo::Player
