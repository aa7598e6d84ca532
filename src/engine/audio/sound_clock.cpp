#include "engine/audio/sound_clock.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr double kLost = 0.1;  // seconds off: the device stood still, and the clock starts anew

}  // namespace

void SoundClock::Mark(int frames, double now) {
  double played = static_cast<double>(frames_) * secondsPerFrame_;
  double expected = line_.played + (now - line_.at) * line_.pace;
  double error = played - expected;
  if (line_.restarts == 0 || std::fabs(error) > kLost) {
    line_ = {now, played, 1, line_.restarts + 1};
    settledAt_ = now + 1;
  } else {
    // A second-order delay-locked loop: quick to find the pace at first, then calm.
    double bandwidth = now < settledAt_ ? 2 : 0.2;
    double omega = 2 * std::numbers::pi * bandwidth * frames * secondsPerFrame_;
    double pace = line_.pace + omega * omega * error / (frames * secondsPerFrame_);
    line_ = {now, expected + std::numbers::sqrt2 * omega * error, std::clamp(pace, 0.95, 1.05),
             line_.restarts};
  }
  frames_ += frames;
  Publish();
}

void SoundClock::Publish() {
  std::uint32_t version = version_.load(std::memory_order_relaxed);
  version_.store(version + 1, std::memory_order_relaxed);
  std::atomic_thread_fence(std::memory_order_release);
  const double values[] = {line_.at, line_.played, line_.pace, line_.restarts};
  for (int i = 0; i < 4; ++i) shared_[i].store(values[i], std::memory_order_relaxed);
  version_.store(version + 2, std::memory_order_release);
}

SoundClock::Line SoundClock::Read() const {
  while (true) {
    std::uint32_t before = version_.load(std::memory_order_acquire);
    double values[4];
    for (int i = 0; i < 4; ++i) values[i] = shared_[i].load(std::memory_order_relaxed);
    std::atomic_thread_fence(std::memory_order_acquire);
    if (before % 2 == 0 && before == version_.load(std::memory_order_relaxed)) {
      return {values[0], values[1], values[2], values[3]};
    }
  }
}

double SoundClock::Seconds(double now) {
  Line line = Read();
  double played = line.played + (now - line.at) * line.pace;
  if (line.restarts != restartsSeen_) {
    double passed = restartsSeen_ < 0 ? 0 : now - lastNow_;
    offset_ = last_ + passed - played;
    restartsSeen_ = line.restarts;
  }
  lastNow_ = now;
  last_ = std::max(last_, played + offset_);
  return last_;
}

}  // namespace engine
