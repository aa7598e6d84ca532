/*
 * Shows the tasks of the day and the weekly gifts from the state that PlayFun_DailyTaskManager
 * holds. Taps go to that manager, and the refresh messages for tasks and week make the page draw
 * its state anew. Each task item finds its task by index, so the items must match the manager's
 * list in number and order.
 */
#include "game/ui/tasks/daily_task_page.h"

#include <string>

#include "engine/scene/rect_transform.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/text/text.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/playfun/activity_report.h"
#include "game/progress/tasks/daily_task_manager.h"
#include "game/ui/common/level_looks.h"
#include "game/ui/common/time_left.h"
#include "game/ui/tasks/task_looks.h"

namespace Proj_Pvlo::UI {

namespace {

using GameFrame::UIExtension;

PlayFun_DailyTaskManager& Tasks() {
  return Data<PlayFun_DailyTaskManager>();
}
const GameFrame::LangModule& Texts() {
  return *GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
}

}  // namespace

void DailyTask_Task_Item::Awake() {
  // The index is read at the tap, so the button may be bound before SetData sets it.
  OnTap(btnStartTask, AudioDefine::none, [this] { StartTask(GamePlayFun::DailyTask, DailyTaskIndex); });
  OnTap(btnChangeTask, AudioDefine::change, [this] { Tasks().ChangeTask(DailyTaskIndex); });
  btnGetChangeCount->AddVideoPlayCallBack([](bool isOver) {
    if (isOver) Tasks().AddChanges();
  });
  btnGetChangeCount.Object()->GetBelow<engine::Text>(true)->SetText(
      Texts().Get("DailyTaskUI.ChangeTask") + "+" +
      std::to_string(DailyTaskTables::Instance().stDailyTaskConfig.RefreshTaskADAdd));
  ShowEffect(UiEffect::ButtonBeam, btnStartTask);
}

// Makes the reward item once; Refresh then only gives it new data, so it must not run before this.
void DailyTask_Task_Item::SetData(int dailyTaskIndex) {
  DailyTaskIndex = dailyTaskIndex;
  reward_ = MakeItem<StateRewardItem>(rewardPattern_.Get(), objRewardList.Get());
  reward_->gameObject()->Rect()->Stretch();
  reward_->getRewardCallBack = [this] { Tasks().GetDailyTaskReward(DailyTaskIndex); };
  Refresh();
}

void DailyTask_Task_Item::Refresh() {
  const DailyTaskData& task = Tasks().userData.taskDatas.at(DailyTaskIndex);
  ShowLevel(task.levelId);
  // A grade missing from the table leaves the icon as it was.
  if (const auto* const grade = MusicTables::Instance().dicSettleScore.Find(task.taskParam))
    UIExtension::SetSprite(imgSettleIcon.Get(), grade->gradeIcon, "Victory");
  ShowChanges(task.isTaskOver);
  const RewardState state = Tasks().TaskLadder(DailyTaskIndex).StateOf(1);
  // A locked reward is drawn as Show instead; the other states pass as they are.
  reward_->SetData(task.gameRewardData, state == RewardState::Lock ? RewardState::Show : state);
}

void DailyTask_Task_Item::ShowLevel(int levelId) {
  const LevelConfig& level = MusicTables::Instance().dicLevel.At(levelId);
  const MusicConfig& song = MusicTables::Instance().dicMusic.At(level.levelMusicId);
  cover_.Show(song.id, imgMusicIcon.Get());
  textMusicTitle->SetKey(song.title);
  textDIfficult->SetText(DifficultName(level));
  textDiff->SetText(std::to_string(level.difficultLevel));
  UIExtension::SetSprite(imgDifficult.Get(), "nandudibanb_" + std::to_string(level.difficultId),
                         "PublicIcon");
}

// One of three things is on show: the sign of completion when the task is over, else the change
// button while changes are left, else the video button. With 2 of 3 left the label ends in (2/3)
// and the change button shows; with 0 left the video button does.
void DailyTask_Task_Item::ShowChanges(bool isTaskOver) {
  const int left = Tasks().userData.refreshTaskCount;
  const std::string changes =
      Texts().Get("DailyTaskUI.ChangeTask") +
      GameFrame::Utility::Text::Format("({0}/{1})", left,
                                       DailyTaskTables::Instance().stDailyTaskConfig.RefreshTaskCount);
  btnChangeTask.Object()->GetBelow<engine::Text>(true)->SetText(changes);
  textChangesLeft->SetText(changes);
  objComplete->SetActive(isTaskOver);
  btnChangeTask.Object()->SetActive(!isTaskOver && left > 0);
  btnGetChangeCount.Object()->SetActive(!isTaskOver && left < 1);
}

void Fun_DailyTask_Item::Awake() {
  Listen(Msg::DailyTaskUI_Refresh_Task, [this] { ShowTasks(); });
  Listen(Msg::DailyTaskUI_Refresh_Week, [this] { ShowWeek(); });
  if (const auto* const mode =
          MusicTables::Instance().dicGameMode.Find(static_cast<int>(GamePlayMode::LevelPlay))) {
    UIExtension::SetSprite(imgDlayTaskModeIcon.Get(), mode->icon, "PublicIcon");
    textDilayTaskModeName->SetKey(mode->name);
  }
  ShowEffect(UiEffect::DailyTitle, imgDailyTitle);
  ShowEffect(UiEffect::HandleGlow, handleWeeklyProgress);
  ShowTasks();
  ShowWeek();
  // The messages tell of tasks and gifts, not of passing time, hence a timer for the two
  // countdowns.
  engine::StartRoutine(this, EveryMinute([this] { ShowTime(); }));
}

void Fun_DailyTask_Item::Entered() {
  ReportStart(ReportName(GamePlayFun::DailyTask).c_str());
  ShowTime();
}

void Fun_DailyTask_Item::ShowTasks() {
  const size_t count = Tasks().userData.taskDatas.size();
  // Items hold on to an index, so a change in number discards them all before Refresh could ask
  // for a task that is gone. From 3 items to 4 tasks, 3 are dropped and 4 made; with equal numbers
  // the items are only refreshed.
  if (DailyTaskItems.size() != count) GameFrame::Dispose(DailyTaskItems);
  for (const auto& item : DailyTaskItems) item->Refresh();
  while (DailyTaskItems.size() < count) {
    auto item = MakeItem<DailyTask_Task_Item>(taskPattern_.Get(), objTaskList.Get());
    // The size before the push is the index of the new item: 0, 1, 2.
    item->SetData(static_cast<int>(DailyTaskItems.size()));
    DailyTaskItems.push_back(std::move(item));
  }
  ShowTime();
}

void Fun_DailyTask_Item::ShowWeek() {
  // A reference, so the state callback below captures the manager itself and not a local, and can
  // be called after this method has returned.
  auto& tasks = Tasks();
  const int done = tasks.userData.getTaskWeeklyCount;
  textWeekTaskProgress->SetText(Texts().GetFormat("DailyTaskUI.WeekCount", done));
  week_.Show(
      {silderWeeklyProgress.Get(), handleWeeklyProgress.Get(), objTargetReards.Get(), objWeekRewardList.Get(),
       rewardPattern_.Get()},
      RungsOf(DailyTaskTables::Instance().dicDailyTaskWeekReward), done,
      [&tasks](int id) { return tasks.WeekLadder().StateOf(id); },
      [](int id) { Tasks().GetDailyTaskWeeklyReward(id); });
  ShowTime();
}

void Fun_DailyTask_Item::ShowTime() {
  textDayLeft->SetText(TimeLeft(Tasks().userData.SecondsOfDayLeft()));
  textWeekLeft->SetText(TimeLeft(Tasks().userData.SecondsOfWeekLeft()));
}

}  // namespace Proj_Pvlo::UI
