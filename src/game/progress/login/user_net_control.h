#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/subscription.h"
#include "framework/core/modules/control.h"

namespace Proj_Pvlo {

class LoginControl;

// How the player enters the game and changes the account. Without a data server everything is kept on the
// device: nobody signs in anywhere, and any name is free. With one the player's progress is kept there, too;
// while it can't be reached the game goes on as without, and tries again now and then.
class UserNetControl : public GameFrame::ControlBase<UserNetControl> {
 public:
  static inline std::string dataServer;  // its address, before the game starts; "" for none

  UserNetControl();
  ~UserNetControl() override;
  void OnInit() override;
  void Updata(float elapseSeconds, float realElapseSeconds) override;
  void OnDispose() override;

  // From the title to the songs, unless a greeting leads the player elsewhere first: it answers true then. A
  // server may hold this up for a moment, never for more than three seconds.
  void Login();
  static inline std::function<bool()> greet;
  // Back to the title, whatever is open, and to another account where the device has several. What was
  // reached is saved first.
  void CutoverLogin();
  // Whether the server is there, before the player wants to enter.
  void CheckConnect();
  // The answer to whether the guest's progress moves to the new account.
  void SendBindConfirm(bool isBind);
  // Answers with "UserNet_CheckUniqueName_CallBack" (bool).
  void CheckUniqueName(const std::string& name);
  std::string UID() const;  // the player's number; "" without a server

  // What the login has to tell.
  void OnConnected();
  void OnLoggedIn();
  void OnLoginFailed();

 private:
  void Enter();
  void BackToTitle();
  void WaitToEnter(float seconds);
  void KeepInTouch(float seconds);
  void TellName(bool isFree);

  std::unique_ptr<LoginControl> login_;
  bool isEntering_ = false, isChangingAccount_ = false;
  float silence_ = 0;     // of the server, while something is asked
  float waited_ = 0;      // by the player, before the door
  float untouched_ = 0;   // since the last try, with the player inside
  float askedName_ = -1;  // seconds since a name was asked for; -1: none is
  engine::Subscription names_, returns_;
};

}  // namespace Proj_Pvlo
