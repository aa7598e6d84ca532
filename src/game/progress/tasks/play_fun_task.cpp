/*
 * Plays levels as daily or weekly tasks. PlayFun_Task holds the common course of a run, and the
 * two derived classes supply the levels, the reported step and the settling from their managers.
 * PlayFunId is here an index into the manager's present list and not a level id. That list can
 * change during a run, so IsPlayFunWork compares it with the running level before a grade is
 * settled.
 */
#include "game/progress/tasks/play_fun_task.h"

#include <string>

#include "framework/lang/lang_module.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/break_level_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/play/level/control/level_control.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/play/touch/lines/level_messages.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/playfun/activity_report.h"
#include "game/progress/tasks/daily_task_manager.h"
#include "game/progress/tasks/week_task_manager.h"

namespace Proj_Pvlo {

namespace {

namespace Records = KRMSDK::NewReport::JsonProperties;

int GradeOfRun() {
  auto& touch = Touch::TouchControl::I();
  // Gives the id of the grade row, not the score, so that it can be compared directly with a
  // task's target.
  return touch.GetLevelScoreSettleConfig(touch.LevelDataPlaying().BestScore).id;
}

// The two managers keep different task types; all that is needed of them here is a levelId.
template <class Task>
std::vector<int> LevelsOf(const std::vector<Task>& tasks) {
  std::vector<int> levels;
  for (const Task& task : tasks) levels.push_back(task.levelId);
  return levels;
}

}  // namespace

void PlayFun_Task::InitPlayFun(int taskIndex) {
  PlayFunId(taskIndex);
  // The index must lie within the present list, or at() throws before the level is started.
  const int level = Levels().at(taskIndex);
  StartPlayMode(level);
  ReportActivity<Records::activity_start>(Challenge(activity_, level), StepOf(taskIndex));
}

bool PlayFun_Task::IsPlayFunWork() {
  const std::vector<int> levels = Levels();
  // The length is checked first, because the list may have become shorter. If another level has
  // taken the place, the run does not count for it.
  return PlayFunId() < std::ssize(levels) && levels[PlayFunId()] == Level::LevelControl::I().LevelId;
}

void PlayFun_Task::StartStatistic() {
  const std::vector<int> levels = Levels();
  // Finds the task by the running level, so a run not started through InitPlayFun can count too.
  // Without a match the old index stays, and IsPlayFunWork has to sort that out.
  for (int i = 0; i < std::ssize(levels); ++i)
    if (levels[i] == Level::LevelControl::I().LevelId) PlayFunId(i);
}

void PlayFun_Task::SettleStatistic() {
  if (IsPlayFunWork()) Settle(PlayFunId(), GradeOfRun());
}

void PlayFun_Task::PlayModeOver() {
  Screens::Open(screens_.gameOver);
  ReportActivity<Records::activity_fail>(Challenge(activity_, Level::LevelControl::I().LevelId),
                                         StepOf(PlayFunId()));
}

void PlayFun_Task::PlayModeExit() {
  Screens::Open("GameFunUI", {activity_});
}

PlayFun_DailyTask::PlayFun_DailyTask()
    : PlayFun_Task(GamePlayFun::DailyTask, {"Settle_DailyTask_UI", "GameOver_DailyTask_UI"}) {}

std::vector<int> PlayFun_DailyTask::Levels() const {
  return LevelsOf(Data<PlayFun_DailyTaskManager>().userData.taskDatas);
}
int PlayFun_DailyTask::StepOf(int taskIndex) const {
  // The flag becomes the step: 0 while the task is open, 1 once it is completed.
  return Data<PlayFun_DailyTaskManager>().userData.taskDatas.at(taskIndex).isTaskOver;
}
void PlayFun_DailyTask::Settle(int taskIndex, int grade) {
  Data<PlayFun_DailyTaskManager>().SettleDailyTask(taskIndex, grade);
}

void PlayFun_DailyTask::StartStatistic() {
  PlayFun_Task::StartStatistic();
  // What the last start left is dropped first, so that listeners do not pile up from run to run.
  judgements_.clear();
  for (const auto* judgement : {&Msg::Touch_Perfect, &Msg::Touch_Great, &Msg::Touch_Good})
    judgements_.push_back(judgement->Listen([this] { RefreshStatistic({}); }));
}

void PlayFun_DailyTask::RefreshStatistic(const GameFrame::MsgArgs&) {
  // Also guards the next line, which reads the list by index without a check of its own.
  if (!IsPlayFunWork()) return;
  const int target = Data<PlayFun_DailyTaskManager>().userData.taskDatas[PlayFunId()].taskParam;
  // Shows the condition as met when the present grade has the target's id or a smaller, better
  // one.
  Msg::UI_RefreshDailyTaskCondition.Send(ConditionOf(target), GradeOfRun() <= target);
}

std::string PlayFun_DailyTask::ConditionOf(int grade) {
  const auto* const row = MusicTables::Instance().dicSettleScore.Find(grade);
  for (const auto& [id, condition] : BreakLevelTables::Instance().dicBreakLevelCondition) {
    // Borrows the wording of the first break-level condition of this class. A grade without a row
    // leaves its place in the text empty, and without such a condition the whole text is empty.
    if (condition.className != "BreakLevel_TargetSettle") continue;
    return GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>()->GetFormat(
        condition.des, row ? row->gradeText : "");
  }
  return "";
}

PlayFun_WeekSTask::PlayFun_WeekSTask()
    : PlayFun_Task(GamePlayFun::WeekSTask, {"Settle_WeekSTask_UI", "GameOver_WeekSTask_UI"}) {}

std::vector<int> PlayFun_WeekSTask::Levels() const {
  return LevelsOf(Data<PlayFun_WeekSTaskManager>().userData.taskDatas);
}
int PlayFun_WeekSTask::StepOf(int taskIndex) const {
  // A weekly task has more than done or not done to tell, so its stars serve as the step.
  return Data<PlayFun_WeekSTaskManager>().userData.taskDatas.at(taskIndex).Stars();
}
void PlayFun_WeekSTask::Settle(int taskIndex, int grade) {
  Data<PlayFun_WeekSTaskManager>().SettleWeekSTask(taskIndex, grade);
}

}  // namespace Proj_Pvlo
