#pragma once

#include <vector>

#include "framework/core/data/base_config.h"
#include "game/config/tables/table.h"

// Rewards written as a list are item id and count.
namespace Proj_Pvlo {

struct WeekSTaskConfig : GameFrame::BaseConfig {
  int id = 0, difficultMode = 0;
  std::vector<int> sReward, ssReward, sssReward;
  int sADRewardMul = 0, sADReportId = 0, ssADRewardMul = 0, ssADReportId = 0, sssADRewardMul = 0,
      sssADReportId = 0;
  GF_RECORD(id, difficultMode, sReward, ssReward, sssReward, sADRewardMul, sADReportId, ssADRewardMul,
            ssADReportId, sssADRewardMul, sssADReportId)
  int UniqueID() const { return id; }
};

struct WeekSRewardConfig : GameFrame::BaseConfig {
  int id = 0, sCount = 0, itemId = 0, itemCount = 0, ADRewardMul = 0, ADReportId = 0;
  GF_RECORD(id, sCount, itemId, itemCount, ADRewardMul, ADReportId)
  int UniqueID() const { return id; }
};

// The tasks of a week and what their stars bring.
struct WeekTaskTables {
  static WeekTaskTables& Instance();

  Table<WeekSTaskConfig> dicWeekSTask;
  Table<WeekSRewardConfig> dicWeekSReward;
};

}  // namespace Proj_Pvlo
