#pragma once

#include <functional>
#include <string>

#include "engine/routine/routine.h"

namespace Proj_Pvlo {

// Waits for the condition, but no longer than the start of the game may take; then a log line says what was
// awaited, and the game goes on.
engine::Routine WaitPatiently(std::function<bool()> ready, std::string what);

}  // namespace Proj_Pvlo
