#include <gtest/gtest.h>

#include <cmath>
#include <random>

#include "engine/audio/sound_clock.h"

namespace engine {
namespace {

constexpr int kFrames = 256;
constexpr double kBuffer = kFrames / 48000.0;

// A sound card that runs a little fast and is served late by up to 3 ms.
class Card {
 public:
  double NextWake() const { return wake_; }
  void Wake(SoundClock& clock) {
    clock.Mark(kFrames, wake_);
    ++buffers_;
    wake_ = start_ + buffers_ * kBuffer / kPace + late_(random_);
  }
  void StandStill(double seconds) {
    start_ += seconds;
    wake_ += seconds;
  }
  double Played(double now) const { return (now - start_) * kPace; }

 private:
  static constexpr double kPace = 1.0003;
  std::mt19937 random_{7};
  std::uniform_real_distribution<double> late_{0, 0.003};
  double start_ = 1000;
  double wake_ = 1000;
  int buffers_ = 0;
};

TEST(SoundClock, StaysWithTheSamplesAndNeverGoesBack) {
  SoundClock clock(48000);
  Card card;
  double last = 0, lowest = 1, highest = -1;
  for (double now = 1000; now < 1300; now += 1 / 144.0) {
    while (card.NextWake() <= now) card.Wake(clock);
    double seconds = clock.Seconds(now);
    ASSERT_GE(seconds, last);
    last = seconds;
    if (now < 1003) continue;
    double error = seconds - card.Played(now);
    lowest = std::fmin(lowest, error);
    highest = std::fmax(highest, error);
  }
  EXPECT_LT(highest - lowest, 0.001);
  EXPECT_NEAR(highest, 0, 0.004);  // lateness itself can't be told from latency
}

TEST(SoundClock, GoesOnWhenTheDeviceStandsStill) {
  SoundClock clock(48000);
  Card card;
  double now = 1000;
  auto run = [&](double until, bool awake) {
    for (; now < until; now += 0.01) {
      while (awake && card.NextWake() <= now) card.Wake(clock);
      clock.Seconds(now);
    }
  };
  run(1010, true);
  double before = clock.Seconds(now);
  card.StandStill(5);
  run(1015, false);
  EXPECT_NEAR(clock.Seconds(now) - before, 5, 0.05);
  run(1025, true);
  EXPECT_NEAR(clock.Seconds(now) - before, 15, 0.05);
}

}  // namespace
}  // namespace engine
