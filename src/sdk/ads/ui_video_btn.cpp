/*
 * Runs a button that offers a rewarded video: it finds its row in the video table, shows or hides
 * itself, reports what happens and asks AdsManager for the video. LookUp fills data_ and offered_,
 * on which the other methods depend. A click goes through OnClick to ShowVide, and the answer
 * comes back through VideoCallBack, which reports it and then tells the listeners. Buttons of the
 * type Condition stay hidden until CheckCanShowVideo finds a video ready.
 */
#include "sdk/ads/ui_video_btn.h"

#include <utility>

#include "engine/assets/template.h"
#include "engine/scene/scene_object.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "sdk/ads/ads_manager.h"
#include "sdk/core/krm_sdk_manager.h"
#include "sdk/core/sdk_extension.h"
#include "sdk/report/report_manager.h"

namespace GameFrame::Tools {

using KRMSDK::AdsManager;
using KRMSDK::ReportDefine;
using KRMSDK::ReportManager;
using KRMSDK::SDKExtension;
using KRMSDK::SDKOpenFunction;
using SDK::BtnShowType;
using SDK::BtnState;

namespace {

enum Track : int32_t { kCreated = 1, kReady = 2, kClicked = 3 };

}  // namespace

void UIVideoBtn::Load(const engine::Attributes& attributes) {
  Button::Load(attributes);
  videoID = attributes.Whole("videoID", videoID);
  AutoCallBtnShow = attributes.Flag("autoShow", AutoCallBtnShow);
}

void UIVideoBtn::LookUp() {
  offered_ = SDKExtension::IsOpen(SDKOpenFunction::AdsVideo);
  const auto* row = SDK::VideoBtnManager::GetVideoBtnData(videoID);
  // A copy, because SetVideoBtnData may replace the table and leave a kept pointer dangling.
  data_ = row ? std::optional(*row) : std::nullopt;
}

void UIVideoBtn::Awake() {
  Button::Awake();
  LookUp();
  if (data_ && data_->showType == BtnShowType::Condition) Object()->SetActive(false);
}

void UIVideoBtn::OnEnable() {
  Button::OnEnable();
  // IsOffered also proves that data_ is set, which the lines below use without a check.
  if (!IsOffered()) return Object()->SetActive(false);
  if (AutoCallBtnShow) VideoBtnShow(true);
  // Condition buttons are left out, because CheckCanShowVideo reports their creation itself.
  if (data_->showType != BtnShowType::Condition) engine::StartRoutine(this, ReportLater(this));
}

void UIVideoBtn::Start() {
  Button::Start();
  if (!IsOffered()) return Object()->SetActive(false);
  if (data_->showType == BtnShowType::Condition) return;
  SDKExtension::BindFunctionBtn(SDKOpenFunction::AdsVideo, this);
  KRMSDK::KRMSDKManager::Instance().CheckVideoIsReady();
}

void UIVideoBtn::VideoBtnShow(bool IsAvailable) {
  const bool ready = AdsManager::Instance().isVideoReady();
  if (!data_) return;
  auto& reports = ReportManager::Instance();
  if (!IsAvailable) {
    reports.NewReportVideoUnable(data_->ReportLable);
  } else if (ready) {
    reports.NewReportVideoShow(data_->ReportLable);
  } else {
    reports.NewReportVideoNoAds(data_->ReportLable);
  }
}

engine::Routine UIVideoBtn::ReportLater(engine::Handle<UIVideoBtn> self) {
  co_await engine::Seconds(1);
  // Asked after the wait, since the button's state may have changed during that second.
  if (!self->IsLive()) co_return;
  self->ReportCreated();
  if (SDKExtension::IsOpen(SDKOpenFunction::VideoIsReady)) self->ReportReady();
}

void UIVideoBtn::ReportCreated() {
  ReportManager::Instance().TrackVideo(kCreated);
  reportState_ = ReportState::Create;
}

void UIVideoBtn::ReportReady() {
  ReportManager::Instance().TrackVideo(kReady);
  reportState_ = ReportState::Ready;
}

void UIVideoBtn::SetButtonState(BtnState state) {
  if (!data_) return;
  state_ = state;
  SetInteractable(state !=
                  BtnState::ActiveNotClick);  // the grey look; clicks are still heard, see TakesClicks
  // Ready is reported once per Create: the first Active moves reportState_ on to Ready, and a
  // second Active no longer matches.
  if (state == BtnState::Active && reportState_ == ReportState::Create) ReportReady();
  // This only switches the object off; a later Active does not switch it on again.
  if (state == BtnState::Hide) Object()->SetActive(false);
}

// A grey button answers, too, with the notice that there is no video. Only a closed group above silences it.
bool UIVideoBtn::TakesClicks() {
  // The grey look would itself make Interactable false, so it is lifted for the question and then
  // restored from state_.
  SetInteractable(true);
  const bool takes = Interactable();
  SetInteractable(state_ != BtnState::ActiveNotClick);
  return takes;
}

void UIVideoBtn::OnClick(const engine::PointerEvent&) {
  if (!data_ || !TakesClicks()) return;
  // The listeners raised below may destroy the button or change its row. The handle tells whether
  // it still exists, and the copied row and plays keep what held at the click.
  const engine::Handle<UIVideoBtn> self = this;
  const SDK::VideoBtnData data = *data_;
  const bool plays = state_ == BtnState::Active;
  auto& reports = ReportManager::Instance();
  reports.TrackVideo(kClicked);
  reports.NewReportVideoClick(data.ReportLable);
  const auto& playSound = KRMSDK::KRMSDKManager::Host().playSound;
  if (data.AudioId != -1 && playSound) playSound(data.AudioId);
  btnOnClick_.Raise(plays);
  if (self) anyClicked.Raise(this);
  if (self) clicked.Raise();
  if (!plays) return;
  reports.NewReportVideoPlay(data.ReportLable);
  // ShowVide asks this after its short delay: no video begins if the button has gone or stopped
  // taking clicks by then.
  const auto isWanted = [self] { return self && self->IsLive() && self->TakesClicks(); };
  const auto watch = [self](const std::string&, bool watched) {
    if (self) self->VideoCallBack(watched);
  };
  AdsManager::Instance().ShowVide(data.videFlag, watch, isWanted);
}

void UIVideoBtn::VideoCallBack(bool watched) {
  if (data_ && data_->showType == BtnShowType::MultipleShow && IsLive()) {
    // None keeps SetButtonState from reporting Ready until ReportLater has reported the new
    // Create.
    reportState_ = ReportState::None;
    engine::StartRoutine(this, ReportLater(this));
  }
  if (watched) {
    ReportVideoPlayOver();
  } else if (data_) {
    ReportManager::Instance().NewReportVideoFail(data_->ReportLable);
  }
  // Comes last, so that no member is used after a listener may have destroyed the button.
  videoPlayCallBack_.Raise(watched);
}

void UIVideoBtn::ReportVideoPlayOver() {
  if (!data_) return;
  auto& reports = ReportManager::Instance();
  reports.NewReportVideoSuccess(data_->ReportLable);
  const auto kind = static_cast<size_t>(data_->videFlag);
  // The kind comes from table data and may lie outside Videos. A negative one turns into a huge
  // size_t and ends here as well.
  if (kind >= std::size(ReportDefine::Videos)) return;
  const auto& [key, gameKey] = ReportDefine::Videos[kind];
  const std::string& game = AppSetting::MineGameName();
  reports.ReportEvent(key, game, 1);
  // The first event counts successes per game; the second counts them per label and so needs one.
  if (data_->ReportLable.empty()) {
    CustomizeReport();
  } else {
    reports.ReportEvent(gameKey + game, data_->ReportLable, 1);
  }
}

bool UIVideoBtn::CheckCanShowVideo() {
  // Looked up anew, since the offer and the table may have changed since Awake.
  LookUp();
  if (!IsOffered()) return false;
  if (data_->showType != BtnShowType::Condition) return true;
  // Must precede SetButtonState, which reports Ready only from the state Create.
  ReportCreated();
  const bool ready = SDKExtension::IsOpen(SDKOpenFunction::VideoIsReady, true);
  Object()->SetActive(ready);
  SetButtonState(ready ? BtnState::Active : BtnState::ActiveNotClick);
  return ready;
}

void UIVideoBtn::ResetVideoBtnData(int32_t id) {
  if (id == videoID) return CLog::Log(Utility::Text::Format("设置的ID与已有的ID是一样的=[{0}]", id));
  videoID = id;
  LookUp();
  if (!IsOffered()) Object()->SetActive(false);
}

void UIVideoBtn::RemoveVideoBtnListeners() {
  // anyClicked and clicked keep their listeners.
  videoPlayCallBack_.Clear();
  btnOnClick_.Clear();
}

}  // namespace GameFrame::Tools
