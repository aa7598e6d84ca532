/*
 * Hands the events of the login procedure on to UserNetControl, and opens the binding window
 * itself.
 */
#include "game/progress/login/login_control.h"

#include "game/config/shared/screens.h"
#include "game/progress/login/user_net_control.h"

namespace Proj_Pvlo {

void LoginControl::SuccessToConnectionServer() {
  UserNetControl::I().OnConnected();
}
void LoginControl::LoginSuccess() {
  UserNetControl::I().OnLoggedIn();
}
void LoginControl::LoginFail(GameFrame::Login::LoginFailCode loginFailCode) {
  // The base class deals with the failure first; UserNetControl hears of it afterwards.
  LoginProcedureBase::LoginFail(loginFailCode);
  UserNetControl::I().OnLoginFailed();
}
void LoginControl::ShowBindConfirmTips() {
  Screens::Open("UserBindingUI");
}

}  // namespace Proj_Pvlo
