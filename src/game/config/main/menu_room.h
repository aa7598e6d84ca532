#pragma once

namespace Proj_Pvlo {

// The screens from the title to a song, their controls, and what the rooms below ask of them. Before the game
// starts.
void RegisterMenuScreens();

}  // namespace Proj_Pvlo
