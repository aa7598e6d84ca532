#include "sdk/login/login_states.h"

#include <algorithm>

#include "engine/base/log_secrets.h"
#include "framework/core/events/game_messages.h"
#include "framework/core/text/clog.h"
#include "framework/server/game_data_version_mgr.h"
#include "framework/server/http_manager.h"
#include "sdk/core/app_info_manager.h"
#include "sdk/core/sdk_tool_manager.h"
#include "sdk/core/util.h"
#include "sdk/user/app_user_manager.h"

namespace GameFrame::Login {
namespace {

using KRMSDK::AppUserManager;
using Machine = LoginStateBase::Machine;

constexpr float LoginTimeOut = 30;
const std::string kGuest = "0";  // type of an account that is only this device

bool IsGuest(const LoginUserData& user) {
  return user.type == kGuest;
}

// An answer may come out of somebody else's cupboard.
bool Names(const std::string& userId, const LoginUserData& user) {
  return userId.empty() || userId == user.userId;
}

}  // namespace

void LoginStateBase::OnEnter(Machine* fsm) {
  CLog::LogProcedure("Enter '" + fsm->CurrentStateName() + "' procedure.");
  onTimeOut_.reset();
  timer_ = 0;
}

void LoginStateBase::OnUpdate(Machine* fsm, float, float realElapseSeconds) {
  if (!onTimeOut_ || IsWithPlayer()) return;
  timer_ += realElapseSeconds;
  if (timer_ >= LoginTimeOut) FireLoginError(fsm, *onTimeOut_);
}

void LoginStateBase::OnLeave(Machine* fsm, bool) {
  CLog::LogProcedure("Leave '" + fsm->NameOf(this) + "' procedure.");
  listening_.clear();
}

void LoginStateBase::ExpectAnswer(Machine* fsm, LoginFailCode code,
                                  std::initializer_list<int32_t> protocols) {
  onTimeOut_ = code;
  listening_.push_back(
      Msg::HttpFailed.Listen([this, fsm, code, expected = std::vector(protocols)](int32_t failed, int32_t) {
        if (std::find(expected.begin(), expected.end(), failed) != expected.end()) FireLoginError(fsm, code);
      }));
}

void LoginStateBase::TakeCutover(Machine* fsm) {
  SubscribeEvent(LoginFSMEvent::GoCutoverLogin, [this, fsm](Machine*, const void*, const std::any& last) {
    fsm->Owner()->last = std::any_cast<LoginUseInfo>(last);
    ChangeState<LoginSDK>(fsm);
  });
}

void LoginStateBase::FireLoginError(Machine* fsm, LoginFailCode code) {
  CLog::Log("Login:登陆流程失败：" + std::to_string(static_cast<int32_t>(code)));
  LoginProcedureBase* const owner = fsm->Owner();
  ChangeState<IdelState>(fsm);
  owner->LoginFail(code);
}

void IdelState::OnInit(Machine* fsm) {
  SubscribeEvent(LoginFSMEvent::GoCheckServerConnection,
                 [this, fsm] { ChangeState<CheckServerConnection>(fsm); });
}

void CheckServerConnection::OnEnter(Machine* fsm) {
  LoginStateBase::OnEnter(fsm);
  if (KRMSDK::SDKToolManager::Instance().GetNetworkingStateStatic() != 1) {
    CLog::Log("Login:App没网");
    return FireLoginError(fsm, LoginFailCode::ServerConnection);
  }
  ExpectAnswer(fsm, LoginFailCode::ServerConnection, {HttpProtocolType::ServerTime});
  listening_.push_back(Msg::GF_ReceiveServerTime.Listen([this, fsm] {
    ChangeState<ServerConnectionOver>(fsm);
    fsm->Owner()->SuccessToConnectionServer();
  }));
  HttpManager::Instance().RequestServerTime();
}

void ServerConnectionOver::OnInit(Machine* fsm) {
  SubscribeEvent(LoginFSMEvent::GoLoginSdk, [this, fsm] {
    fsm->Owner()->last.reset();
    ChangeState<LoginSDK>(fsm);
  });
  TakeCutover(fsm);
}

void LoginSDK::OnInit(Machine* fsm) {
  SubscribeEvent(LoginFSMEvent::LoginCallback, [this, fsm](Machine*, const void*, const std::any& data) {
    const auto user = std::any_cast<std::optional<LoginUserData>>(data);
    if (user && !user->userId.value_or("").empty()) return Succeed(fsm, *user);
    FireLoginError(fsm, fsm->Owner()->last ? LoginFailCode::SDKCutoverLogin : LoginFailCode::LoginSDK);
  });
}

// A player who has been here before is not asked again; where the device has no accounts, it is the account.
void LoginSDK::OnEnter(Machine* fsm) {
  LoginStateBase::OnEnter(fsm);
  auto& device = AppUserManager::Instance();
  if (fsm->Owner()->last) return device.LoginComStatic(0);
  if (const auto user = KRMSDK::Util::ReadLoginUserInfo()) return Succeed(fsm, *user);
  if (device.ShowLogin_Override()) return device.LoginComStatic(1);
  CLog::Log("Login:渠道没有登陆，采用默认游客登陆");
  LoginUserData guest;
  guest.type = kGuest;
  guest.userId = KRMSDK::AppInfoManager::Instance().GetDeviceId();
  Succeed(fsm, guest);
}

void LoginSDK::Succeed(Machine* fsm, const LoginUserData& user) {
  engine::HideInLog(*user.userId);
  fsm->Owner()->useInfo.sdkUserData = user;
  ChangeState<LoginServer>(fsm);
}

void LoginServer::OnInit(Machine* fsm) {
  SubscribeEvent(LoginFSMEvent::LoginBindResult, [this, fsm](Machine*, const void*, const std::any& isBind) {
    if (!isAsking_) return;
    std::any_cast<bool>(isBind) ? ChangeState<CutoverLoginSynData>(fsm) : ChangeState<LoginSynData>(fsm);
  });
}

void LoginServer::OnEnter(Machine* fsm) {
  LoginStateBase::OnEnter(fsm);
  isAsking_ = false;
  ExpectAnswer(fsm, LoginFailCode::LoginServer, {HttpProtocolType::Login});
  listening_.push_back(Msg::GF_ReceiveLogin.Listen([this, fsm](const LoginInfo& answer) {
    LoginProcedureBase& owner = *fsm->Owner();
    const LoginUserData& user = owner.useInfo.sdkUserData;
    if (!Names(answer.userId, user)) return FireLoginError(fsm, LoginFailCode::LoginServer);
    owner.useInfo.Uid = answer.uid;
    ILoginProcedure::accountType = IsGuest(user) ? AccountType::Tourist : AccountType::Account;
    ILoginProcedure::IsLoginInvalid = false;
    isAsking_ = answer.isNewPlayer && owner.last && IsGuest(owner.last->sdkUserData) && !IsGuest(user);
    isAsking_ ? owner.ShowBindConfirmTips() : ChangeState<LoginSynData>(fsm);
  }));
  RequestLogin request;
  request.userId = fsm->Owner()->useInfo.sdkUserData.userId;
  request.channel = fsm->Owner()->useInfo.sdkUserData.type;
  HttpManager::Instance().Send(HttpProtocolType::Login, request);
}

void LoginSynData::OnEnter(Machine* fsm) {
  LoginStateBase::OnEnter(fsm);
  ExpectAnswer(fsm, LoginFailCode::SynData, {HttpProtocolType::Version, HttpProtocolType::GetPlayerData});
  listening_.push_back(Msg::GF_LoginSynDataOver.Listen([this, fsm] { ChangeState<LoginSuccess>(fsm); }));
  GameDataVersionMgr::Instance().UserLogin(fsm->Owner()->useInfo.Uid);
}

bool LoginSynData::IsWithPlayer() const {
  return GameDataVersionMgr::Instance().IsStateWaiting();
}

// The server says which number the guest's progress has from now on.
void CutoverLoginSynData::OnEnter(Machine* fsm) {
  LoginStateBase::OnEnter(fsm);
  ExpectAnswer(fsm, LoginFailCode::ServerCutoverLogin, {HttpProtocolType::CutoverLogin});
  listening_.push_back(Msg::GF_ServerBindOver.Listen([this, fsm](const BindInfo& answer) {
    const bool isGood = answer.uid > 0 && Names(answer.userId, fsm->Owner()->useInfo.sdkUserData);
    if (!isGood) return FireLoginError(fsm, LoginFailCode::ServerCutoverLogin);
    fsm->Owner()->useInfo.Uid = answer.uid;
    ChangeState<LoginSynData>(fsm);
  }));
  const LoginProcedureBase& owner = *fsm->Owner();
  HttpManager::Instance().Send(
      HttpProtocolType::CutoverLogin,
      CutoverLoginData{owner.useInfo.sdkUserData.userId.value_or(""),
                       owner.last->sdkUserData.userId.value_or(""), owner.last->Uid});
}

void LoginSuccess::OnInit(Machine* fsm) {
  TakeCutover(fsm);
  SubscribeEvent(LoginFSMEvent::LoginOut, [this, fsm] { ChangeState<IdelState>(fsm); });
}

// Only now the device remembers the account: with half a login the next start would go on as nobody.
void LoginSuccess::OnEnter(Machine* fsm) {
  LoginStateBase::OnEnter(fsm);
  LoginProcedureBase& owner = *fsm->Owner();
  owner.last.reset();
  LoginUserData user = owner.useInfo.sdkUserData;
  user.password.reset();
  KRMSDK::Util::SaveLoginUserInfo(user);
  owner.LoginSuccess();
}

}  // namespace GameFrame::Login
