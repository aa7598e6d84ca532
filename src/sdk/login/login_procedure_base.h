#pragma once

#include <any>
#include <cstdint>
#include <optional>
#include <string>

#include "framework/core/modules/fsm.h"
#include "sdk/core/login_user_data.h"
#include "sdk/user/login_procedure.h"

namespace GameFrame::Login {

enum class LoginFailCode : int32_t {
  ServerConnection = 1,
  LoginSDK,
  LoginServer,
  SynData,
  SDKCutoverLogin,
  ServerCutoverLogin,
};

// What the owner of a login tells the state that it is in.
struct LoginFSMEvent {
  static constexpr int GoCheckServerConnection = 1, GoLoginSdk = 2, GoCutoverLogin = 3, LoginCallback = 4,
                       LoginOut = 5, LoginBindResult = 6;
};

// An account, and the player's number there.
struct LoginUseInfo {
  LoginUserData sdkUserData;
  int64_t Uid = 0;
};

// Takes the player from nobody to somebody whose progress is kept on the server: is the server there, who is
// the player to the device, and who to the server. A game says in a class of its own what its screens do
// meanwhile. Every failure leads back to the beginning, and costs the player nothing.
class LoginProcedureBase : public ILoginProcedure {
 public:
  LoginProcedureBase() = default;
  ~LoginProcedureBase() override { Dispose(); }
  LoginProcedureBase(const LoginProcedureBase&) = delete;
  LoginProcedureBase& operator=(const LoginProcedureBase&) = delete;

  void Init(const std::string& BaseURL);
  void Dispose();

  // First this; nothing for 10 seconds after a failure.
  void CheckServerConnection();
  // Once the server has answered.
  void Login();
  // To another of the device's accounts.
  void CutoverLogin();
  // The answer to ShowBindConfirmTips: the guest's progress becomes that of the new account.
  void SendBindConfirm(bool isBind);

  bool IsConnected() const;  // Login would go on from here
  bool IsLoggedIn() const;
  bool IsUnderWay() const;    // not waiting for any call of the above
  bool IsWithPlayer() const;  // under way, but somebody has to answer a question
  int64_t Uid() const { return useInfo.Uid; }

  void loginCallback(int32_t code, const std::string& userText) override;
  void LoginInvalid() override;

  virtual void SuccessToConnectionServer() = 0;
  virtual void ShowBindConfirmTips() = 0;
  virtual void LoginSuccess() = 0;
  virtual void LoginFail(LoginFailCode loginFailCode);

  // For the states.
  LoginUseInfo useInfo;
  std::optional<LoginUseInfo> last;  // while the account changes: the one before
 private:
  void Fire(int event, const std::any& data = {});

  IFsm<LoginProcedureBase>* fsm_ = nullptr;
  double nextCheck_ = 0;  // in real seconds of the game
};

}  // namespace GameFrame::Login
