#pragma once

#include <initializer_list>
#include <vector>

#include "engine/base/subscription.h"
#include "sdk/login/login_procedure_base.h"

// The stations of a login, in the order in which a player passes them.
namespace GameFrame::Login {

class LoginStateBase : public FsmState<LoginProcedureBase> {
 public:
  using Machine = IFsm<LoginProcedureBase>;

  void OnEnter(Machine* fsm) override;
  void OnUpdate(Machine* fsm, float elapseSeconds, float realElapseSeconds) override;
  void OnLeave(Machine* fsm, bool isShutdown) override;

  virtual bool IsResting() const { return false; }     // until the owner calls
  virtual bool IsWithPlayer() const { return false; }  // no server is waited for

 protected:
  // What it means when time runs out, or one of these requests fails.
  void ExpectAnswer(Machine* fsm, LoginFailCode code, std::initializer_list<int32_t> protocols);
  void FireLoginError(Machine* fsm, LoginFailCode code);
  void TakeCutover(Machine* fsm);  // the player may go over to another account from here

  std::vector<engine::Subscription> listening_;  // until the state is left

 private:
  std::optional<LoginFailCode> onTimeOut_;
  float timer_ = 0;
};

class IdelState : public LoginStateBase {
 public:
  static constexpr const char* ClassName = "IdelState";
  void OnInit(Machine* fsm) override;
  bool IsResting() const override { return true; }
};

class CheckServerConnection : public LoginStateBase {
 public:
  static constexpr const char* ClassName = "CheckServerConnection";
  void OnEnter(Machine* fsm) override;
};

class ServerConnectionOver : public LoginStateBase {
 public:
  static constexpr const char* ClassName = "ServerConnectionOver";
  void OnInit(Machine* fsm) override;
  bool IsResting() const override { return true; }
};

class LoginSDK : public LoginStateBase {
 public:
  static constexpr const char* ClassName = "LoginSDK";
  void OnInit(Machine* fsm) override;
  void OnEnter(Machine* fsm) override;
  bool IsWithPlayer() const override { return true; }

 private:
  void Succeed(Machine* fsm, const LoginUserData& user);
};

class LoginServer : public LoginStateBase {
 public:
  static constexpr const char* ClassName = "LoginServer";
  void OnInit(Machine* fsm) override;
  void OnEnter(Machine* fsm) override;
  bool IsWithPlayer() const override { return isAsking_; }

 private:
  bool isAsking_ = false;  // whether the guest's progress comes along
};

class LoginSynData : public LoginStateBase {
 public:
  static constexpr const char* ClassName = "LoginSynData";
  void OnEnter(Machine* fsm) override;
  bool IsWithPlayer() const override;
};

class CutoverLoginSynData : public LoginStateBase {
 public:
  static constexpr const char* ClassName = "CutoverLoginSynData";
  void OnEnter(Machine* fsm) override;
};

class LoginSuccess : public LoginStateBase {
 public:
  static constexpr const char* ClassName = "LoginSuccess";
  void OnInit(Machine* fsm) override;
  void OnEnter(Machine* fsm) override;
  bool IsResting() const override { return true; }
};

}  // namespace GameFrame::Login
