#pragma once

namespace Proj_Pvlo {

// The screens around a running level and its result. Before the game starts.
void RegisterLevelScreens();

}  // namespace Proj_Pvlo
