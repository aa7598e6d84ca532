#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// How a grade is earned, by the tables of grades and hits.
class SettleHelpUI : public GameFrame::BaseUI {
  GF_SCREEN(SettleHelpUI, "MainMenu")
  SettleHelpUI();
  void Awake() override;

 private:
  void ShowShares();
  void ShowScores();

  GameFrame::ObjectPart imgMask{this, "imgMask"};
  GameFrame::Part<engine::Button> btnClose{this, "btnClose"};
  GameFrame::ObjectPart objGradeShares{this, "objGradeShares"};  // a text for each grade, best first
  GameFrame::Part<engine::Text> textPerfectScore{this, "textPerfectScore"};
  GameFrame::Part<engine::Text> textGreatScore{this, "textGreatScore"};
  GameFrame::Part<engine::Text> textGoodScore{this, "textGoodScore"};
  GameFrame::Part<engine::Text> textComboBonus{this, "textComboBonus"};
};

}  // namespace Proj_Pvlo::UI
