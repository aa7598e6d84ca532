#pragma once

#include <functional>
#include <string>

#include "engine/routine/routine.h"

namespace Proj_Pvlo::UI {

// "9 h left"
std::string TimeLeft(int seconds);
// Keeps such a text true while its page is open.
engine::Routine EveryMinute(std::function<void()> show);

}  // namespace Proj_Pvlo::UI
