#pragma once

#include <cstdint>

namespace GameFrame::SDK {

enum class BtnState : int32_t { Hide = 0, ActiveNotClick = 1, Active = 2 };

// A button that starts a rewarded video; it follows whether one is ready.
class IKRMVideoBtn {
 public:
  virtual ~IKRMVideoBtn() = default;
  virtual void SetButtonState(BtnState state) = 0;
  virtual void VideoBtnShow(bool IsAvailable) = 0;
};

}  // namespace GameFrame::SDK
