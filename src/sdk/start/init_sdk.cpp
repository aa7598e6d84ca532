/*
 * Brings the managers to life on one scene object and connects them with the rest of the game. The
 * first InitSDK creates the components, hands callbacks to the framework's hosts and fills the
 * function table; a later one only resets a few states. Each SDKOpenFunction gets a check at once
 * and, where it has one, an action after the end of the frame. The framework reaches the managers
 * through these callbacks alone, so it needs no knowledge of their classes.
 */
#include "engine/assets/template.h"
#include "engine/scene/scene_object.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/data_manager.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/text/clog.h"
#include "sdk/ads/ads_manager.h"
#include "sdk/ads/ui_video_btn.h"
#include "sdk/core/app_info_manager.h"
#include "sdk/core/krm_sdk_manager.h"
#include "sdk/core/sdk_extension.h"
#include "sdk/core/sdk_tool_manager.h"
#include "sdk/iap/iap_manager.h"
#include "sdk/report/report_manager.h"
#include "sdk/user/app_user_manager.h"
#include "sdk/user/login_procedure.h"
#include "sdk/user/permission_mgr.h"

// The start of the bridge: the part of KRMSDKManager that knows all managers.
namespace KRMSDK {

using GameFrame::Login::AccountType;
using GameFrame::Login::ILoginProcedure;
using enum SDKOpenFunction;

namespace {

AppInfoManager& Info() {
  return AppInfoManager::Instance();
}
SDKToolManager& Tools() {
  return SDKToolManager::Instance();
}
AppUserManager& User() {
  return AppUserManager::Instance();
}

// Stays silent when the tips are closed, when a video is ready after all, or when the host has no
// text function to supply the words.
void TellThatNoVideoIsReady() {
  const auto& text = KRMSDKManager::Host().text;
  if (KRMSDKManager::CloseAdsTips || SDKExtension::IsOpen(VideoIsReady) || !text) return;
  Tools().ShowToast(text("Sdk_NoAdsTips"));
}

// Who knows whether the device offers a function, and what its buttons do when there is anything to do.
struct OpenFunction {
  SDKOpenFunction function;
  bool (*isOpen)();
  void (*action)() = nullptr;
};

// One row for each function, and the only place to extend when one is added. The lambdas capture
// nothing, so they convert to plain function pointers and the table can be constexpr; each fetches
// its manager when it is called, not when the table is built. DesignMode counts as open when the
// device answers 0, and ShowGameBanHao is closed whenever the SDK is ignored, before the device is
// asked.
constexpr OpenFunction kOpenFunctions[] = {
    {InstallVersion, [] { return Info().IsInstallVersion(); }},
    {FirstStartVer, [] { return Info().IsFirstStartVer(); }},
    {IsWifi, [] { return Info().IsWifi(); }},
    {isRootSystem, [] { return Info().IsRootSystem(); }},
    {ShowMoreGameStatic, [] { return Info().ShowMoreGameStatic(); }},
    {AdsVideo, [] { return AdsManager::Instance().IsCanShowVideo(); }, TellThatNoVideoIsReady},
    {DesignMode, [] { return Info().GetDesignModeStatic() == 0; }},
    {ShowShare, [] { return User().IsShowShare_Override(); }},
    {ShowLogin, [] { return User().ShowLogin_Override(); }, [] { User().LoginComStatic(1); }},
    {ShowFeedback, [] { return User().IsShowFeedback(); }, [] { User().ShowFeedback(); }},
    {GDPRUser, [] { return User().IsRequestLocationInEeaOrUnknownStatic(); },
     [] { User().ShowGDPRDialogStatic(); }},
    {ShowPolicy, [] { return Tools().IsShowPolicy(); }, [] { Tools().GotoPrivacyPolicyStatic(); }},
    {ShowUserProtocol, [] { return Tools().IsShowPolicy(); }, [] { Tools().GotoTermsServiceStatic(); }},
    {ShowRealName, [] { return Tools().IsShowRealNameRegistration(); }},
    {ShowContactInfo, [] { return Tools().IsShowContactInformation(); }},
    {VideoIsReady, [] { return AdsManager::Instance().isVideoReady(); }},
    {ShowEvaluate, [] { return User().IsShowEvaluate(); }},
    {ShowGameBanHao, [] { return !KRMSDKManager::IsIgnoreSDK() && Tools().GetGameBanHaoType() == 0; },
     [] { Tools().ShowGameBanHao(); }},
    {isSupportIap, [] { return IapManager::Instance().IsSupportPayStatic(); }},
    {isNeedResotre, [] { return IapManager::Instance().IsNeedResotreStatic(); },
     [] { IapManager::Instance().StartRestoreStatic(); }},
    {ShowOppoGameCenter, [] { return Tools().CanShowOppoGameCenterStatic(); },
     [] { Tools().OpenOppoGameCenterStatic(); }},
};

// The rooms below ask for these without knowing who answers.
void OfferServices() {
  // Both answers are asked for anew at each use, so a later change in the tool manager is seen.
  GameFrame::GlobalData::Device() = {[] { return Tools().IsDebugVer; },
                                     [] { return Tools().GetDaysByFirstLaunch(); }};
  // Compared by number: None (10), Tourist (11) and Account (12) keep local files, TryGame (1) and
  // OnlyLogin (2) do not.
  GameFrame::DataManagerPool::Server().keepsLocalFiles = [] {
    return ILoginProcedure::accountType >= AccountType::None;
  };
  auto& host = GameFrame::GameFrameEntry::Host();
  host.hideBanner = [] { AdsManager::Instance().HideBanner(); };
  host.isHomeScreenOurs = [] { return Tools().IsGameHomeVantuEngine(); };
  host.showUpdateDialog = [] { User().ShowUpdateDalogStatic(); };
  host.checkPermissions = Permission::PermissionMgr::CheckRequestPermission;
  // Appended, unlike the assignments around it, so that handlers of others stay in the list.
  // Running this function twice would add a second entry; the IsInstance check in InitSDK keeps
  // that from happening.
  host.onShutdown.push_back(Permission::PermissionMgr::ClearPermissions);
  KRMSDKManager::Host().isInLevel = [] { return ReportManager::Instance().IsInLevel(); };
  // Passes the name of each started mode on to the adverts. This line uses the report manager at
  // once, so its component must exist by now.
  ReportManager::Instance().modeStarted.Add(
      [](const std::string& name) { AdsManager::Instance().GameName = name; });
}

}  // namespace

// May be called again: the full start runs only while IsInstance is false. Each call turns the
// advert tips back on.
void KRMSDKManager::InitSDK() {
  GameFrame::CLog::Log("初始化SDK");
  CloseAdsTips = false;
  KRMSDKManager& manager = Instance();
  // The components and callbacks of the first start stay as they are; only the reports begin anew
  // and the advert flag is cleared.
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
  // The components come before OfferServices, which subscribes to the report manager right away.
  // GetOrAdd keeps one that is already on the object.
  object->GetOrAdd<AdsManager>();
  object->GetOrAdd<IapManager>();
  object->GetOrAdd<ReportManager>();
  object->GetOrAdd<AppInfoManager>();
  object->GetOrAdd<AppUserManager>();
  object->GetOrAdd<SDKToolManager>();
  OfferServices();
  engine::ComponentRegistry::Add<GameFrame::Tools::UIVideoBtn>("UIVideoBtn");
  // The checks are usable as soon as this returns, while the actions follow with the routine
  // below. Code that runs in the same frame can therefore ask whether a function is open but may
  // not yet find what its button does.
  for (const OpenFunction& row : kOpenFunctions) dicFunctionSource_[row.function] = row.isOpen;
  engine::StartRoutine(this, InitSDKOpenFunction(this));
}

// Waits for the end of the frame and then enters the actions. Rows whose action is null, such as
// IsWifi, add no entry, so a lookup can tell them from functions with something to do.
engine::Routine KRMSDKManager::InitSDKOpenFunction(engine::Handle<KRMSDKManager> self) {
  co_await engine::FrameEnd();
  for (const OpenFunction& row : kOpenFunctions) {
    if (row.action) self->dicFunctionAction_[row.function] = row.action;
  }
}

}  // namespace KRMSDK
