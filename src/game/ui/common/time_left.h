#pragma once

#include <string>

namespace Proj_Pvlo::UI {

// "9 h left"
std::string TimeLeft(int seconds);

}  // namespace Proj_Pvlo::UI
