#pragma once

#include <string>

#include "game/config/tables/activity_tables.h"
#include "game/config/tables/game_define.h"
#include "game/progress/player/player_control.h"
#include "sdk/report/report_manager.h"

namespace Proj_Pvlo {

// How reports call the activity.
inline std::string ReportName(GamePlayFun activity) {
  const GameFunConfig* const row = ActivityTables::Instance().dicGameFun.Find(static_cast<int>(activity));
  return row ? row->funReport : "";
}

// One of the activity's levels, and the way that all of them are.
inline Player::Reason Challenge(GamePlayFun activity, int levelId) {
  return {ReportName(activity), "challenge", std::to_string(levelId)};
}
inline Player::Reason Progress(GamePlayFun activity) {
  return {ReportName(activity), "progress"};
}

// Tells how the player fares in an activity, with one of the records activity_…: which part of it, how far
// the player was, and for successes how far now.
template <class Record>
void ReportActivity(const Player::Reason& part, int step, int newStep = 0) {
  auto& reports = KRMSDK::ReportManager::Instance();
  auto report = reports.GetNewReportJsonData<Record>();
  report->activity_name = part.activity;
  report->activity_mode = part.mode;
  report->activity_param = part.param;
  report->activity_step_old = step;
  if constexpr (requires { report->activity_step_new; }) report->activity_step_new = newStep;
  reports.NewReport(report);
}

}  // namespace Proj_Pvlo
