/*
 * Works out when the tasks of a record run out, in days counted from 1 January 1970. NoteEnd
 * compares the stored day with today's and then stores the new one; the seconds left are counted
 * from that stored day, so NoteEnd has to run first. While a task is played or its result is open,
 * the stored day stays behind.
 */
#include "game/progress/tasks/task_days.h"

#include <algorithm>
#include <array>
#include <chrono>

#include "framework/core/time/server_time_module.h"
#include "game/config/shared/screens.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_mode_base.h"
#include "game/progress/account/player_time.h"

namespace Proj_Pvlo {

namespace {

using std::chrono::days, std::chrono::seconds;

constexpr int kLongest = seconds(days(7)).count() - 1;

// Counted from a Monday; 1 January 1970 was a Thursday.
int WeekOf(int day) {
  // Day 3, a Sunday, gives 6 / 7 = 0; day 4, a Monday, gives 7 / 7 = 1.
  return (day + 3) / 7;
}

bool IsTaskPlayed() {
  const auto& run = Level::LevelControl::I().PlayModeInstance;
  // From these the same task can be tried again.
  constexpr std::array kResults{"Settle_DailyTask_UI", "GameOver_DailyTask_UI", "Settle_WeekSTask_UI",
                                "GameOver_WeekSTask_UI"};
  return (run && !run->IsOver()) || std::any_of(kResults.begin(), kResults.end(), Screens::IsOpen);
}

}  // namespace

TaskDays::Change TaskDays::NoteEnd() {
  int dayOfYear = updateData_dayOfYear, day = updateData_day;
  const bool isNewDay = PlayerTime::NoteToday(dayOfYear, day);
  if (isNewDay && IsTaskPlayed()) {
    // Today is not stored here, so a later call finds the new day again and can tell of it once
    // the task is over.
    isPlayedOverEnd = true;
    return Change::None;
  }
  const bool isMonday = WeekOf(day) != WeekOf(day - 1);
  // With no stored day to compare with, a new week is recognised only on a Monday itself.
  const bool isNewWeek = updateData_day == 0 ? isMonday : WeekOf(day) != WeekOf(updateData_day);
  updateData_dayOfYear = dayOfYear;
  updateData_day = day;
  if (!isNewDay) return Change::None;
  return isNewWeek ? Change::Week : Change::Day;
}

int TaskDays::SecondsOfWeekLeft() const {
  // The Monday after the stored day: for day 4 it is (1 + 1) * 7 - 3 = 11.
  return SecondsLeft((WeekOf(updateData_day) + 1) * 7 - 3);
}

int TaskDays::SecondsLeft(int endDay) {
  const auto end = engine::DateTime(1970, 1, 1) + days(endDay);
  const auto left = std::chrono::ceil<seconds>(end - GameFrame::ServerTimeModule::GetNowDateTime());
  // An end that has already passed gives 0, not a negative time.
  return static_cast<int>(std::clamp<int64_t>(left.count(), 0, kLongest));
}

}  // namespace Proj_Pvlo
