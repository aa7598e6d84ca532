#pragma once

#include <cstdint>
#include <string>

#include "framework/core/data/config_read.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/data/record.h"
#include "sdk/core/krm_video_btn.h"

namespace KRMSDK {

// What a rewarded video pays for: a reward, a revival, an unlocking.
enum class VideFlag : int32_t { Flag1 = 0, Flag2 = 1, Flag3 = 2 };

}  // namespace KRMSDK

namespace GameFrame::SDK {

// Hidden until its screen asks for a video; shown while videos are offered; the same and reported anew after
// each video.
enum class BtnShowType : int32_t { Condition = 0, SingleShow = 1, MultipleShow = 2 };

// What one button offers.
struct VideoBtnData : BaseConfig {
  int32_t id = 0;
  KRMSDK::VideFlag videFlag = KRMSDK::VideFlag::Flag1;
  BtnShowType showType = BtnShowType::Condition;
  int32_t AudioId = -1;  // heard at every click; -1: none
  std::string Video_param1, Video_param2;
  std::string ReportLable;
  GF_RECORD(id, videFlag, showType, AudioId, Video_param1, Video_param2, ReportLable)
  int32_t UniqueID() const { return id; }
};

// The table of all video buttons. The game hands its own over at the start; before, it is read from the
// configuration bundle.
class VideoBtnManager {
 public:
  using Table = OrderedMap<int32_t, VideoBtnData>;
  static const VideoBtnData* GetVideoBtnData(int32_t id);  // none, with a log line, for an unknown id
  static void SetVideoBtnData(Table data);
};

}  // namespace GameFrame::SDK
