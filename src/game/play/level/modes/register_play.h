#pragma once

namespace Proj_Pvlo {

// Everything that belongs to levels: kinds of notes, sceneries and play modes. Enough to play one without
// menus. Twice is harmless.
void RegisterPlay();

}  // namespace Proj_Pvlo
