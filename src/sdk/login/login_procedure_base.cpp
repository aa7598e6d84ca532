/*
 * Drives the login as a state machine: the public calls and the device's answers become events,
 * and the state of the moment decides what to do with them. Init must come first, as without a
 * machine events are dropped and the questions about the state are answered with false; Dispose,
 * which the destructor calls too, ends it.
 */
#include "sdk/login/login_procedure_base.h"

#include <utility>

#include "engine/base/numbers.h"
#include "engine/base/reset.h"
#include "engine/time/game_time.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/text/clog.h"
#include "framework/server/game_data_version_mgr.h"
#include "framework/server/http_manager.h"
#include "sdk/core/util.h"
#include "sdk/login/login_states.h"
#include "sdk/user/app_user_manager.h"

namespace GameFrame::Login {
namespace {

constexpr double kSecondsBetweenChecks = 10;

// These are static and outlive a single login, so they are cleared with the engine's memory step.
const engine::OnReset reset(engine::ResetStep::Memory, [] {
  ILoginProcedure::accountType = AccountType::None;
  ILoginProcedure::IsLoginInvalid = false;
});

// The cast is unchecked: each state given to Init must derive from LoginStateBase.
const LoginStateBase* StateOf(const IFsm<LoginProcedureBase>* fsm) {
  return fsm ? static_cast<const LoginStateBase*>(fsm->CurrentState()) : nullptr;
}

}  // namespace

void LoginProcedureBase::Init(const std::string& BaseURL) {
  HttpManager::Instance().Init(BaseURL);
  KRMSDK::AppUserManager::Instance().LoginProcedure = this;
  // Login:: picks the state classes, since inside this class the bare names mean its methods.
  fsm_ = GameFrameEntry::GetModule<FsmManager>()->CreateFsm(
      this, MakeStates<LoginProcedureBase, IdelState, Login::CheckServerConnection, ServerConnectionOver,
                       LoginSDK, LoginServer, LoginSynData, CutoverLoginSynData, Login::LoginSuccess>());
  fsm_->Start<IdelState>();
}

void LoginProcedureBase::Dispose() {
  auto& device = KRMSDK::AppUserManager::Instance();
  // Another login may have registered since, and its entry must stay.
  if (device.LoginProcedure == this) device.LoginProcedure = nullptr;
  GameDataVersionMgr::Instance().Leave();
  // fsm_ is cleared before the machine is destroyed, so an event fired meanwhile goes nowhere.
  if (fsm_) GameFrameEntry::GetModule<FsmManager>()->DestroyFsm(std::exchange(fsm_, nullptr));
}

void LoginProcedureBase::Fire(int event, const std::any& data) {
  if (fsm_) fsm_->FireEvent(this, event, data);
}

bool LoginProcedureBase::IsConnected() const {
  return dynamic_cast<const ServerConnectionOver*>(StateOf(fsm_));
}
bool LoginProcedureBase::IsLoggedIn() const {
  return dynamic_cast<const Login::LoginSuccess*>(StateOf(fsm_));
}
bool LoginProcedureBase::IsUnderWay() const {
  const auto* state = StateOf(fsm_);
  return state && !state->IsResting();
}
bool LoginProcedureBase::IsWithPlayer() const {
  const auto* state = StateOf(fsm_);
  return state && state->IsWithPlayer();
}

void LoginProcedureBase::CheckServerConnection() {
  if (engine::GameTime().UnscaledTime() >= nextCheck_) Fire(LoginFSMEvent::GoCheckServerConnection);
}

void LoginProcedureBase::Login() {
  Fire(LoginFSMEvent::GoLoginSdk);
}

void LoginProcedureBase::CutoverLogin() {
  if (!KRMSDK::AppUserManager::Instance().ShowLogin_Override()) return CLog::Log("Login:当前渠道不支持登陆");
  const auto user = KRMSDK::Util::ReadLoginUserInfo();
  const auto uid = engine::ToNumber<int64_t>(GlobalData::LoginUserID.Get());
  if (!user) return CLog::Warning("上一个用户未登录到SDK，不能进行切换登陆");
  if (!uid) return CLog::Warning("上一个用户UID为空，不能进行切换登陆");
  // std::any gives this back only as a LoginUseInfo, so sender and state must agree on the exact
  // type.
  Fire(LoginFSMEvent::GoCutoverLogin, LoginUseInfo{*user, *uid});
}

void LoginProcedureBase::SendBindConfirm(bool isBind) {
  Fire(LoginFSMEvent::LoginBindResult, isBind);
}

void LoginProcedureBase::loginCallback(int32_t code, const std::string& userText) {
  // Fires for a failure too, so that the state hears of it: a code of 0 sends an empty optional
  // and leaves userText unread.
  Fire(LoginFSMEvent::LoginCallback, code == 1 ? KRMSDK::Util::ResolveUserInfo(userText) : std::nullopt);
}

void LoginProcedureBase::LoginInvalid() {
  GameDataVersionMgr::Instance().Leave();
  Fire(LoginFSMEvent::LoginOut);
}

void LoginProcedureBase::LoginFail(LoginFailCode) {
  // A failure at 120 seconds holds CheckServerConnection back until 130. An override that doesn't
  // call this one loses the pause.
  nextCheck_ = engine::GameTime().UnscaledTime() + kSecondsBetweenChecks;
}

}  // namespace GameFrame::Login
