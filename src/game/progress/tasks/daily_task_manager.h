#pragma once

#include <vector>

#include "game/config/tables/daily_task_tables.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/reward_data.h"
#include "game/progress/playfun/reward_ladder.h"
#include "game/progress/tasks/task_days.h"

namespace Proj_Pvlo {

// A level to be finished with a grade or a better one. Grades are rows of SettleScoreConfig, the best first.
struct DailyTaskData {
  int levelId = 0;
  int taskParam = 0;      // the grade that it takes
  int taskUserParam = 0;  // the best one reached; behind the last while there is none
  GameRewardData gameRewardData;
  bool isTaskOver = false;
  bool isRewardGet = false;
  GF_RECORD(levelId, taskParam, taskUserParam, gameRewardData, isTaskOver, isRewardGet)
};

struct PlayFun_DailyTaskUserData : TaskDays {
  int refreshTaskCount = 0;  // how many tasks the player may still change today
  std::vector<DailyTaskData> taskDatas;
  int getTaskWeeklyCount = 0;              // completed this week
  std::vector<bool> weeklyRewardGetState;  // by id - 1
  GF_RECORD_OF(TaskDays, refreshTaskCount, taskDatas, getTaskWeeklyCount, weeklyRewardGetState)
};

// The tasks of the day, and the gifts for completing many of them in a week. What is not taken goes with its
// day or week.
class PlayFun_DailyTaskManager : public RecordManager<PlayFun_DailyTaskUserData> {
 public:
  static constexpr const char* ClassName = "PlayFun_DailyTaskManager";

  // Another task in its place. The player may do so while changes are left; a video gives more of them.
  void ChangeTask(int taskIndex);
  void AddChanges();
  // The run's grade may complete the task.
  void SettleDailyTask(int taskIndex, int grade);

  bool CanGetReward();
  // Its one reward is rung 1.
  auto TaskLadder(int taskIndex) {
    DailyTaskData& task = userData.taskDatas.at(taskIndex);
    return RewardLadder({RungOf(taskIndex)}, task.isTaskOver ? 1 : 0,
                        [&task](int) -> bool& { return task.isRewardGet; });
  }
  void GetDailyTaskReward(int taskIndex);
  void GetDailyTaskWeeklyReward(int weekRewardConfigId);
  auto WeekLadder() {
    return RewardLadder(RungsOf(DailyTaskTables::Instance().dicDailyTaskWeekReward),
                        userData.getTaskWeeklyCount,
                        [this](int id) { return userData.weeklyRewardGetState[id - 1]; });
  }

 protected:
  PlayFun_DailyTaskUserData NewRecord() override;
  void Install() override;

 private:
  Rung RungOf(int taskIndex) const;
  void UpdateDailyTask();
  void EndDay(bool isWeekOver);
  void TakeAll(bool isWeekOver);
  void GetNewDailyTask(int taskIndex);
  static int SetLevelTargetSettle(int levelId);
};

}  // namespace Proj_Pvlo
