#include "game/config/tables/config_mgr.h"
#include "game/config/tables/read_table.h"

namespace Proj_Pvlo {

void LoadActivityTables(ConfigMgr& tables) {
  Read("GameFunConfig", tables.dicGameFun);
  Read("WorldTourConfig", tables.dicWorldTour);
  ReadOne("StDailyTaskConfig", tables.stDailyTaskConfig);
  Read("DailyTaskWeekRewardConfig", tables.dicDailyTaskWeekReward);
  Read("DailyTaskSettleConfig", tables.dicDailyTaskSettle);
  Read("WeekSTaskConfig", tables.dicWeekSTask);
  Read("WeekSRewardConfig", tables.dicWeekSReward);
  Read("BreakLevelConfig", tables.dicBreakLevel);
  Read("BreakLevelRewardConfig", tables.dicBreakLevelReward);
  Read("BreakLevelConditionConfig", tables.dicBreakLevelCondition);
  Read("DebutRoadConfig", tables.dicDebutRoad);
  Read("LimitPalaceConfig", tables.dicLimitPalace);
  Read("WeeksSigninConfig", tables.dicWeeksSignin);
  Read("OfflineConfig", tables.dicOffline);
  Read("AchieveConfig", tables.dicAchieve);
}

}  // namespace Proj_Pvlo
