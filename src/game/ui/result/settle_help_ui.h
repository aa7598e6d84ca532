/*
 * Declares a popup whose two parts, a mask and a button, both serve to close it; no text is set
 * from code.
 */
#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// How a grade is earned.
class SettleHelpUI : public GameFrame::BaseUI {
  GF_SCREEN(SettleHelpUI, "MainMenu")
  SettleHelpUI();
  void Awake() override;

 private:
  GameFrame::ObjectPart imgMask{this, "imgMask"};
  GameFrame::Part<engine::Button> btnClose{this, "btnClose"};
};

}  // namespace Proj_Pvlo::UI
