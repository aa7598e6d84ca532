/*
 * Tests the rows behind the activities against each other and against the songs, levels and items
 * they name. CheckActivities runs one group of tests after another, and they put what they find
 * into one shared list through Row::Need. Need records a harmful fault and returns whether the
 * rule held, but doesn't stop, so the lines after it must cope with rows already found wrong. A
 * rule about a whole table is filed under one chosen row id, and that choice matters: a release
 * build leaves out the row that a fault names and reads again.
 */
#include <algorithm>

#include "game/config/tables/config_mgr.h"
#include "game/config/tables/game_define.h"
#include "game/config/tables/table_rules.h"

namespace Proj_Pvlo::TableRules {

namespace {

void NeedItem(const ConfigMgr& tables, const Row& row, const char* column, int itemId) {
  row.Need(tables.dicGameItem.ContainsKey(itemId), column, "there is no item " + std::to_string(itemId));
}
// Written as item, count.
void NeedReward(const ConfigMgr& tables, const Row& row, const char* column, const std::vector<int>& reward) {
  // The size test guards reward[0]: a list of one or three numbers is reported for its shape, and
  // its item isn't looked up. The value of the count isn't tested here.
  if (row.Need(reward.size() == 2, column, "a reward is an item and a count"))
    NeedItem(tables, row, column, reward[0]);
}

// Rungs follow each other by id, and their thresholds rise.
template <class T>
void CheckLadder(const ConfigMgr& tables, Faults& faults, const char* name, const Table<T>& table,
                 int T::*threshold, const char* thresholdColumn, int T::*itemId, const char* itemColumn) {
  NeedConsecutive(faults, name, table);
  // Starting from 0 makes the first threshold at least 1. The value moves on even after a fault,
  // so 10, 5, 7 reports the second row (5 is not above 10) but not the third (7 is above 5).
  int last = 0;
  for (const auto& [id, rung] : table) {
    const Row row{faults, name, id};
    row.Need(rung.*threshold > last, thresholdColumn, "it must rise from row to row");
    last = rung.*threshold;
    NeedItem(tables, row, itemColumn, rung.*itemId);
  }
}

void CheckTour(const ConfigMgr& tables, Faults& faults) {
  NeedConsecutive(faults, "WorldTourConfig", tables.dicWorldTour);
  const auto& [firstId, opening] = *tables.dicWorldTour.begin();
  for (const auto& [id, stage] : tables.dicWorldTour) {
    const Row row{faults, "WorldTourConfig", id};
    // The opening stage is compared with itself too, so it can fail just by being empty. If it has
    // 3 songs, a stage with 4 is reported.
    row.Need(!stage.musicId.empty() && stage.musicId.size() == opening.musicId.size(), "musicId",
             "all stages need the same number of songs");
    for (const int song : stage.musicId)
      row.Need(tables.dicMusic.ContainsKey(song), "musicId", "there is no song " + std::to_string(song));
  }
  // An opening stage without songs gives null here, as does an unknown id, and both end in the
  // fault below. A song counts as free when its lockParams hold fewer than two values.
  const MusicConfig* const song =
      opening.musicId.empty() ? nullptr : tables.dicMusic.Find(opening.musicId[0]);
  Row{faults, "WorldTourConfig", firstId}.Need(song && song->lockParams.size() < 2, "musicId",
                                               "the tour must begin with a free song");
}

void CheckBreakLevels(const ConfigMgr& tables, Faults& faults) {
  NeedConsecutive(faults, "BreakLevelConfig", tables.dicBreakLevel);
  NeedConsecutive(faults, "BreakLevelConditionConfig", tables.dicBreakLevelCondition);
  // The fault goes under id 11 whether or not that row exists. With ten rows, leaving out row 11
  // changes nothing, so the same fault returns and ConfigMgr::Load throws it.
  Row{faults, "BreakLevelConditionConfig", 11}.Need(tables.dicBreakLevelCondition.size() == 11, "conditionId",
                                                    "there must be eleven conditions");
  for (const auto& [id, step] : tables.dicBreakLevel) {
    const Row row{faults, "BreakLevelConfig", id};
    row.Need(tables.dicLevel.ContainsKey(step.levelId), "levelId", "there is no such level");
    row.Need(tables.dicBreakLevelCondition.ContainsKey(step.conditionId), "conditionId",
             "it must be 1 to 11");
  }
  NeedConsecutive(faults, "BreakLevelRewardConfig", tables.dicBreakLevelReward);
  for (const auto& [id, reward] : tables.dicBreakLevelReward) {
    const Row row{faults, "BreakLevelRewardConfig", id};
    row.Need(tables.dicBreakLevel.ContainsKey(reward.breakLevelId), "breakLevelId", "there is no such step");
    NeedReward(tables, row, "freeReward", reward.freeReward);
    NeedReward(tables, row, "extraReward", reward.extraReward);
  }
}

// Each task is another song.
void CheckTaskCounts(const ConfigMgr& tables, Faults& faults) {
  // Function music can't be a task and isn't counted. Both comparisons are strict: 3 tasks a day
  // need at least 4 songs.
  const auto songs = std::count_if(tables.dicMusic.begin(), tables.dicMusic.end(), [](const auto& entry) {
    return !GameDefine::IsFunctionMusic(entry.second);
  });
  const StDailyTaskConfig& daily = tables.stDailyTaskConfig;
  Row{faults, "StDailyTaskConfig", daily.id}.Need(songs > daily.taskCount, "taskCount",
                                                  "there are too few songs");
  Row{faults, "WeekSTaskConfig", tables.dicWeekSTask.begin()->first}.Need(
      songs > static_cast<int>(tables.dicWeekSTask.size()), "id", "there are too few songs for so many rows");
}

void CheckTasks(const ConfigMgr& tables, Faults& faults) {
  const Row daily{faults, "StDailyTaskConfig", tables.stDailyTaskConfig.id};
  NeedReward(tables, daily, "dayReward_A", tables.stDailyTaskConfig.dayReward_A);
  NeedReward(tables, daily, "dayReward_B", tables.stDailyTaskConfig.dayReward_B);
  NeedConsecutive(faults, "WeekSTaskConfig", tables.dicWeekSTask);
  for (const auto& [id, task] : tables.dicWeekSTask) {
    const Row row{faults, "WeekSTaskConfig", id};
    NeedReward(tables, row, "sReward", task.sReward);
    NeedReward(tables, row, "ssReward", task.ssReward);
    NeedReward(tables, row, "sssReward", task.sssReward);
  }
  const auto& targets = tables.dicDailyTaskSettle;
  for (const auto& [id, level] : tables.dicLevel) {
    if (GameDefine::IsFunctionLevel(level)) continue;
    // A target fits when it has the level's mode and its difficultLevel is not above the level's.
    // A level of 5 passes with targets at 3 and 7 because of the 3; with 7 alone it is reported.
    Row{faults, "LevelConfig", id}.Need(
        std::any_of(targets.begin(), targets.end(),
                    [&level = level](const auto& entry) {
                      return entry.second.difficultMode == level.difficultId &&
                             entry.second.difficultLevel <= level.difficultLevel;
                    }),
        "difficultLevel", "DailyTaskSettleConfig has no target for it");
  }
}

}  // namespace

void CheckActivities(const ConfigMgr& tables, Faults& faults) {
  CheckTour(tables, faults);
  CheckBreakLevels(tables, faults);
  CheckTaskCounts(tables, faults);
  CheckTasks(tables, faults);
  CheckLadder(tables, faults, "DailyTaskWeekRewardConfig", tables.dicDailyTaskWeekReward,
              &DailyTaskWeekRewardConfig::count, "count", &DailyTaskWeekRewardConfig::itemId, "itemId");
  CheckLadder(tables, faults, "WeekSRewardConfig", tables.dicWeekSReward, &WeekSRewardConfig::sCount,
              "sCount", &WeekSRewardConfig::itemId, "itemId");
  CheckLadder(tables, faults, "DebutRoadConfig", tables.dicDebutRoad, &DebutRoadConfig::levelCount,
              "levelCount", &DebutRoadConfig::rewardItemId, "rewardItemId");
  CheckLadder(tables, faults, "LimitPalaceConfig", tables.dicLimitPalace, &LimitPalaceConfig::SCount,
              "SCount", &LimitPalaceConfig::rewardItemId, "rewardItemId");

  NeedConsecutive(faults, "WeeksSigninConfig", tables.dicWeeksSignin);
  const int days = static_cast<int>(tables.dicWeeksSignin.size());
  // Where ids run from 1, this names the last day, so a release build trims the broken week: of 16
  // days it leaves out 16, then 15, and the remaining 14 pass.
  Row{faults, "WeeksSigninConfig", days}.Need(days % 7 == 0, "id", "whole weeks are needed");
  for (const auto& [id, day] : tables.dicWeeksSignin)
    NeedItem(tables, {faults, "WeeksSigninConfig", id}, "itemId", day.itemId);

  int offlineSongs = 0;
  for (const auto& [id, offline] : tables.dicOffline) {
    const MusicConfig* const song = tables.dicMusic.Find(offline.musicId);
    Row{faults, "OfflineConfig", id}.Need(song && !song->BGMName.empty(), "musicId",
                                          "the song needs a recording");
    ++offlineSongs;
  }
  Row{faults, "OfflineConfig", tables.dicOffline.begin()->first}.Need(offlineSongs > 1, "id",
                                                                      "two songs are needed");
  // A fault may name a row that doesn't exist. Leaving that row out can't cure it, so a release
  // build stops at it as well.
  for (int id = 1; id <= 3; ++id)
    Row{faults, "AchieveConfig", id}.Need(tables.dicAchieve.ContainsKey(id), "id", "the settlement needs it");
  for (int id = 2; id <= 9; ++id) {
    // The ids are the numbers of GamePlayFun from BraekLevel to LimitPalace. Find gives null for a
    // missing row, so page is tested before its template.
    const GameFunConfig* const page = tables.dicGameFun.Find(id);
    Row{faults, "GameFunConfig", id}.Need(page && !page->UIName.empty(), "UIName",
                                          "the page has no template");
  }
}

}  // namespace Proj_Pvlo::TableRules
