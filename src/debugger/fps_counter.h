#pragma once

#include <cstdint>

namespace debugger {

// Frames in a second, measured anew after each interval.
class FpsCounter {
 public:
  explicit FpsCounter(float updateInterval) : updateInterval_(updateInterval) {}
  float CurrentFps() const { return currentFps_; }

  void Update(float realSeconds) {
    ++frames_;
    passed_ += realSeconds;
    if (passed_ < updateInterval_) return;
    currentFps_ = static_cast<float>(frames_) / passed_;
    frames_ = 0;
    passed_ = 0;
  }

 private:
  float updateInterval_;
  float currentFps_ = 0;
  int32_t frames_ = 0;
  float passed_ = 0;
};

}  // namespace debugger
