#include "sdk/core/krm_sdk_manager.h"

#include <algorithm>
#include <utility>

#include "engine/app/window.h"
#include "engine/assets/template.h"
#include "engine/base/clock.h"
#include "engine/base/reset.h"
#include "engine/input/input.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/controls.h"
#include "framework/core/events/msg_dispatcher.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/data_manager.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/text/clog.h"
#include "sdk/ads/ads_manager.h"
#include "sdk/ads/ui_video_btn.h"
#include "sdk/core/app_info_manager.h"
#include "sdk/core/sdk_extension.h"
#include "sdk/core/sdk_tool_manager.h"
#include "sdk/core/util.h"
#include "sdk/iap/iap_manager.h"
#include "sdk/report/report_manager.h"
#include "sdk/user/app_user_manager.h"
#include "sdk/user/login_procedure.h"
#include "sdk/user/permission_mgr.h"

namespace KRMSDK {

using GameFrame::AppSetting;
using GameFrame::CLog;
using GameFrame::MsgDispatcher;
using GameFrame::Login::AccountType;
using GameFrame::Login::ILoginProcedure;
using enum SDKOpenFunction;

namespace {

constexpr float kEdgePixels = 100;
constexpr int32_t kTestTaps = 6;
constexpr double kTestSeconds = 1;

const engine::OnReset reset(engine::ResetStep::Memory, [] { KRMSDKManager::Host() = {}; });

// The rooms below ask for these without knowing who answers.
void OfferServices() {
  GameFrame::GlobalData::Device() = {[] { return SDKToolManager::Instance().IsDebugVer; },
                                     [] { return SDKToolManager::Instance().GetDaysByFirstLaunch(); }};
  auto& server = GameFrame::DataManagerPool::Server();
  server.isUseServer = AppUserManager::IsUseServer;
  server.keepsLocalFiles = [] { return ILoginProcedure::accountType >= AccountType::None; };
  auto& host = GameFrame::GameFrameEntry::Host();
  host.hideBanner = [] { AdsManager::Instance().HideBanner(); };
  host.isHomeScreenOurs = [] { return SDKToolManager::Instance().IsGameHomeVantuEngine(); };
  host.showUpdateDialog = [] { AppUserManager::Instance().ShowUpdateDalogStatic(); };
  host.checkPermissions = Permission::PermissionMgr::CheckRequestPermission;
  host.onShutdown.push_back(Permission::PermissionMgr::ClearPermissions);
}

bool IsGameName(const std::string& name) {
  return std::all_of(name.begin(), name.end(),
                     [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

}  // namespace

KRMSDKManager& KRMSDKManager::Instance() {
  if (!Exists()) {
    engine::SceneObject* object = engine::SceneObject::Find(adsObjName);
    if (!object) {
      object = engine::SceneObject::Create(adsObjName);
      object->KeepAcrossScenes();
    }
    object->GetOrAdd<KRMSDKManager>();
  }
  return SdkManager::Instance();
}

bool KRMSDKManager::IsIgnoreSDK() {
  return AppSetting::IsIgnoreSDK;
}

SdkHost& KRMSDKManager::Host() {
  static SdkHost host;
  return host;
}

void KRMSDKManager::Awake() {
  SdkManager::Awake();
  DeviceBridge::OnMessage(this, "onBackPressedCallback",
                          [this](const std::string& data) { OnBackPressed(data); });
  DeviceBridge::OnMessage(this, "onBackPressedCallbackIOS",
                          [this](const std::string& data) { OnBackPressed(data); });
  DeviceBridge::OnMessage(this, "showVantuGame", [this](const std::string& data) { OnStartGame(data); });
  DeviceBridge::OnMessage(this, "notifyScreenSizeChanged",
                          [](const std::string& data) { CLog::Log("notifyScreenSizeChanged:" + data); });
  DeviceBridge::OnMessage(this, "applicationWillResignActive", [](const std::string&) {
    MsgDispatcher::SendMessage("GF_ApplicationWillResignActive");
  });
}

void KRMSDKManager::InitSDK() {
  CLog::Log("初始化SDK");
  CloseAdsTips = false;
  KRMSDKManager& manager = Instance();
  if (manager.IsInstance) {
    ReportManager::Instance().InitReportManager();
    AdsManager::Instance().IsOpenAdsRepory = false;
    return;
  }
  manager.InitKRMSDK();
  manager.IsInstance = true;
}

void KRMSDKManager::InitKRMSDK() {
  engine::SceneObject* object = Object();
  object->GetOrAdd<AdsManager>();
  object->GetOrAdd<IapManager>();
  object->GetOrAdd<ReportManager>();
  object->GetOrAdd<AppInfoManager>();
  object->GetOrAdd<AppUserManager>();
  object->GetOrAdd<SDKToolManager>();
  OfferServices();
  engine::ComponentRegistry::Add<GameFrame::Tools::UIVideoBtn>("UIVideoBtn");
  engine::StartRoutine(this, InitSDKOpenFunction(this));
}

void KRMSDKManager::Shutdown() {
  engine::SceneObject::DestroyNow(Object());
}

engine::Routine KRMSDKManager::InitSDKOpenFunction(engine::Handle<KRMSDKManager> self) {
  co_await engine::FrameEnd();
  self->dicFunctionAction_ = {
      {AdsVideo,
       [] {
         if (CloseAdsTips || SDKExtension::IsOpen(VideoIsReady) || !Host().text) return;
         SDKToolManager::Instance().ShowToast(Host().text("Sdk_NoAdsTips"));
       }},
      {ShowLogin, [] { AppUserManager::Instance().LoginComStatic(1); }},
      {ShowFeedback, [] { AppUserManager::Instance().ShowFeedback(); }},
      {GDPRUser, [] { AppUserManager::Instance().ShowGDPRDialogStatic(); }},
      {ShowPolicy, [] { SDKToolManager::Instance().GotoPrivacyPolicyStatic(); }},
      {ShowUserProtocol, [] { SDKToolManager::Instance().GotoTermsServiceStatic(); }},
      {ShowGameBanHao, [] { SDKToolManager::Instance().ShowGameBanHao(); }},
      {isNeedResotre, [] { IapManager::Instance().StartRestoreStatic(); }},
      {ShowOppoGameCenter, [] { SDKToolManager::Instance().OpenOppoGameCenterStatic(); }},
  };
}

bool KRMSDKManager::GetState(SDKOpenFunction function) const {
  auto& info = AppInfoManager::Instance();
  auto& tools = SDKToolManager::Instance();
  auto& user = AppUserManager::Instance();
  switch (function) {
    case InstallVersion:
      return info.IsInstallVersion();
    case FirstStartVer:
      return info.IsFirstStartVer();
    case IsWifi:
      return info.IsWifi();
    case isRootSystem:
      return info.IsRootSystem();
    case ShowMoreGameStatic:
      return info.ShowMoreGameStatic();
    case AdsVideo:
      return AdsManager::Instance().IsCanShowVideo();
    case DesignMode:
      return info.GetDesignModeStatic() == 0;
    case ShowShare:
      return user.IsShowShare_Override();
    case ShowLogin:
      return user.ShowLogin_Override();
    case ShowFeedback:
      return user.IsShowFeedback();
    case GDPRUser:
      return user.IsRequestLocationInEeaOrUnknownStatic();
    case ShowPolicy:
    case ShowUserProtocol:
      return tools.IsShowPolicy();
    case ShowRealName:
      return tools.IsShowRealNameRegistration();
    case ShowContactInfo:
      return tools.IsShowContactInformation();
    case VideoIsReady:
      return AdsManager::Instance().isVideoReady();
    case ShowEvaluate:
      return user.IsShowEvaluate();
    case ShowGameBanHao:
      return !IsIgnoreSDK() && tools.GetGameBanHaoType() == 0;
    case isSupportIap:
      return IapManager::Instance().IsSupportPayStatic();
    case isNeedResotre:
      return IapManager::Instance().IsNeedResotreStatic();
    case ShowOppoGameCenter:
      return tools.CanShowOppoGameCenterStatic();
  }
  return false;
}

bool KRMSDKManager::GetSDKOpenFunctionState(SDKOpenFunction function, bool refresh) {
  const auto known = dicFunctionState_.find(function);
  if (known != dicFunctionState_.end() && !refresh) return known->second;
  return dicFunctionState_[function] = GetState(function);
}

void KRMSDKManager::BindFunctionBtn(SDKOpenFunction function, const std::vector<engine::Button*>& buttons) {
  Buttons& bound = dicFunctionBtns_[function];
  const auto action = dicFunctionAction_.find(function);
  for (engine::Button* button : buttons) {
    if (!button) continue;
    if (std::find(bound.begin(), bound.end(), button) == bound.end()) {
      if (action != dicFunctionAction_.end()) button->clicked.Add(this, action->second);
      bound.push_back(button);
    }
    button->Object()->SetActive(SDKExtension::IsOpen(function));
  }
  CheckNull(function);
}

void KRMSDKManager::ReshsdkFunctionBtnState(SDKOpenFunction function) {
  for (const auto& button : dicFunctionBtns_[function]) {
    if (button) button->Object()->SetActive(SDKExtension::IsOpen(function));
  }
}

void KRMSDKManager::CheckNull(SDKOpenFunction function) {
  std::erase_if(dicFunctionBtns_[function], [](const auto& button) { return !button; });
}

void KRMSDKManager::ChangeVideoBtnState(bool isReady) {
  if (!SDKExtension::IsOpen(AdsVideo)) return;
  SetSDKFunctionState(VideoIsReady, isReady);
  CheckNull(AdsVideo);
  const Buttons buttons = dicFunctionBtns_[AdsVideo];
  for (const auto& button : buttons) {
    auto* video = button ? button->Object()->Get<GameFrame::SDK::IKRMVideoBtn>() : nullptr;
    if (video)
      video->SetButtonState(isReady ? GameFrame::SDK::BtnState::Active
                                    : GameFrame::SDK::BtnState::ActiveNotClick);
  }
}

void KRMSDKManager::CheckVideoIsReady() {
  if (SDKExtension::IsOpen(AdsVideo)) ChangeVideoBtnState(AdsManager::Instance().isVideoReady());
}

void KRMSDKManager::OnBackPressed(const std::string& data) {
  const std::string code = Util::TextOf(Util::DataParse(data), "code");
  CLog::Log("PressedCallback Code: " + code);
  if (code.empty()) {
    CLog::Log("callback data invalid");
  } else {
    BackPressed.Raise(code);
  }
}

void KRMSDKManager::OnStartGame(const std::string& data) {
  CLog::Log("收到平台层启动游戏需求:" + data);
  const std::string game = Util::TextOf(Util::DataParse(data), "gameName");
  if (!startGame_) {
    CLog::Log("没有启动游戏的回调");
  } else if (!IsGameName(game)) {
    CLog::Error("The device asks for a game whose name cannot be one: " + game);
  } else {
    CLog::Log("平台层通知启动Vnt游戏===" + game);
    const auto start = startGame_;
    start(game);
  }
}

void KRMSDKManager::OnFrame(float) {
  if (!IsInstance) return;
  CheckKeys();
  CheckTestMode();
}

void KRMSDKManager::CheckKeys() {
  using engine::Input;
  const bool isBack = Input::KeyWentDown("Escape") || Input::KeyWentDown("Back");
  const bool isTaken = isBack && Host().takesBackKey && Host().takesBackKey();
  if (isBack && !isTaken && !IsIgnoreBackKey) {
    MsgDispatcher::SendMessage("AndroidBackKey");
    SDKToolManager::Instance().ShowExitDialog();
  }
  // While the player types a text, a letter is a letter.
  const bool mayRestart = !GameFrame::GlobalData::IsReleaseVersion() && Input::Typed().empty();
  if (mayRestart && Input::KeyWentDown("B"))
    GameFrame::GameFrameEntry::StartGame(AppSetting::MineGameName(), "");
}

// Six quick taps at the upper or lower edge switch the device's test mode, but never while a song is played.
void KRMSDKManager::CheckTestMode() {
  const double now = engine::Clock::SteadySeconds();
  if (now >= clearTimer_) effectiveClick_ = 0;
  for (const engine::Touch& touch : engine::Input::Touches()) {
    if (touch.id != 0 || touch.phase != engine::TouchPhase::Began) continue;
    const float fromEdge = std::min(touch.position.y, engine::Window::Size().y - touch.position.y);
    if (fromEdge > kEdgePixels || ReportManager::Instance().IsInLevel()) {
      effectiveClick_ = 0;
    } else if (touch.position.y > 0) {
      if (effectiveClick_++ == 0) clearTimer_ = now + kTestSeconds;
      if (effectiveClick_ == kTestTaps) SwitchTestMode();
    }
  }
}

void KRMSDKManager::SwitchTestMode() {
  auto& tools = SDKToolManager::Instance();
  const bool on = tools.GetAppDebugStatic() == 0;
  tools.SetAppDebugStatic(on ? 1 : 0);
  if (tools.IsDebugVer) tools.ShowToast(on ? "启动测试模式" : "取消测试模式");
  effectiveClick_ = 0;
}

bool SDKExtension::IsOpen(SDKOpenFunction function, bool refresh) {
  return KRMSDKManager::Instance().GetSDKOpenFunctionState(function, refresh);
}

void SDKExtension::BindFunctionBtn(SDKOpenFunction function, const std::vector<engine::Button*>& buttons) {
  KRMSDKManager::Instance().BindFunctionBtn(function, buttons);
}

}  // namespace KRMSDK
