/*
 * Turns clock readings into whole steps, scales them with a carried rest and saves up time for the
 * fixed steps.
 */
#include "engine/time/frame_time.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr double kMostFixedSeconds = 1.0 / 3;

}  // namespace

void FrameTime::Begin(double clockSeconds) {
  if (!started_) start_ = clockSeconds;
  started_ = true;
  ++frameCount_;
  // Measured from the start, so rounding never adds up.
  auto time = static_cast<std::int64_t>(std::floor((clockSeconds - start_) / kStep));
  // A reading that goes back counts as no time.
  delta_ = std::max<std::int64_t>(time - time_, 0);
  time_ += delta_;

  // At scale 0.5, 3 steps make 1.5: 1 is handed out, 0.5 waits.
  double scaled = static_cast<double>(delta_) * timeScale_ + scaledRest_;
  scaledDelta_ = static_cast<std::int64_t>(scaled);
  scaledRest_ = scaled - static_cast<double>(scaledDelta_);
  scaledTime_ += scaledDelta_;
  fixedDue_ = std::min(fixedDue_ + static_cast<double>(scaledDelta_) * kStep, kMostFixedSeconds);
}

bool FrameTime::NextFixedStep() {
  if (fixedDue_ < kFixedDelta) return false;
  fixedDue_ -= kFixedDelta;
  return true;
}

void FrameTime::SetTimeScale(double scale) {
  timeScale_ = std::max(scale, 0.0);
}

}  // namespace engine
