#pragma once

#include <optional>
#include <string>

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// Where the player takes another name: the first time for nothing, later for stones. Nothing is paid before
// the name has passed every check.
class User_Rename_UI : public GameFrame::BaseUI {
  GF_SCREEN(User_Rename_UI, "User")
  void Awake() override;

 private:
  void ShowHint();
  void btnConfirm_Click();
  void UserNet_CheckUniqueName_CallBack(bool isFree);
  // Why it can't be: a text in the player's language. None for a good name.
  std::optional<std::string> FaultOf(const std::string& name) const;
  void Reject(const std::string& why);

  Part<engine::Button> btnClose{this, "btnClose"};
  Part<engine::InputField> InputNewName{this, "InputNewName"};
  Part<engine::Text> textHint{this, "hint"};
  ObjectPart objCost{this, "objCost"};
  Part<engine::Text> textCostNum{this, "textCostNum"};
  Part<engine::Button> btnCancel{this, "btnCancel"};
  Part<engine::Button> btnConfirm{this, "btnConfirm"};
  Part<engine::Text> textTip{this, "textTip"};
  ObjectPart CostTitleFree{this, "CostTitleFree"};

  std::string newName;  // asked for; empty while there is no question
};

}  // namespace Proj_Pvlo::UI
