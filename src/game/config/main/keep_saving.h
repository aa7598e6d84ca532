#pragma once

#include "engine/routine/routine.h"

namespace Proj_Pvlo {

// While the game runs: what could not be saved, on a full disk, is tried again, and the player is told once.
engine::Routine KeepSaving();

}  // namespace Proj_Pvlo
