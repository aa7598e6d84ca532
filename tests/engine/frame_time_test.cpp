/*
 * Feeds made-up clock readings to FrameTime::Begin and checks the deltas, scaled and unscaled
 * time, and fixed steps that follow. The first Begin sets the zero point; each later one makes a
 * frame, whose fixed steps are fetched with NextFixedStep until it returns false.
 */
#include "engine/time/frame_time.h"

#include <gtest/gtest.h>

#include <cmath>

namespace engine {
namespace {

TEST(FrameTime, SumsOfFrameTimesStayWithTheClock) {
  for (double fps : {30.0, 59.94, 60.0, 144.0, 1000.0}) {
    FrameTime time;
    float sum = 0;
    for (int frame = 0; frame <= 300 * fps; ++frame) {
      double clock = 17.3 + frame / fps;
      time.Begin(clock);
      sum += time.Delta();
      // Between 256 and 512 a float has steps of 1/32768, so after 300 seconds the sum may be off
      // by hardly more than one.
      ASSERT_NEAR(sum, clock - 17.3, 1.01 / 32768) << fps;
    }
    EXPECT_EQ(sum, static_cast<float>(time.Time()));
  }
}

TEST(FrameTime, AClockThatHaltsOrGoesBackHoldsTheTime) {
  FrameTime time;
  // Going on from 5.5 would count the last half second twice and give 1.5.
  for (double clock : {5.0, 6.0, 5.5, 6.0}) time.Begin(clock);
  EXPECT_EQ(time.Delta(), 0);
  EXPECT_EQ(time.Time(), 1);
  EXPECT_EQ(time.FrameCount(), 4);
  time.Begin(6.25);
  EXPECT_EQ(time.Delta(), 0.25f);
}

TEST(FrameTime, TheScaleCountsForScaledTimeOnly) {
  FrameTime time;
  time.Begin(0);
  time.SetTimeScale(0.3);
  int steps = 0;
  for (int frame = 1; frame <= 600; ++frame) {
    time.Begin(frame / 60.0);
    while (time.NextFixedStep()) ++steps;
  }
  EXPECT_NEAR(time.Time(), 3, 1.01 / 32768);
  EXPECT_EQ(time.UnscaledTime(), 10);
  // 3 scaled seconds in 150 steps are 0.02 each.
  EXPECT_NEAR(steps, 150, 1);
  time.SetTimeScale(0);
  time.Begin(11);
  EXPECT_EQ(time.Delta(), 0);
  EXPECT_EQ(time.UnscaledDelta(), 1);
  EXPECT_FALSE(time.NextFixedStep());
}

TEST(FrameTime, ALongStandstillDoesNotBringAFloodOfFixedSteps) {
  FrameTime time;
  time.Begin(0);
  time.Begin(3600);
  int steps = 0;
  while (time.NextFixedStep()) ++steps;
  // An hour would be 180000 steps of 0.02.
  EXPECT_EQ(steps, 16);
  EXPECT_EQ(time.Time(), 3600);
}

}  // namespace
}  // namespace engine
