#pragma once

namespace Proj_Pvlo::Level {

// Opens a screen of the menus or makes it visible again; hides it without closing it.
void ShowUI(const char* className, bool show);
// The picture behind all screens, which would hide a running level.
void ShowUIRootBG(bool show);

}  // namespace Proj_Pvlo::Level
