#pragma once

namespace Proj_Pvlo {

// Joins the play room to the others: what templates may name, what the play mode decides, what levels cost.
// Once, before the game starts.
void RegisterPlay();

}  // namespace Proj_Pvlo
