/*
 * Holds three tables of rewards, in which each row ties a step, such as a count or a day, to an
 * item id and how many of it are given.
 */
#pragma once

#include "framework/core/data/base_config.h"
#include "game/config/tables/table.h"

namespace Proj_Pvlo {

struct DebutRoadConfig : GameFrame::BaseConfig {
  // These names are also the names of the columns, so renaming a field changes what the file must
  // contain.
  int id = 0, levelCount = 0, rewardItemId = 0, rewardItemCount = 0, ADRewardMul = 0, ADReportId = 0;
  GF_RECORD(id, levelCount, rewardItemId, rewardItemCount, ADRewardMul, ADReportId)
  int UniqueID() const { return id; }
};

struct LimitPalaceConfig : GameFrame::BaseConfig {
  // A new field belongs in GF_RECORD as well, or TableReader would note no column for it.
  int id = 0, SCount = 0, rewardItemId = 0, rewardItemCount = 0, ADRewardMul = 0, ADReportId = 0;
  GF_RECORD(id, SCount, rewardItemId, rewardItemCount, ADRewardMul, ADReportId)
  int UniqueID() const { return id; }
};

struct WeeksSigninConfig : GameFrame::BaseConfig {
  int id = 0, weekIndex = 0, itemId = 0, itemCount = 0, ADRewardMul = 0, ADReportId = 0;
  GF_RECORD(id, weekIndex, itemId, itemCount, ADRewardMul, ADReportId)
  int UniqueID() const { return id; }
};

// Rewards for levels passed, for stars and for every day.
struct RewardTables {
  static RewardTables& Instance();

  Table<DebutRoadConfig> dicDebutRoad;
  Table<LimitPalaceConfig> dicLimitPalace;
  Table<WeeksSigninConfig> dicWeeksSignin;
};

}  // namespace Proj_Pvlo
