/*
 * Finds the peak of a buffer and moves one gain for both channels evenly towards what that peak
 * allows, then bends what still exceeds the threshold.
 */
#include "engine/audio/limiter.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float kThreshold = 0.89f;  // -1 dB

float RoundOff(float sample) {
  float size = std::fabs(sample);
  if (size <= kThreshold) return sample;
  constexpr float kRoom = 1 - kThreshold;
  float over = size - kThreshold;
  // Approaches 1 without a corner at the threshold: 1.0 becomes 0.945.
  return std::copysign(kThreshold + kRoom * over / (over + kRoom), sample);
}

}  // namespace

void Limiter::Process(float* stereo, int frames) {
  float peak = 0;
  for (int i = 0; i < frames * 2; ++i) peak = std::max(peak, std::fabs(stereo[i]));
  float wanted = peak > kThreshold ? kThreshold / peak : 1.0f;
  if (wanted == 1 && gain_ == 1) return;

  // Down within this buffer, but up only by the release rate: from 0.5 to 1 takes an eighth of a
  // second.
  float target = std::min(wanted, gain_ + releasePerFrame_ * static_cast<float>(frames));
  float step = (target - gain_) / static_cast<float>(frames);
  for (int i = 0; i < frames; ++i) {
    gain_ += step;
    stereo[2 * i] = RoundOff(stereo[2 * i] * gain_);
    stereo[2 * i + 1] = RoundOff(stereo[2 * i + 1] * gain_);
  }
  // Removes rounding drift, so that the test for 1 above can succeed.
  gain_ = target;
}

}  // namespace engine
