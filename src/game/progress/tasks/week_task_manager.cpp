/*
 * Keeps the level tasks of a week, their stars and the rewards for them. A timer calls
 * UpdateWeekSTask, which draws new tasks when the week has ended or the list is empty.
 * SettleWeekSTask turns the grade of a run into a better best grade and more stars, and the
 * ladders read those stars and the flags of taken rewards to decide what can be taken. Whatever
 * clears stars or flags must therefore come after the last rewards were taken.
 */
#include "game/progress/tasks/week_task_manager.h"

#include <algorithm>
#include <iterator>
#include <set>
#include <utility>

#include "game/config/tables/music_tables.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/saved_as_one.h"
#include "game/progress/items/item_const.h"
#include "game/progress/playfun/activity_report.h"
#include "game/progress/tasks/task_draw.h"

namespace Proj_Pvlo {

namespace {

namespace Records = KRMSDK::NewReport::JsonProperties;
constexpr GamePlayFun kActivity = GamePlayFun::WeekSTask;

}  // namespace

void PlayFun_WeekSTaskManager::Install() {
  const auto& tables = WeekTaskTables::Instance();
  userData.weekSCountRewardGetState.resize(tables.dicWeekSReward.size());
  auto& tasks = userData.taskDatas;
  // TaskLadder reads the flag at step - 1, so a task needs all kSteps flags even if its record
  // held fewer.
  for (WeekSTaskData& task : tasks) task.sRewardGetState.resize(kSteps);
  // Levels or rows may have gone with an update of the game.
  if (tasks.size() != tables.dicWeekSTask.size() ||
      !std::all_of(tasks.begin(), tasks.end(), [](const auto& task) { return SongOfLevel(task.levelId); }))
    tasks.clear();
  // A list emptied above makes UpdateWeekSTask draw new tasks in the middle of a week; the week's
  // star count and its taken gifts stay as they were.
  CountTime([this](int) { UpdateWeekSTask(); });
}

void PlayFun_WeekSTaskManager::UpdateWeekSTask() {
  if (!IsPlayerRecordOpen()) return;
  const SavedAsOne weekChange;
  const auto ended = userData.NoteEnd();
  const bool isWeekOver = ended == TaskDays::Change::Week;
  // The flag is set by a call of NoteEnd that returns None, so it has to be kept until a later
  // call tells the change. Only then is it read and cleared.
  const bool isPlayedOverEnd =
      ended != TaskDays::Change::None && std::exchange(userData.isPlayedOverEnd, false);
  if (!isWeekOver && !userData.taskDatas.empty()) return;
  if (isWeekOver) {
    // Has to come before the count and the flags are reset and the tasks replaced, as both ladders
    // read them.
    if (isPlayedOverEnd) TakeAll();
    userData.weekGetSCount = 0;
    userData.weekSCountRewardGetState.assign(userData.weekSCountRewardGetState.size(), false);
  }
  GetNewWeekSTasks();
  SavePlayer();
  Msg::WeekSTaskUI_Refresh.Send();
}

// Who was playing when the week ended could not take them.
void PlayFun_WeekSTaskManager::TakeAll() {
  for (int i = 0; i < std::ssize(userData.taskDatas); ++i)
    for (int step = 1; step <= kSteps; ++step) GetWeekSTaskReward(i, step);
  for (const auto& [id, row] : WeekTaskTables::Instance().dicWeekSReward) GetWeekSCountReward(id);
}

void PlayFun_WeekSTaskManager::GetNewWeekSTasks() {
  std::set<int> songs;
  userData.taskDatas.clear();
  for (const auto& [id, row] : WeekTaskTables::Instance().dicWeekSTask) {
    const int level = DrawTaskLevel(songs, row.difficultMode);
    // A smaller id is a better grade. If the last row is 7, a new task starts at 8, so a first
    // result of 7 already improves on it.
    const int noGrade = std::prev(MusicTables::Instance().dicSettleScore.end())->first + 1;
    userData.taskDatas.push_back({level, noGrade, std::vector<bool>(kSteps)});
    // Keeps the rows that follow from drawing the same song again.
    songs.insert(SongOfLevel(level));
  }
}

void PlayFun_WeekSTaskManager::SettleWeekSTask(int taskIndex, int grade) {
  WeekSTaskData& task = userData.taskDatas.at(taskIndex);
  const Player::Reason level = Challenge(kActivity, task.levelId);
  const bool isReported = GameDefine::PlayFun == kActivity;
  // Stars() is worked out from the best grade, so the old number has to be read before that grade
  // is overwritten.
  const int before = task.Stars(), allBefore = userData.weekGetSCount;
  if (grade >= task.taskBestSettleId) {
    if (isReported) ReportActivity<Records::activity_fail>(level, before);
    return;
  }
  task.taskBestSettleId = grade;
  int stars = 0;
  for (const WeekSTaskData& one : userData.taskDatas) stars += one.Stars();
  // Tasks that were redrawn within the week start without stars, but the week's count does not
  // fall: with 5 before and a sum of 2 now it stays at 5.
  userData.weekGetSCount = std::max(allBefore, stars);
  Msg::WeekSTaskUI_Refresh.Send();
  if (!isReported) return;
  ReportActivity<Records::activity_success>(level, before, task.Stars());
  if (stars > allBefore) ReportActivity<Records::activity_success>(Progress(kActivity), allBefore, stars);
}

bool PlayFun_WeekSTaskManager::CanGetReward() {
  for (int i = 0; i < std::ssize(userData.taskDatas); ++i)
    if (TaskLadder(i).CanGetReward()) return true;
  return WeekLadder().CanGetReward();
}

std::vector<Rung> PlayFun_WeekSTaskManager::StepsOf(int taskIndex) {
  // The ids of the rows count from 1, taskIndex from 0.
  const WeekSTaskConfig& row = WeekTaskTables::Instance().dicWeekSTask.At(taskIndex + 1);
  return {{1, 1, ItemConst::GetRewardDataByInts(row.sReward), {row.sADRewardMul, row.sADReportId}},
          {2, 2, ItemConst::GetRewardDataByInts(row.ssReward), {row.ssADRewardMul, row.ssADReportId}},
          {3, 3, ItemConst::GetRewardDataByInts(row.sssReward), {row.sssADRewardMul, row.sssADReportId}}};
}

void PlayFun_WeekSTaskManager::GetWeekSTaskReward(int taskIndex, int step) {
  TaskLadder(taskIndex).Take(step, Challenge(kActivity, userData.taskDatas.at(taskIndex).levelId));
}

void PlayFun_WeekSTaskManager::GetWeekSCountReward(int weekSCountRewardConfigId) {
  WeekLadder().Take(weekSCountRewardConfigId, Progress(kActivity));
}

}  // namespace Proj_Pvlo
