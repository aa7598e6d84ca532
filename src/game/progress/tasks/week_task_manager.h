#pragma once

#include <vector>

#include "game/config/shared/level_const.h"
#include "game/config/tables/week_task_tables.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/playfun/reward_ladder.h"
#include "game/progress/tasks/task_days.h"

namespace Proj_Pvlo {

// A level to be played as well as possible: S, SS and SSS are a star each, and a reward.
struct WeekSTaskData {
  int levelId = 0;
  int taskBestSettleId = 0;           // a row of SettleScoreConfig; behind the last while there is none
  std::vector<bool> sRewardGetState;  // of S, SS and SSS
  GF_RECORD(levelId, taskBestSettleId, sRewardGetState)
  int Stars() const { return Level::LevelConst::GetSettleSCount(taskBestSettleId); }
};

struct PlayFun_WeekSTaskUserData : TaskDays {
  std::vector<WeekSTaskData> taskDatas;  // by id - 1 of WeekSTaskConfig
  int weekGetSCount = 0;                 // stars of all
  std::vector<bool> weekSCountRewardGetState;
  GF_RECORD_OF(TaskDays, taskDatas, weekGetSCount, weekSCountRewardGetState)
};

// The tasks of the week and the gifts for their stars. What is not taken by Sunday goes.
class PlayFun_WeekSTaskManager : public RecordManager<PlayFun_WeekSTaskUserData> {
 public:
  static constexpr const char* ClassName = "PlayFun_WeekSTaskManager";
  static constexpr int kSteps = 3;

  void SettleWeekSTask(int taskIndex, int grade);

  bool CanGetReward();
  // Of the steps 1 to 3: S, SS and SSS.
  auto TaskLadder(int taskIndex) {
    WeekSTaskData& task = userData.taskDatas.at(taskIndex);
    return RewardLadder(StepsOf(taskIndex), task.Stars(),
                        [&task](int step) { return task.sRewardGetState[step - 1]; });
  }
  auto WeekLadder() {
    return RewardLadder(RungsOf(WeekTaskTables::Instance().dicWeekSReward), userData.weekGetSCount,
                        [this](int id) { return userData.weekSCountRewardGetState[id - 1]; });
  }
  void GetWeekSTaskReward(int taskIndex, int step);
  void GetWeekSCountReward(int weekSCountRewardConfigId);
  static std::vector<Rung> StepsOf(int taskIndex);

 protected:
  void Install() override;

 private:
  void UpdateWeekSTask();
  void TakeAll();
  void GetNewWeekSTasks();
};

}  // namespace Proj_Pvlo
