/*
 * Checks date conversion, the timers of the time module and the correction of device time by the
 * server. Frame moves the engine clock by the real seconds and then updates the timers with scaled
 * and real time, so a test can let the two run apart. Callbacks record what they receive, which
 * shows when a timer fires and which clock it follows.
 */
#include "framework/core/time/time_module.h"

#include "fixture.h"
#include "framework/core/events/msg_dispatcher.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/time/server_time_module.h"

namespace GameFrame {
namespace {

using std::chrono::milliseconds;
using std::chrono::seconds;

TEST(Dates, CountFromEightInTheMorning) {
  EXPECT_EQ(TimeHelper::ToDateTime(seconds(1709971200)), DateTime(2024, 3, 9, 16));  // 08:00 UTC
  EXPECT_EQ(TimeHelper::ToTimestamp(DateTime(2024, 3, 9, 16)), 1709971200);
  // One millisecond before the epoch, as dates count from 08:00. In seconds, -0.001 is rounded
  // down to -1, not towards 0.
  EXPECT_EQ(TimeHelper::ToTimestampLong(DateTime(1970, 1, 1, 7, 59, 59, 999)), -1);
  EXPECT_EQ(TimeHelper::ToTimestamp(DateTime(1970, 1, 1, 7, 59, 59, 999)), -1);
}

TEST(Dates, HoursMinutesSeconds) {
  // 49 * 3600 + 5 * 60 + 7 = 176707: hours run on past 24, and negative input counts as zero.
  EXPECT_EQ(TimeHelper::ToHHMMSS(176707), "49:05:07");
  EXPECT_EQ(TimeHelper::ToHHMMSS(-3), "0:00:00");
}

class Timers : public CoreTest {
 protected:
  Timers() { timers.Initialize(); }
  ~Timers() override { GlobalData::IsLookVideo = false; }
  void Frame(float scaled, float real) {
    engine::Clock::Advance(real);
    timers.OnUpdate(scaled, real);
  }
  std::string heard;
  float last = 0;
  TimeModule timers;
};

TEST_F(Timers, FrameTimerCountsItsOwnClock) {
  // S follows scaled time and R real time. The scaled timer reaches 1 in the second frame and
  // gives s. The real one ignores the 1.5 second frame and the one during the video, so it stands
  // at 1 until the next full second ends it.
  timers.AddFrameTimer(
      2, true, [&] { heard += "S"; }, nullptr, [&] { heard += "s"; });
  timers.AddFrameTimer(
      2, false, [&] { heard += "R"; }, [&](float passed) { last = passed; });
  Frame(0.5f, 1);
  Frame(0.5f, 1.5f);  // a standstill
  GlobalData::IsLookVideo = true;
  Frame(0, 0.9f);
  GlobalData::IsLookVideo = false;
  EXPECT_EQ(heard, "s");
  EXPECT_EQ(last, 1);
  Frame(0, 1);
  EXPECT_EQ(heard, "sR");
  // A jump over several seconds still gives a single s before S, and the ended timer stays silent
  // afterwards.
  Frame(7, 0);
  EXPECT_EQ(heard, "sRsS");
  Frame(7, 0);
  EXPECT_EQ(heard, "sRsS");
}

TEST_F(Timers, CountdownIgnoresAChangedDate) {
  std::vector<int64_t> remaining;
  const int32_t id = timers.SetCountDownByMillisecond(
      1000, [&](int32_t ended) { heard += std::to_string(ended); },
      [&](int32_t, int64_t ms) { remaining.push_back(ms); });
  EXPECT_EQ(timers.SetCountDownByMillisecond(5, nullptr), -1);
  // Moving the date by three days in either direction leaves the countdown alone: 1000 - 250 - 250
  // gives 750 and 500. The frame in which no time passes reports nothing.
  engine::Clock::ShiftDate(std::chrono::hours(-72));
  Frame(0, 0.25f);
  Frame(0, 0);
  engine::Clock::ShiftDate(std::chrono::hours(72));
  Frame(0, 0.25f);
  EXPECT_EQ(remaining, (std::vector<int64_t>{750, 500}));
  Frame(0, 0.5f);
  EXPECT_EQ(heard, std::to_string(id));
}

TEST_F(Timers, EndEachOtherInTheirCallbacks) {
  int32_t second = 0;
  timers.AddFrameTimer(1, false, [&] {
    heard += "1";
    // The second timer is due in this same frame but must not fire once removed. The new one,
    // though it has no length, waits for the next frame.
    timers.RemoveTime(second);
    timers.AddFrameTimer(0, false, [&] { heard += "n"; });
  });
  second = timers.AddFrameTimer(1, false, [&] { heard += "2"; });
  Frame(1, 1);
  EXPECT_EQ(heard, "1");
  Frame(1, 1);
  EXPECT_EQ(heard, "1n");
}

TEST_F(Timers, LoopTimerReportsPlayingTime) {
  std::vector<int32_t> ticks;
  const int32_t id = timers.AddLoopTimer(
      3, true, [&](int32_t passed) { ticks.push_back(passed); }, false);
  EXPECT_EQ(timers.GetLoopTimerValue(id), 0);
  Frame(1, 1);
  timers.PlayLoopTimer(id);
  for (int second = 0; second < 5; ++second) Frame(0, 1);
  MsgDispatcher::SendMessage("GamePause", false);
  // Five seconds have been played: a tick came at 3, and pausing reports the remaining 2.
  MsgDispatcher::SendMessage("GamePause", true);
  for (int second = 0; second < 5; ++second) Frame(0, 1);  // nobody plays
  MsgDispatcher::SendMessage("GamePause", false);
  Frame(0, 0.75f);
  Frame(0, 0.75f);
  EXPECT_EQ(ticks, (std::vector<int32_t>{3, 2}));
  // 5 + 1.5 seconds played give 6 whole ones. Removal hands over the 1 not yet reported, and
  // asking for the removed timer gives 0 and logs a trouble.
  EXPECT_EQ(timers.GetLoopTimerValue(id), 6);
  int32_t rest = -1;
  timers.RemoveLoopTimer(id, [&](int32_t passed) { rest = passed; });
  EXPECT_EQ(rest, 1);
  EXPECT_TRUE(troubles.empty());
  EXPECT_EQ(timers.GetLoopTimerValue(id), 0);
  EXPECT_EQ(troubles.size(), 1u);
}

TEST_F(Timers, ServerTimeCorrectsTheDeviceAndIsKept) {
  ServerTimeModule server;
  server.Initialize();
  EXPECT_EQ(ServerTimeModule::GetNowDateTime(), DateTime(2024, 3, 9, 12));
  engine::Clock::ShiftDate(std::chrono::hours(24));  // the player cheats
  engine::Clock::ShiftZone(std::chrono::hours(-5));
  // The message carries milliseconds for 08:00 UTC, which is 03:00 in a zone five hours behind.
  // The device's date, a day ahead, no longer matters, and the time runs on from there with the
  // clock.
  MsgDispatcher::SendMessage("GF_ReceiveServerTime", int64_t{1709971200000});
  EXPECT_EQ(ServerTimeModule::GetNowDateTime(), DateTime(2024, 3, 9, 3)) << "at the player's place";
  engine::Clock::Advance(90);
  EXPECT_EQ(ServerTimeModule::GetNowUniversal(), 1709971200 + 90);
  server.Shutdown();
}

}  // namespace
}  // namespace GameFrame
