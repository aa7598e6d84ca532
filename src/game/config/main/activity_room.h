#pragma once

namespace Proj_Pvlo {

// Tells the level control which activities there are. Once, before the game starts.
void RegisterActivities();

}  // namespace Proj_Pvlo
