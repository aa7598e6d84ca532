/*
 * Sits between the device and the game: messages of the device come in through the handlers set in
 * Awake, are read with Util, and leave as a signal, a game message or a call of the stored start
 * action. What the device offers is kept as one state per function; buttons bound to a function
 * are shown or hidden by that state, and screens reach both through SDKExtension. On each frame,
 * once IsInstance is set, the back key and the taps for the test mode are checked. Host() holds
 * callbacks that may be empty, so they are tested before a call.
 */
#include "sdk/core/krm_sdk_manager.h"

#include <algorithm>
#include <utility>

#include "engine/app/window.h"
#include "engine/base/clock.h"
#include "engine/base/reset.h"
#include "engine/input/input.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/controls.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/text/clog.h"
#include "sdk/core/device_bridge.h"
#include "sdk/core/krm_video_btn.h"
#include "sdk/core/sdk_extension.h"
#include "sdk/core/sdk_tool_manager.h"
#include "sdk/core/util.h"

namespace KRMSDK {

using GameFrame::AppSetting;
using GameFrame::CLog;
using enum SDKOpenFunction;

namespace {

constexpr float kEdgePixels = 100;
constexpr int32_t kTestTaps = 6;
constexpr double kTestSeconds = 1;

// Host() is a function static and would otherwise keep its callbacks, and what they captured,
// across a reset.
const engine::OnReset reset(engine::ResetStep::Memory, [] { KRMSDKManager::Host() = {}; });

bool IsGameName(const std::string& name) {
  // The cast to unsigned char matters: std::isalnum is undefined for negative values, which the
  // bytes of UTF-8 text can have. "song_2" passes, "../song" fails at the first dot.
  return std::all_of(name.begin(), name.end(),
                     [](unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; });
}

}  // namespace

KRMSDKManager& KRMSDKManager::Instance() {
  // While a manager lives, no second one is made. An object of that name already in the scene is
  // taken and given the component if it lacks it.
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
  DeviceBridge::OnMessage(this, "applicationWillResignActive",
                          [](const std::string&) { Msg::GF_ApplicationWillResignActive.Send(); });
}

void KRMSDKManager::Shutdown() {
  engine::SceneObject::DestroyNow(Object());
}

bool KRMSDKManager::GetState(SDKOpenFunction function) const {
  const auto source = dicFunctionSource_.find(function);
  return source != dicFunctionSource_.end() && source->second();
}

bool KRMSDKManager::GetSDKOpenFunctionState(SDKOpenFunction function, bool refresh) {
  const auto known = dicFunctionState_.find(function);
  if (known != dicFunctionState_.end() && !refresh) return known->second;
  // The answer replaces whatever was stored, also a state set through SetSDKFunctionState; without
  // refresh, that stored state wins over the device.
  return dicFunctionState_[function] = GetState(function);
}

void KRMSDKManager::BindFunctionBtn(SDKOpenFunction function, const std::vector<engine::Button*>& buttons) {
  Buttons& bound = dicFunctionBtns_[function];
  const auto action = dicFunctionAction_.find(function);
  for (engine::Button* button : buttons) {
    if (!button) continue;
    // A button bound twice gets the action once; otherwise one tap would run it twice.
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
  // A copy, because SetButtonState is code of the button and may bind or remove buttons, which
  // would break a loop over the stored list.
  const Buttons buttons = dicFunctionBtns_[AdsVideo];
  for (const auto& button : buttons) {
    auto* video = button ? button->Object()->Get<GameFrame::SDK::IKRMVideoBtn>() : nullptr;
    if (video)
      video->SetButtonState(isReady ? GameFrame::SDK::BtnState::Active
                                    : GameFrame::SDK::BtnState::ActiveNotClick);
  }
}

void KRMSDKManager::CheckVideoIsReady() {
  if (SDKExtension::IsOpen(AdsVideo)) ChangeVideoBtnState(GetState(VideoIsReady));
}

void KRMSDKManager::OnBackPressed(const std::string& data) {
  const std::string code = Util::TextOf(Util::DataParse(data), "code");
  CLog::Log("PressedCallback Code: " + code);
  // TextOf gives "" for broken data as well as for a missing code, so one test covers both.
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
    // A copy, so that the action may install another one, or end this manager, while it runs.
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
  // The host is asked on a back key press alone, and before IsIgnoreBackKey counts, so it may
  // still take the key while that is set.
  const bool isTaken = isBack && Host().takesBackKey && Host().takesBackKey();
  if (isBack && !isTaken && !IsIgnoreBackKey) {
    Msg::AndroidBackKey.Send();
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
  // The second runs from the first tap and is not extended by later ones: a first tap at 10.0 sets
  // the end to 11.0, and the sixth must come before that.
  if (now >= clearTimer_) effectiveClick_ = 0;
  for (const engine::Touch& touch : engine::Input::Touches()) {
    if (touch.id != 0 || touch.phase != engine::TouchPhase::Began) continue;
    // Distance to the nearer edge: in a window 1000 high, a touch at 950 is 50 away and counts,
    // while one at 500 clears the count.
    const float fromEdge = std::min(touch.position.y, engine::Window::Size().y - touch.position.y);
    if (fromEdge > kEdgePixels || (Host().isInLevel && Host().isInLevel())) {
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
  // So that a seventh tap starts a new row instead of counting on.
  effectiveClick_ = 0;
}

bool SDKExtension::IsOpen(SDKOpenFunction function, bool refresh) {
  return KRMSDKManager::Instance().GetSDKOpenFunctionState(function, refresh);
}

void SDKExtension::BindFunctionBtn(SDKOpenFunction function, const std::vector<engine::Button*>& buttons) {
  KRMSDKManager::Instance().BindFunctionBtn(function, buttons);
}

}  // namespace KRMSDK
