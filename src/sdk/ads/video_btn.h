#pragma once

#include <cstdint>

#include "framework/core/data/ordered_map.h"
#include "framework/core/data/video_btn_data.h"
#include "sdk/core/krm_video_btn.h"

namespace GameFrame::SDK {

// The table of all video buttons. The game hands its own over at the start; before, it is read from the
// configuration bundle.
class VideoBtnManager {
 public:
  using Table = OrderedMap<int32_t, VideoBtnData>;
  static const VideoBtnData* GetVideoBtnData(int32_t id);  // none, with a log line, for an unknown id
  static void SetVideoBtnData(Table data);
};

}  // namespace GameFrame::SDK
