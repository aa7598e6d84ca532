#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/routine/routine.h"
#include "framework/core/events/message.h"
#include "sdk/ads/video_btn.h"
#include "sdk/core/device_bridge.h"
#include "sdk/core/sdk_manager.h"

namespace KRMSDK {

namespace Msg {
inline constexpr GameFrame::Message<std::string> VideoButtonStatus{"VideoButtonStatus"};  // "2": one is ready
}

// Banners, pictures between levels and rewarded videos.
class AdsManager : public SdkManager<AdsManager> {
 public:
  SDK_ADS_CALLS(SDK_DECLARE_CALL)

  void ShowBanner(int32_t Pos, bool filterHighMemorySDK);
  void HideBanner() { HideBannerStatic(); }

  // Nothing while adverts are removed. Both callbacks may be none; the second gets whether it was shown.
  void ShowInterst(std::function<void()> InterstCloseCallBack = nullptr,
                   std::function<void(bool)> InterstPlayCallBack = nullptr);
  // From the request until it is closed, or refused: nothing may run below it.
  bool IsInterstOpen() const;
  // The game must have run this long before the first one.
  void SetFirstInterstTimes(float seconds) { firstInterstTimes_ = seconds; }

  bool IsCanShowVideo();  // videos are offered at all
  bool isVideoReady();    // one can be played now
  // The callback gets the video's kind and whether it was watched to the end, exactly once. A request within
  // a second of the last one, or while one runs, is ignored. Nothing plays when the one who asked has gone
  // before it begins.
  using VideoCallBack = std::function<void(const std::string& kind, bool watched)>;
  void ShowVide(VideFlag videFlag, VideoCallBack CallBack, std::function<bool()> isWanted = nullptr);

  void SetRemoveAds_M();

  std::string GameName = "SDKTest";  // game and mode, for the advert's statistics
  bool IsOpenAdsRepory = false;      // watched videos are counted as reports, too

  void Awake() override;

 private:
  static engine::Routine PlayVideo(engine::Handle<AdsManager> self, VideFlag kind);
  void FinishVideo(const std::string& kind, bool watched);
  void afterVideo(const std::string& data);
  void setVideoButtonStatus(const std::string& data);

  std::function<void()> interstClosed_;
  std::function<void(bool)> interstShown_;
  float firstInterstTimes_ = 0;
  double interstEnd_ = 0;  // steady seconds at which nobody waits for it any longer
  VideoCallBack videoPlayAction_;
  std::function<bool()> isVideoWanted_;
  double nextVideo_ = 0;  // steady seconds before which no other one starts
  int videos_ = 0;
};

}  // namespace KRMSDK
