#pragma once

#include <cstdint>

#include "framework/core/data/ordered_map.h"
#include "framework/core/data/video_btn_data.h"

namespace GameFrame::SDK {

enum class BtnState : int32_t { Hide = 0, ActiveNotClick = 1, Active = 2 };

// A button that starts a rewarded video; it follows whether one is ready.
class IKRMVideoBtn {
 public:
  virtual ~IKRMVideoBtn() = default;
  virtual void SetButtonState(BtnState state) = 0;
  virtual void VideoBtnShow(bool IsAvailable) = 0;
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
