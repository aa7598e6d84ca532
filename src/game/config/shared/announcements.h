#pragma once

#include <string>

#include "framework/ui/ui_arg.h"

namespace Proj_Pvlo::Screens {

// Opens a screen that tells of something new; after the one that tells of something now, if there is one.
void Announce(const std::string& name, GameFrame::UIArgs args);

}  // namespace Proj_Pvlo::Screens
