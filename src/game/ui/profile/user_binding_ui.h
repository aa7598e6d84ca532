#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// Asks a guest who has come back with an account whether the progress comes along. The login waits for the
// answer.
class UserBindingUI : public GameFrame::BaseUI {
  GF_SCREEN(UserBindingUI, "User")
  UserBindingUI() {
    UINode = EUINode::UIMessage;
    OpenAnim = EUIAnim::None;
    CloseAnim = EUIAnim::None;
  }
  void Awake() override;

 private:
  void Answer(bool isBind);

  Part<engine::Button> btnOK{this, "btnOK"};
  Part<engine::Button> btnCancel{this, "btnCancel"};
};

}  // namespace Proj_Pvlo::UI
