#pragma once

#include <cstdint>
#include <string>

#include "framework/core/data/base_config.h"

namespace KRMSDK {

// What a rewarded video pays for: a reward, a revival, an unlocking.
enum class VideFlag : int32_t { Flag1 = 0, Flag2 = 1, Flag3 = 2 };

}  // namespace KRMSDK

namespace GameFrame::SDK {

// Hidden until its screen asks for a video; shown while videos are offered; the same and reported anew after
// each video.
enum class BtnShowType : int32_t { Condition = 0, SingleShow = 1, MultipleShow = 2 };

// A row of the table of video buttons: what one of them offers.
struct VideoBtnData : BaseConfig {
  int32_t id = 0;
  KRMSDK::VideFlag videFlag = KRMSDK::VideFlag::Flag1;
  BtnShowType showType = BtnShowType::Condition;
  int32_t AudioId = -1;  // heard at every click; -1: none
  std::string Video_param1, Video_param2;
  std::string ReportLable;
  GF_RECORD(id, videFlag, showType, AudioId, Video_param1, Video_param2, ReportLable)
  static constexpr Refers kRefers[] = {{"AudioId", Sound}};
  int32_t UniqueID() const { return id; }
};

}  // namespace GameFrame::SDK
