#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// Lies over a paused level: play on, start again, or leave.
class PauseUI : public GameFrame::BaseUI {
  GF_SCREEN(PauseUI, "MainMenu")
  void Awake() override;
  void OpenLater() override;

 private:
  void btnStart_Click();
  void btnRestart_Click();
  void btnBackChapter_Click();

  Part<engine::Button> btnStart{this, "btnStart"};
  Part<engine::Button> btnRestart{this, "btnRestart"};
  Part<engine::Button> btnBackChapter{this, "btnBackChapter"};
};

}  // namespace Proj_Pvlo::UI
