/*
 * Fills the activity tables of ConfigMgr by handing the reader one table name and its destination
 * at a time. The string selects the data and the member receives it, so a new table needs a line
 * here as well as a member. No call uses what an earlier one has read.
 */
#include "game/config/tables/config_mgr.h"
#include "game/config/tables/read_table.h"

namespace Proj_Pvlo {

void ReadActivityTables(ConfigMgr& tables, const TableReader& read) {
  read("GameFunConfig", tables.dicGameFun);
  read("WorldTourConfig", tables.dicWorldTour);
  read("StDailyTaskConfig", tables.stDailyTaskConfig);
  read("DailyTaskWeekRewardConfig", tables.dicDailyTaskWeekReward);
  read("DailyTaskSettleConfig", tables.dicDailyTaskSettle);
  read("WeekSTaskConfig", tables.dicWeekSTask);
  read("WeekSRewardConfig", tables.dicWeekSReward);
  read("BreakLevelConfig", tables.dicBreakLevel);
  read("BreakLevelRewardConfig", tables.dicBreakLevelReward);
  read("BreakLevelConditionConfig", tables.dicBreakLevelCondition);
  read("DebutRoadConfig", tables.dicDebutRoad);
  read("LimitPalaceConfig", tables.dicLimitPalace);
  read("WeeksSigninConfig", tables.dicWeeksSignin);
  read("OfflineConfig", tables.dicOffline);
  read("AchieveConfig", tables.dicAchieve);
}

}  // namespace Proj_Pvlo
