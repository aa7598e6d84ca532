#pragma once

#include "framework/core/data/record.h"

namespace Proj_Pvlo {

// When the tasks in a record were drawn, and how long they last: a day ends at the player's midnight, a week
// with its Sunday. A clock that was set back brings no new ones.
struct TaskDays {
  enum class Change { None, Day, Week };

  int updateData_dayOfYear = -1;
  int updateData_day = 0;        // since 1970; 0 in earlier records
  bool isPlayedOverEnd = false;  // the day has ended while a task was played, which still counts
  GF_RECORD(updateData_dayOfYear, updateData_day, isPlayedOverEnd)

  // What has ended since the last one was noted, and notes today. Nothing ends while a task is played or its
  // result is shown.
  Change NoteEnd();

  int SecondsOfDayLeft() const { return SecondsLeft(updateData_day + 1); }
  int SecondsOfWeekLeft() const;

 private:
  static int SecondsLeft(int endDay);
};

}  // namespace Proj_Pvlo
