/*
 * Passes requests for banners, interstitials and rewarded videos to the device and turns its later
 * messages back into callbacks. A video goes from ShowVide through the routine PlayVideo to
 * FinishVideo, which afterVideo reaches first when the device answers in time. videoPlayAction_ is
 * set for just that span and so marks a video as running. Interstitials have no routine:
 * interstEnd_ is a deadline that the messages move, and IsInterstOpen compares it with the clock.
 */
#include "sdk/ads/ads_manager.h"

#include <utility>

#include "engine/base/clock.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/text/clog.h"
#include "sdk/core/krm_sdk_manager.h"
#include "sdk/core/sdk_extension.h"
#include "sdk/core/sdk_tool_manager.h"
#include "sdk/core/util.h"
#include "sdk/report/report_manager.h"

namespace KRMSDK {

using GameFrame::AppSetting;
using GameFrame::CLog;
using GameFrame::GlobalData;
using GameFrame::Utility::Text;

namespace {

constexpr double kVideoDelay = 0.2;
constexpr double kVideoPause = 1;
// A device that never answers must not stop the game for good.
constexpr double kLongestVideo = 180;
constexpr double kInterstDelay = 3;  // until it appears

}  // namespace

#define SDK_CALL_OWNER AdsManager
SDK_ADS_CALLS(SDK_DEFINE_CALL)

void AdsManager::Awake() {
  SdkManager::Awake();
  DeviceBridge::OnMessage(this, "nativeInterstitialResultCallback", [this](const std::string& data) {
    const bool shown = Util::TextOf(Util::DataParse(data), "result") == "1";
    // Shown at second 1000, it counts as open until 1180 unless the close message comes first. A
    // refusal sets 0, which ends the waiting at once.
    interstEnd_ = shown ? engine::Clock::SteadySeconds() + kLongestVideo : 0;
    // Called through a copy, because the callback may ask for the next interstitial and so replace
    // interstShown_ while it runs.
    if (const auto call = interstShown_) call(shown);
  });
  DeviceBridge::OnMessage(this, "nativeInterstitialCloseCallback", [this](const std::string&) {
    CLog::Log("Ads:收到插屏关闭回调");
    interstEnd_ = 0;
    if (const auto call = interstClosed_) call();
  });
  DeviceBridge::OnMessage(this, "afterVideo", [this](const std::string& data) { afterVideo(data); });
  DeviceBridge::OnMessage(this, "setVideoButtonStatus",
                          [this](const std::string& data) { setVideoButtonStatus(data); });
}

void AdsManager::ShowBanner(int32_t Pos, bool filterHighMemorySDK) {
  if (!IsOpenRemoveAds()) ShowBannerStatic(Pos, filterHighMemorySDK);
}

void AdsManager::ShowInterst(std::function<void()> InterstCloseCallBack,
                             std::function<void(bool)> InterstPlayCallBack) {
  if (IsOpenRemoveAds()) return;
  interstClosed_ = std::move(InterstCloseCallBack);
  interstShown_ = std::move(InterstPlayCallBack);
  const auto seconds = static_cast<float>(SDKToolManager::Instance().GetDurationTimeStatic());
  const bool due = seconds >= firstInterstTimes_;
  CLog::LogCode(Text::Format("Ads:App运行时长为[{0}],设置的插屏第一次显示时间为[{1}] 是否显示插屏[{2}]",
                             seconds, firstInterstTimes_, due));
  if (due) {
    // Bridges the time until the device says whether it was shown. When the SDK is ignored the
    // deadline stays as it is, so the game does not wait.
    if (!KRMSDKManager::IsIgnoreSDK()) interstEnd_ = engine::Clock::SteadySeconds() + kInterstDelay;
    ShowInterstitialStatic(GameName);
  } else if (const auto call = interstShown_) {
    // Too early counts as not shown. The close callback is stored but not called here.
    call(false);
  }
}

bool AdsManager::IsInterstOpen() const {
  return engine::Clock::SteadySeconds() < interstEnd_;
}

bool AdsManager::IsCanShowVideo() {
  return AppSetting::IsVersionPackage || IsShowVideoStatic();
}

bool AdsManager::isVideoReady() {
  // Matches PlayVideo, which grants the reward in such a package without asking the device.
  if (AppSetting::IsVersionPackage) return true;
  return SDKExtension::IsOpen(SDKOpenFunction::DesignMode) && IsVideoReadyStatic();
}

void AdsManager::ShowVide(VideFlag videFlag, VideoCallBack CallBack, std::function<bool()> isWanted) {
  const double now = engine::Clock::SteadySeconds();
  // The clock stops a quick second tap, the set callback a request during a running video. A
  // rejected request never gets its callback called.
  if (now < nextVideo_ || videoPlayAction_) return;
  nextVideo_ = now + kVideoPause;
  // An empty callback becomes one that does nothing, because an empty videoPlayAction_ means that
  // no video is running.
  videoPlayAction_ = CallBack ? std::move(CallBack) : [](const std::string&, bool) {};
  isVideoWanted_ = std::move(isWanted);
  engine::StartRoutine(this, PlayVideo(this, videFlag));
}

engine::Routine AdsManager::PlayVideo(engine::Handle<AdsManager> self, VideFlag kind) {
  co_await engine::RealSeconds(kVideoDelay);
  const std::string name = std::to_string(static_cast<int32_t>(kind));
  // Asked after the delay, when the asker may have gone. The exchange also lets go of whatever the
  // question had captured.
  if (const auto isWanted = std::exchange(self->isVideoWanted_, nullptr); isWanted && !isWanted()) {
    self->FinishVideo(name, false);
    co_return;
  }
  if (AppSetting::IsVersionPackage || (!GlobalData::IsReleaseVersion() && GlobalData::JumpVideo())) {
    self->FinishVideo(name, true);
    co_return;
  }
  if (KRMSDKManager::IsIgnoreSDK()) {
    self->FinishVideo(name, false);
    co_return;
  }
  // Must be set before an answer is handled, since afterVideo drops answers while it is false.
  GlobalData::IsLookVideo = true;
  self->ShowVideoStatic(static_cast<int32_t>(kind));
  // Tells this video from a later one: once video 5 has started, videos_ no longer equals 4, and
  // the routine of video 4 ends without touching it.
  const int video = ++self->videos_;
  const double limit = engine::Clock::SteadySeconds() + kLongestVideo;
  const auto isRunning = [self, video] { return self->videoPlayAction_ && self->videos_ == video; };
  const std::function<bool()> isOver = [isRunning, limit] {
    return !isRunning() || engine::Clock::SteadySeconds() > limit;
  };
  co_await engine::Until(isOver);
  // Still running here means that the time ran out, so the caller hears false and the next video
  // can start.
  if (isRunning()) self->FinishVideo(name, false);
}

void AdsManager::FinishVideo(const std::string& kind, bool watched) {
  GlobalData::IsLookVideo = false;
  // Emptied before the call, so that the callback runs once and a request made from inside it does
  // not find a video still running.
  if (const auto call = std::exchange(videoPlayAction_, nullptr)) call(kind, watched);
}

void AdsManager::afterVideo(const std::string& data) {
  const auto answer = Util::DataParse(data);
  const std::string kind = Util::TextOf(answer, "videoFlag"), result = Util::TextOf(answer, "result");
  CLog::Log("Ads:解析视频回调：videoFlag[" + kind + "] result[" + result + "] ");
  if (!videoPlayAction_ || !GlobalData::IsLookVideo) return;  // answered before
  // Here "0" is the good result, unlike the interstitial message, where "1" means shown.
  const bool watched = result == "0";
  if (watched && IsOpenAdsRepory) ReportManager::Instance().ReportVideo(kind);
  FinishVideo(kind, watched);
}

void AdsManager::setVideoButtonStatus(const std::string& data) {
  const std::string status = Util::TextOf(Util::DataParse(data), "status");
  CLog::Log("Ads:收到插件视频按钮状态：status[" + status + "]");
  if (!KRMSDKManager::Instance().IsInstance || AppSetting::IsVersionPackage) return;
  // Status 2 enables the buttons only while DesignMode is open, too. Listeners of the message
  // below get the status unchanged.
  KRMSDKManager::Instance().ChangeVideoBtnState(status == "2" &&
                                                SDKExtension::IsOpen(SDKOpenFunction::DesignMode));
  Msg::VideoButtonStatus.Send(status);
}

void AdsManager::SetRemoveAds_M() {
  if (GetRemoveAdsState() != 1) {
    SetRemoveAdsStatic();
  } else {
    CLog::LogCode("Ads:已经处于去广告状态了");
  }
}

}  // namespace KRMSDK
