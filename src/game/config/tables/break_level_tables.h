/*
 * Describes a ladder of levels in three tables: a step names its level and its condition, and a
 * reward names the step it belongs to. These links are plain ids, which CheckBreakLevels follows
 * after reading.
 */
#pragma once

#include <string>
#include <vector>

#include "framework/core/data/base_config.h"
#include "game/config/tables/table.h"

// Rewards written as a list are item id and count.
namespace Proj_Pvlo {

struct BreakLevelConfig : GameFrame::BaseConfig {
  // levelId must be found in dicLevel and conditionId in dicBreakLevelCondition, which has to hold
  // exactly eleven rows.
  int breakLevelId = 0, levelId = 0, conditionId = 0, paramInt = 0;
  GF_RECORD(breakLevelId, levelId, conditionId, paramInt)
  int UniqueID() const { return breakLevelId; }
};

struct BreakLevelRewardConfig : GameFrame::BaseConfig {
  int id = 0, breakLevelId = 0;
  std::vector<int> freeReward, extraReward;
  bool isBigReward = false;
  // An ADReportId of 0 is left as it is; another one without a row in dicVideoBtn is replaced by
  // the general video button.
  int ADRewardMul = 0, ADReportId = 0;
  GF_RECORD(id, breakLevelId, freeReward, extraReward, isBigReward, ADRewardMul, ADReportId)
  int UniqueID() const { return id; }
};

struct BreakLevelConditionConfig : GameFrame::BaseConfig {
  int conditionId = 0;
  std::string des, className;
  GF_RECORD(conditionId, des, className)
  static constexpr Refers kRefers[] = {{"des", Text}};
  int UniqueID() const { return conditionId; }
};

// The steps of the ladder of levels, their conditions and rewards.
struct BreakLevelTables {
  static BreakLevelTables& Instance();

  Table<BreakLevelConfig> dicBreakLevel;
  Table<BreakLevelRewardConfig> dicBreakLevelReward;
  Table<BreakLevelConditionConfig> dicBreakLevelCondition;
};

}  // namespace Proj_Pvlo
