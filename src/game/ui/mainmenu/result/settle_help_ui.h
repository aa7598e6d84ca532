#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// How a grade is earned, by the tables of grades and hits.
class SettleHelpUI : public GameFrame::BaseUI {
  GF_SCREEN(SettleHelpUI, "MainMenu")
  SettleHelpUI() { UINode = EUINode::UIPopup; }
  void Awake() override;

 private:
  void ShowShares();
  void ShowScores();

  ObjectPart imgMask{this, "imgMask"};
  Part<engine::Button> btnClose{this, "btnClose"};
  ObjectPart objGradeShares{this, "objGradeShares"};  // a text for each grade, best first
  Part<engine::Text> textPerfectScore{this, "textPerfectScore"};
  Part<engine::Text> textGreatScore{this, "textGreatScore"};
  Part<engine::Text> textGoodScore{this, "textGoodScore"};
  Part<engine::Text> textComboBonus{this, "textComboBonus"};
};

}  // namespace Proj_Pvlo::UI
