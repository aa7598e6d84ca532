#include "game/progress/login/user_net_control.h"

#include "framework/core/events/game_messages.h"
#include "framework/core/storage/global_data.h"
#include "framework/server/game_data_version_mgr.h"
#include "framework/server/http_manager.h"
#include "game/config/shared/game_state.h"
#include "game/config/shared/screens.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/login/login_control.h"
#include "game/progress/player/received_rewards.h"
#include "sdk/core/util.h"
#include "sdk/user/app_user_manager.h"

namespace Proj_Pvlo {

using GameFrame::GameDataVersionMgr;
using GameFrame::HttpManager;

namespace {

constexpr float kPatience = 2.4f;   // the songs are there after three seconds
constexpr float kUnnoticed = 0.5f;  // before somebody who waits is told why
constexpr float kSecondsBetweenTries = 30;
constexpr double kFarewell = 1;  // for what the server has still to get when the game ends
constexpr int32_t kCheckUniqueName = 1001;

struct UniqueName {
  std::string nick;
  GF_RECORD(nick)
};

// The device may have a question of its own, which must not come up in the middle of a song.
bool CanLogInSilently() {
  return KRMSDK::Util::ReadLoginUserInfo() || !KRMSDK::AppUserManager::Instance().ShowLogin_Override();
}

bool IsBetweenSongs() {
  return Screens::IsOpen("MusicInfoUI") || Screens::IsOpen("GameEnterUI");
}

}  // namespace

UserNetControl::UserNetControl() = default;
UserNetControl::~UserNetControl() = default;

void UserNetControl::OnInit() {
  GameState::EnterGame = false;
  if (dataServer.empty()) return;
  login_ = std::make_unique<LoginControl>();
  login_->Init(dataServer);
  GameDataVersionMgr::mayReplace = [] { return !GameState::EnterGame; };
  HttpManager::Instance().AddProtocol<UniqueName>(kCheckUniqueName, "/data/unique/nick",
                                                  [this](const UniqueName&) { TellName(true); });
  names_ = GameFrame::Msg::HttpFailed.Listen([this](int32_t protocol, int32_t code) {
    if (protocol == kCheckUniqueName) TellName(code == GameFrame::HttpErrorCode::NoAnswer);
  });
  // The device's clock may have been set meanwhile.
  returns_ = GameFrame::Msg::GamePause.Listen([this](bool isPaused) {
    if (!isPaused && login_->IsLoggedIn()) HttpManager::Instance().RequestServerTime();
  });
}

void UserNetControl::OnDispose() {
  if (login_ && login_->IsLoggedIn()) HttpManager::Instance().Finish(kFarewell);
  names_.End();
  returns_.End();
  login_.reset();
  ControlBase::OnDispose();
}

void UserNetControl::Updata(float, float realElapseSeconds) {
  if (!login_) return;
  if (askedName_ >= 0 && (askedName_ += realElapseSeconds) > kPatience) TellName(true);
  if (!login_->IsUnderWay())
    silence_ = 0;
  else if (!login_->IsWithPlayer())
    silence_ += realElapseSeconds;
  if (isEntering_)
    WaitToEnter(realElapseSeconds);
  else if (GameState::EnterGame)
    KeepInTouch(realElapseSeconds);
}

void UserNetControl::Login() {
  if (!login_ || login_->IsLoggedIn()) return Enter();
  if (isEntering_ && login_->IsWithPlayer()) return Enter();  // who would rather play than answer
  if (isEntering_) return;
  isEntering_ = true;
  waited_ = 0;
  login_->IsConnected() ? login_->Login() : CheckConnect();
}

// Whoever has looked at the title for a while has waited already.
void UserNetControl::WaitToEnter(float seconds) {
  if (!login_->IsUnderWay() || silence_ >= kPatience) return Enter();
  if (login_->IsWithPlayer()) return;
  const bool wasNoticed = waited_ >= kUnnoticed;
  waited_ += seconds;
  if (wasNoticed || waited_ < kUnnoticed) return;
  Screens::Show("LoadingUI", true);
  Msg::Loading_ShowLoadingState.Send(LoadingState::Login);
}

void UserNetControl::Enter() {
  isEntering_ = isChangingAccount_ = false;
  untouched_ = 0;
  GameState::EnterGame = true;
  const bool isGreeted = greet && greet();
  if (!isGreeted) Screens::Show("MusicInfoUI", true);
  Screens::Show("HomeUI", false);
  if (!isGreeted) Screens::Show("LoadingUI", false);
  if (login_ && login_->IsLoggedIn()) SavePlayer();  // the server gets this state
}

// Goes on with what did not work in time, and takes over what another device has stored meanwhile.
void UserNetControl::KeepInTouch(float seconds) {
  auto& versions = GameDataVersionMgr::Instance();
  if (versions.IsStateWaiting() && IsBetweenSongs()) {
    BackToTitle();
    versions.TakeOver();
    return Screens::Tell("Tip.OtherDevice");
  }
  untouched_ += seconds;
  if (untouched_ < kSecondsBetweenTries) return;
  untouched_ = 0;
  if (login_->IsLoggedIn() && versions.IsSynchronizeDue()) versions.Synchronize();
  if (!GameFrame::Login::ILoginProcedure::IsLoginInvalid) CheckConnect();
}

void UserNetControl::BackToTitle() {
  GameState::EnterGame = isEntering_ = false;
  Level::LevelControl::I().LevelOver(false, false);
  Screens::Show("HomeUI", true);
  ReceivedRewards::Forget();  // who comes back may be somebody else
  Screens::CloseWindows();
}

void UserNetControl::CutoverLogin() {
  SavePlayer();
  BackToTitle();
  if (!login_ || !KRMSDK::AppUserManager::Instance().ShowLogin_Override()) return;
  login_->CutoverLogin();
  isChangingAccount_ = login_->IsUnderWay();
  if (!isChangingAccount_) Screens::Tell("Tip.LoginFailed");
}

void UserNetControl::CheckConnect() {
  if (login_) login_->CheckServerConnection();
}
void UserNetControl::SendBindConfirm(bool isBind) {
  if (login_) login_->SendBindConfirm(isBind);
}

void UserNetControl::OnConnected() {
  if (isEntering_ || (GameState::EnterGame && CanLogInSilently())) login_->Login();
}

void UserNetControl::OnLoggedIn() {
  if (isEntering_ || isChangingAccount_) Enter();
}

void UserNetControl::OnLoginFailed() {
  if (std::exchange(isChangingAccount_, false)) Screens::Tell("Tip.LoginFailed");
}

void UserNetControl::CheckUniqueName(const std::string& name) {
  askedName_ = 0;
  if (!login_ || !login_->IsLoggedIn()) return TellName(true);
  HttpManager::Instance().Send(kCheckUniqueName, UniqueName{name});
}

// A name that nobody can check is free.
void UserNetControl::TellName(bool isFree) {
  if (std::exchange(askedName_, -1) >= 0) Msg::UserNet_CheckUniqueName_CallBack.Send(isFree);
}

std::string UserNetControl::UID() const {
  return login_ ? GameFrame::GlobalData::LoginUserID.Get() : "";
}

}  // namespace Proj_Pvlo
