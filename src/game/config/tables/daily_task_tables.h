/*
 * Holds the settings of the daily tasks, the rewards for a week of them and the targets that
 * levels are measured against. The day's settings are a single record, the other two are tables
 * keyed by id. CheckTasks and CheckLadder test the links to items and levels after reading.
 */
#pragma once

#include <vector>

#include "framework/core/data/base_config.h"
#include "game/config/tables/table.h"

// Rewards written as a list are item id and count.
namespace Proj_Pvlo {

struct StDailyTaskConfig : GameFrame::BaseConfig {
  // taskCount must stay below the number of songs that aren't function music.
  int id = 0, taskCount = 0;
  std::vector<int> dayReward_A, dayReward_B;
  int RefreshTaskCount = 0, RefreshTaskADAdd = 0, dayReward_A_ADRewardMul = 0, dayReward_A_ADReportId = 0,
      dayReward_B_ADRewardMul = 0, dayReward_B_ADReportId = 0;
  GF_RECORD(id, taskCount, dayReward_A, dayReward_B, RefreshTaskCount, RefreshTaskADAdd,
            dayReward_A_ADRewardMul, dayReward_A_ADReportId, dayReward_B_ADRewardMul, dayReward_B_ADReportId)
  int UniqueID() const { return id; }
};

struct DailyTaskWeekRewardConfig : GameFrame::BaseConfig {
  // count is a threshold and must rise from row to row, beginning above 0; itemId must be a known
  // item.
  int id = 0, count = 0, itemId = 0, itemCount = 0, ADRewardMul = 0, ADReportId = 0;
  GF_RECORD(id, count, itemId, itemCount, ADRewardMul, ADReportId)
  int UniqueID() const { return id; }
};

struct DailyTaskSettleConfig : GameFrame::BaseConfig {
  // A row serves levels whose difficultId equals difficultMode and whose difficultLevel is at
  // least the one given here.
  int id = 0, difficultMode = 0, difficultLevel = 0, taskSettleId = 0;
  GF_RECORD(id, difficultMode, difficultLevel, taskSettleId)
  int UniqueID() const { return id; }
};

// The tasks of a day and what a week of them brings.
struct DailyTaskTables {
  static DailyTaskTables& Instance();

  StDailyTaskConfig stDailyTaskConfig;
  Table<DailyTaskWeekRewardConfig> dicDailyTaskWeekReward;
  Table<DailyTaskSettleConfig> dicDailyTaskSettle;
};

}  // namespace Proj_Pvlo
