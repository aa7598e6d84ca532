/*
 * Deals out the tasks of the day, checks the grades of runs against them and pays for single tasks
 * and for the number done in a week. The timer calls UpdateDailyTask, which closes a day or week
 * that has ended and then fills the free places. SettleDailyTask completes a task and raises the
 * weekly count, and the ladders, built from userData at each call, decide what can be taken.
 * Grades are row ids with the best first, so a smaller number is the better grade.
 */
#include "game/progress/tasks/daily_task_manager.h"

#include <algorithm>
#include <iterator>
#include <set>
#include <utility>

#include "game/config/tables/music_tables.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/saved_as_one.h"
#include "game/progress/items/item_const.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/playfun/activity_report.h"
#include "game/progress/tasks/task_draw.h"

namespace Proj_Pvlo {

namespace {

namespace Records = KRMSDK::NewReport::JsonProperties;
constexpr GamePlayFun kActivity = GamePlayFun::DailyTask;

const StDailyTaskConfig& Settings() {
  return DailyTaskTables::Instance().stDailyTaskConfig;
}

}  // namespace

PlayFun_DailyTaskUserData PlayFun_DailyTaskManager::NewRecord() {
  PlayFun_DailyTaskUserData record;
  record.refreshTaskCount = Settings().RefreshTaskCount;
  return record;
}

void PlayFun_DailyTaskManager::Install() {
  // A flag is found at id - 1, so the ids of the table must run from 1 without gaps. Flags added
  // for new rows start as false.
  userData.weeklyRewardGetState.resize(DailyTaskTables::Instance().dicDailyTaskWeekReward.size());
  // A task whose level has no song any more is dropped; UpdateDailyTask draws another for the free
  // place.
  std::erase_if(userData.taskDatas, [](const DailyTaskData& task) { return !SongOfLevel(task.levelId); });
  CountTime([this](int) { UpdateDailyTask(); });
}

void PlayFun_DailyTaskManager::UpdateDailyTask() {
  if (!IsPlayerRecordOpen()) return;
  // Lives to the end of the function, and so spans the rewards taken in EndDay as well as the new
  // tasks.
  const SavedAsOne dayChange;
  const auto ended = userData.NoteEnd();
  if (ended != TaskDays::Change::None) EndDay(ended == TaskDays::Change::Week);
  const int count = Settings().taskCount, kept = static_cast<int>(userData.taskDatas.size());
  if (kept >= count) return;
  // Only the missing places are filled: with 1 task kept of 3, indices 1 and 2 are drawn. If no
  // level can be drawn the list stays short, and the next call tries again.
  for (int i = kept; i < count; ++i) GetNewDailyTask(i);
  SavePlayer();
  Msg::DailyTaskUI_Refresh_Task.Send();
}

void PlayFun_DailyTaskManager::EndDay(bool isWeekOver) {
  // Has to come before the tasks, the count and the flags are reset, since the ladders read them.
  // The exchange clears the mark, so it works for one day's end only.
  if (std::exchange(userData.isPlayedOverEnd, false)) TakeAll(isWeekOver);
  userData.refreshTaskCount = Settings().RefreshTaskCount;
  userData.taskDatas.clear();
  if (!isWeekOver) return;
  userData.getTaskWeeklyCount = 0;
  userData.weeklyRewardGetState.assign(userData.weeklyRewardGetState.size(), false);
  Msg::DailyTaskUI_Refresh_Week.Send();
}

// Who was playing when they ended could not take them.
void PlayFun_DailyTaskManager::TakeAll(bool isWeekOver) {
  // Tries each task without looking at its state, since the ladder refuses what is locked or
  // already taken.
  for (int i = 0; i < std::ssize(userData.taskDatas); ++i) GetDailyTaskReward(i);
  if (!isWeekOver) return;
  for (const auto& [id, row] : DailyTaskTables::Instance().dicDailyTaskWeekReward)
    GetDailyTaskWeeklyReward(id);
}

void PlayFun_DailyTaskManager::GetNewDailyTask(int taskIndex) {
  auto& tasks = userData.taskDatas;
  std::set<int> songs;
  // When a task is being changed it is still in the list, so its own song is among those handed to
  // the draw.
  for (const DailyTaskData& task : tasks) songs.insert(SongOfLevel(task.levelId));
  DailyTaskData task;
  task.levelId = DrawTaskLevel(songs);
  // Level 0 means that nothing was drawn; the list is left untouched.
  if (!task.levelId) return;
  task.taskParam = SetLevelTargetSettle(task.levelId);
  // One behind the last grade: if the last id is 7 this is 8, so that std::min in SettleDailyTask
  // takes any real grade over it.
  task.taskUserParam = std::prev(MusicTables::Instance().dicSettleScore.end())->first + 1;
  task.gameRewardData =
      ItemConst::GetRewardDataByInts(taskIndex == 1 ? Settings().dayReward_B : Settings().dayReward_A);
  if (taskIndex < std::ssize(tasks))
    tasks[taskIndex] = task;
  else
    tasks.push_back(task);
}

// The player's own best, or for a level never finished what its difficulty allows.
int PlayFun_DailyTaskManager::SetLevelTargetSettle(int levelId) {
  const auto* const best = Data<Player::PlayerManager>().playerLevelDatas.Find(levelId);
  if (best && MusicTables::Instance().dicSettleScore.ContainsKey(best->SettleScoreId))
    return best->SettleScoreId;
  const LevelConfig& level = MusicTables::Instance().dicLevel.At(levelId);
  int target = 0;
  // There is no break, so the last row that fits wins. With rows for levels 1, 3 and 5 in that
  // order, a level of 4 gets the grade of row 3. If none fits the result is 0.
  for (const auto& [id, row] : DailyTaskTables::Instance().dicDailyTaskSettle)
    if (row.difficultMode == level.difficultId && row.difficultLevel <= level.difficultLevel)
      target = row.taskSettleId;
  return target;
}

void PlayFun_DailyTaskManager::ChangeTask(int taskIndex) {
  // A completed task cannot be changed, as its reward may still be waiting. An index outside the
  // list makes at() throw.
  if (userData.refreshTaskCount < 1 || userData.taskDatas.at(taskIndex).isTaskOver) return;
  GetNewDailyTask(taskIndex);
  --userData.refreshTaskCount;
  SavePlayer();
  ReportActivity<Records::activity_reset>(Challenge(kActivity, userData.taskDatas[taskIndex].levelId), 0);
  Msg::DailyTaskUI_Refresh_Task.Send();
}

void PlayFun_DailyTaskManager::AddChanges() {
  userData.refreshTaskCount += Settings().RefreshTaskADAdd;
  SavePlayer();
  Msg::DailyTaskUI_Refresh_Task.Send();
}

void PlayFun_DailyTaskManager::SettleDailyTask(int taskIndex, int grade) {
  DailyTaskData& task = userData.taskDatas.at(taskIndex);
  const Player::Reason level = Challenge(kActivity, task.levelId);
  // A run begun in another mode can complete the task as well, but only one played as a daily task
  // is reported.
  const bool isReported = GameDefine::PlayFun == kActivity;
  // A greater id is a worse grade: for a target of 3, grade 2 completes the task and 4 does not. A
  // task already completed is not counted again.
  if (task.isTaskOver || grade > task.taskParam) {
    if (isReported) ReportActivity<Records::activity_fail>(level, task.isTaskOver);
    return;
  }
  task.taskUserParam = std::min(task.taskUserParam, grade);
  task.isTaskOver = true;
  const int done = ++userData.getTaskWeeklyCount;
  Msg::DailyTaskUI_Refresh_Week.Send();
  Msg::DailyTaskUI_Refresh_Task.Send();
  if (!isReported) return;
  ReportActivity<Records::activity_success>(level, 0, 1);
  // Weekly progress is reported only up to the count of the last gift: if that is 15, the step
  // from 14 to 15 is told and the sixteenth task is not.
  if (done <= std::prev(DailyTaskTables::Instance().dicDailyTaskWeekReward.end())->second.count)
    ReportActivity<Records::activity_success>(Progress(kActivity), done - 1, done);
}

bool PlayFun_DailyTaskManager::CanGetReward() {
  for (int i = 0; i < std::ssize(userData.taskDatas); ++i)
    if (TaskLadder(i).CanGetReward()) return true;
  return WeekLadder().CanGetReward();
}

Rung PlayFun_DailyTaskManager::RungOf(int taskIndex) const {
  const StDailyTaskConfig& row = Settings();
  const ActivityRewardReport video =
      taskIndex == 1 ? ActivityRewardReport{row.dayReward_B_ADRewardMul, row.dayReward_B_ADReportId}
                     : ActivityRewardReport{row.dayReward_A_ADRewardMul, row.dayReward_A_ADReportId};
  // Id 1 is the one that GetDailyTaskReward takes. The threshold of 1 is met when TaskLadder
  // passes 1 for a completed task, and not by the 0 of an open one.
  return {1, 1, userData.taskDatas[taskIndex].gameRewardData, video};
}

void PlayFun_DailyTaskManager::GetDailyTaskReward(int taskIndex) {
  if (taskIndex >= std::ssize(userData.taskDatas)) return;
  if (TaskLadder(taskIndex).Take(1, Challenge(kActivity, userData.taskDatas[taskIndex].levelId)))
    Msg::DailyTaskUI_Refresh_Task.Send();
}

void PlayFun_DailyTaskManager::GetDailyTaskWeeklyReward(int weekRewardConfigId) {
  WeekLadder().Take(weekRewardConfigId, Progress(kActivity));
}

}  // namespace Proj_Pvlo
