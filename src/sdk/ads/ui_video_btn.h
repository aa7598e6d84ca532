#pragma once

#include <optional>
#include <string>

#include "engine/base/signal.h"
#include "engine/routine/routine.h"
#include "engine/ui/controls.h"
#include "sdk/ads/video_btn.h"

namespace GameFrame::Tools {

// The button with which the player asks for a rewarded video. It shows only while videos are offered, is grey
// while none is ready, and reports every step. A screen only pays out in AddVideoPlayCallBack. Attributes:
// videoID (a row of the video table), autoShow="false" (its showing is not reported by itself).
class UIVideoBtn : public engine::ComponentOf<UIVideoBtn, engine::Button>, public SDK::IKRMVideoBtn {
 public:
  // At every click: whether a video will play.
  void AddVideoBtnEvent(std::function<void(bool)> call) { btnOnClick_.Add(std::move(call)); }
  // After every video: whether it was watched to the end.
  void AddVideoPlayCallBack(std::function<void(bool)> call) { videoPlayCallBack_.Add(std::move(call)); }
  void RemoveVideoBtnListeners();
  void ResetVideoBtnData(int32_t id);
  // For buttons that wait for their screen: shows this one if a video is ready.
  bool CheckCanShowVideo();
  void SetButtonState(SDK::BtnState state) override;
  void VideoBtnShow(bool IsAvailable) override;

  int32_t videoID = 0;
  bool AutoCallBtnShow = true;

  void Load(const engine::Attributes& attributes) override;
  void Awake() override;
  void OnEnable() override;
  void Start() override;
  void OnClick(const engine::PointerEvent& event) override;

 protected:
  // Instead of the success report of a button without a label.
  virtual void CustomizeReport() {}

 private:
  enum class ReportState { None, Create, Ready };
  void LookUp();
  bool IsOffered() const { return offered_ && data_; }
  bool TakesClicks();
  static engine::Routine ReportLater(engine::Handle<UIVideoBtn> self);
  void ReportCreated();
  void ReportReady();
  void VideoCallBack(bool watched);
  void ReportVideoPlayOver();

  engine::Signal<bool> btnOnClick_, videoPlayCallBack_;
  SDK::BtnState state_ = SDK::BtnState::Hide;
  ReportState reportState_ = ReportState::None;
  std::optional<SDK::VideoBtnData> data_;
  bool offered_ = true;  // videos are offered at all
};

}  // namespace GameFrame::Tools
