#pragma once

#include <string>
#include <vector>

#include "framework/core/data/config_read.h"

// Activities and their rewards. Rewards written as a list are item id and count.
namespace Proj_Pvlo {

struct GameFunConfig : GameFrame::BaseConfig {
  int id = 0;
  std::string funReport;
  bool isActivity = false, isReward = false;
  int UIIndex = 0;
  std::string UIName, funName, funIcon;
  int userLevel = 0;
  bool isEnter = false;
  int enterUIIndex = 0, enterEffectId = 0;
  GF_RECORD(id, funReport, isActivity, isReward, UIIndex, UIName, funName, funIcon, userLevel, isEnter,
            enterUIIndex, enterEffectId)
  int UniqueID() const { return id; }
};

struct WorldTourConfig : GameFrame::BaseConfig {
  int id = 0;
  std::vector<int> musicId;
  GF_RECORD(id, musicId)
  int UniqueID() const { return id; }
};

struct StDailyTaskConfig : GameFrame::BaseConfig {
  int id = 0, taskCount = 0;
  std::vector<int> dayReward_A, dayReward_B;
  int RefreshTaskCount = 0, RefreshTaskADAdd = 0, dayReward_A_ADRewardMul = 0, dayReward_A_ADReportId = 0,
      dayReward_B_ADRewardMul = 0, dayReward_B_ADReportId = 0;
  GF_RECORD(id, taskCount, dayReward_A, dayReward_B, RefreshTaskCount, RefreshTaskADAdd,
            dayReward_A_ADRewardMul, dayReward_A_ADReportId, dayReward_B_ADRewardMul, dayReward_B_ADReportId)
  int UniqueID() const { return id; }
};

struct DailyTaskWeekRewardConfig : GameFrame::BaseConfig {
  int id = 0, count = 0, itemId = 0, itemCount = 0, ADRewardMul = 0, ADReportId = 0;
  GF_RECORD(id, count, itemId, itemCount, ADRewardMul, ADReportId)
  int UniqueID() const { return id; }
};

struct DailyTaskSettleConfig : GameFrame::BaseConfig {
  int id = 0, difficultMode = 0, difficultLevel = 0, taskSettleId = 0;
  GF_RECORD(id, difficultMode, difficultLevel, taskSettleId)
  int UniqueID() const { return id; }
};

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

struct BreakLevelConfig : GameFrame::BaseConfig {
  int breakLevelId = 0, levelId = 0, conditionId = 0, paramInt = 0;
  GF_RECORD(breakLevelId, levelId, conditionId, paramInt)
  int UniqueID() const { return breakLevelId; }
};

struct BreakLevelRewardConfig : GameFrame::BaseConfig {
  int id = 0, breakLevelId = 0;
  std::vector<int> freeReward, extraReward;
  bool isBigReward = false;
  int ADRewardMul = 0, ADReportId = 0;
  GF_RECORD(id, breakLevelId, freeReward, extraReward, isBigReward, ADRewardMul, ADReportId)
  int UniqueID() const { return id; }
};

struct BreakLevelConditionConfig : GameFrame::BaseConfig {
  int conditionId = 0;
  std::string des, className;
  GF_RECORD(conditionId, des, className)
  int UniqueID() const { return conditionId; }
};

struct DebutRoadConfig : GameFrame::BaseConfig {
  int id = 0, levelCount = 0, rewardItemId = 0, rewardItemCount = 0, ADRewardMul = 0, ADReportId = 0;
  GF_RECORD(id, levelCount, rewardItemId, rewardItemCount, ADRewardMul, ADReportId)
  int UniqueID() const { return id; }
};

struct LimitPalaceConfig : GameFrame::BaseConfig {
  int id = 0, SCount = 0, rewardItemId = 0, rewardItemCount = 0, ADRewardMul = 0, ADReportId = 0;
  GF_RECORD(id, SCount, rewardItemId, rewardItemCount, ADRewardMul, ADReportId)
  int UniqueID() const { return id; }
};

struct WeeksSigninConfig : GameFrame::BaseConfig {
  int id = 0, weekIndex = 0, itemId = 0, itemCount = 0, ADRewardMul = 0, ADReportId = 0;
  GF_RECORD(id, weekIndex, itemId, itemCount, ADRewardMul, ADReportId)
  int UniqueID() const { return id; }
};

struct OfflineConfig : GameFrame::BaseConfig {
  int id = 0, musicId = 0;
  GF_RECORD(id, musicId)
  int UniqueID() const { return id; }
};

struct AchieveConfig : GameFrame::BaseConfig {
  int id = 0;
  std::string detail;
  int isRepeat = 0, systemId = 0, reachType = 0, paramInt = 0;
  std::string paramString;
  std::vector<int> rewardIds;
  GF_RECORD(id, detail, isRepeat, systemId, reachType, paramInt, paramString, rewardIds)
  int UniqueID() const { return id; }
};

}  // namespace Proj_Pvlo
