#include <gtest/gtest.h>

#include <cmath>
#include <random>

#include "engine/audio/sound_clock.h"

namespace engine {
namespace {

constexpr int kFrames = 256;
constexpr double kBuffer = kFrames / 48000.0;

// A sound card that runs a little fast and is served late by up to 3 ms, now and then by 40.
class Card {
 public:
  double NextWake() const { return wake_; }
  void Wake(SoundClock& clock) {
    clock.Mark(kFrames, wake_);
    ++buffers_;
    double late = late_(random_) + (buffers_ % 500 == 499 ? 0.04 : 0);
    wake_ = std::fmax(wake_, start_ + buffers_ * kBuffer / kPace + late);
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

// After a device has stood still for a moment the notes must be with the music again; one that is gone for
// good must not hold up the game.
TEST(SoundClock, HaltsWithTheSoundButNotForEver) {
  for (double standstill : {0.3, 5.0}) {
    SoundClock clock(48000);
    Card card;
    double now = 1000;
    auto run = [&](double seconds, bool awake) {
      for (double end = now + seconds; now < end; now += 0.01) {
        while (awake && card.NextWake() <= now) card.Wake(clock);
        clock.Seconds(now);
      }
    };
    run(10, true);
    double ahead = clock.Seconds(now) - card.Played(now);
    double before = clock.Seconds(now);
    card.StandStill(standstill);
    run(standstill, false);
    double passed = clock.Seconds(now) - before;
    run(10, true);
    if (standstill < 1) {
      EXPECT_LT(passed, 0.06);
      EXPECT_NEAR(clock.Seconds(now) - card.Played(now), ahead, 0.001);
    } else {
      EXPECT_NEAR(passed, standstill - 1, 0.1);
      EXPECT_NEAR(clock.Seconds(now) - before, standstill - 1 + 10, 0.1);
    }
  }
}

}  // namespace
}  // namespace engine
