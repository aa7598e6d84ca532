#pragma once

#include "sdk/login/login_procedure_base.h"

namespace Proj_Pvlo {

// The login as the game's screens see it. It tells UserNetControl, which decides.
class LoginControl : public GameFrame::Login::LoginProcedureBase {
 public:
  void SuccessToConnectionServer() override;
  void LoginSuccess() override;
  void LoginFail(GameFrame::Login::LoginFailCode loginFailCode) override;
  void ShowBindConfirmTips() override;
};

}  // namespace Proj_Pvlo
