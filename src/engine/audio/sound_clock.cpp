#include "engine/audio/sound_clock.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <utility>

namespace engine {
namespace {

constexpr double kLost = 0.05;  // seconds off: the device has stood still
constexpr double kFar = 0.005;
constexpr int kMostFar = 20;      // callbacks in a row: that is no longer chance
constexpr double kTrust = 0.001;  // a single callback that comes late says no more than this
constexpr double kAhead = 0.05;   // how far time runs on without a callback
constexpr double kAsleep = 1;

}  // namespace

void SoundClock::Mark(int frames, double now) {
  double length = frames * secondsPerFrame_;
  double played = static_cast<double>(frames_) * secondsPerFrame_;
  double expected = line_.played + (now - line_.at) * line_.pace;
  double error = played - expected;
  far_ = std::fabs(error) > kFar ? far_ + 1 : 0;
  if (std::fabs(error) > kLost || far_ > kMostFar) {
    line_ = {now, played, 1};
    settledAt_ = now + 1;
    far_ = 0;
  } else {
    // A second-order delay-locked loop: quick to find the pace, then calm.
    error = std::clamp(error, -kTrust, kTrust);
    double omega = 2 * std::numbers::pi * (now < settledAt_ ? 2 : 0.2) * length;
    double pace = line_.pace + omega * omega * error / length;
    line_ = {now, expected + std::numbers::sqrt2 * omega * error, std::clamp(pace, 0.95, 1.05)};
  }
  frames_ += frames;
  Publish();
}

void SoundClock::Publish() {
  std::uint32_t version = version_.load(std::memory_order_relaxed);
  version_.store(version + 1, std::memory_order_relaxed);
  std::atomic_thread_fence(std::memory_order_release);
  const double values[] = {line_.at, line_.played, line_.pace};
  for (int i = 0; i < 3; ++i) shared_[i].store(values[i], std::memory_order_relaxed);
  version_.store(version + 2, std::memory_order_release);
}

SoundClock::Line SoundClock::Read() const {
  while (true) {
    std::uint32_t before = version_.load(std::memory_order_acquire);
    double values[3];
    for (int i = 0; i < 3; ++i) values[i] = shared_[i].load(std::memory_order_relaxed);
    std::atomic_thread_fence(std::memory_order_acquire);
    if (before % 2 == 0 && before == version_.load(std::memory_order_relaxed)) {
      return {values[0], values[1], values[2]};
    }
  }
}

double SoundClock::Seconds(double now) {
  Line line = Read();
  double silence = now - line.at;
  double played = line.played + std::min(silence, kAhead) * line.pace;
  bool wasAsleep = std::exchange(asleep_, silence > kAsleep);
  if (wasAsleep || asleep_) {
    if (lastNow_ >= 0) last_ += now - lastNow_;
    offset_ = last_ - played;
  }
  lastNow_ = now;
  last_ = std::max(last_, played + offset_);
  return last_;
}

}  // namespace engine
