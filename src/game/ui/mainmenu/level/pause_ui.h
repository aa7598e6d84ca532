#pragma once

#include "engine/ui/controls.h"
#include "framework/effects/shown_effect.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// Lies over a paused level: play on, start again, or leave.
class PauseUI : public GameFrame::BaseUI {
  GF_SCREEN(PauseUI, "MainMenu")
  PauseUI();
  void Awake() override;
  void OpenLater() override;
  void CloseBefore() override;

 private:
  void btnStart_Click();
  void btnRestart_Click();
  void btnBackChapter_Click();

  GameFrame::Part<engine::Button> btnStart{this, "btnStart"};
  GameFrame::Part<engine::Button> btnRestart{this, "btnRestart"};
  GameFrame::Part<engine::Button> btnBackChapter{this, "btnBackChapter"};
  GameFrame::ShownEffect effect_screen_id;
};

}  // namespace Proj_Pvlo::UI
