/*
 * Turns the two buttons into a yes or a no for UserNetControl; either one sends the answer first
 * and then closes the screen.
 */
#include "game/ui/profile/user_binding_ui.h"

#include "game/config/tables/ui_ids.h"
#include "game/progress/login/user_net_control.h"

namespace Proj_Pvlo::UI {

void UserBindingUI::Awake() {
  OnTap(btnOK, AudioDefine::none, [this] { Answer(true); });
  OnTap(btnCancel, AudioDefine::none, [this] { Answer(false); });
}

void UserBindingUI::Answer(bool isBind) {
  UserNetControl::I().SendBindConfirm(isBind);
  CloseSelf();
}

}  // namespace Proj_Pvlo::UI
