/*
 * Shows the week's tasks as a list, and above them the bar of gifts for the stars collected. The
 * page makes one item per task, and a refresh message updates the items, the bar and the time
 * left, which a routine also renews by the minute. The items and the page keep no progress of
 * their own: they read it from the week task manager at each refresh and send claimed rewards back
 * to it. A task item needs SetData once before its first Refresh, because that creates the reward
 * items Refresh fills.
 */
#include "game/ui/tasks/week_task_page.h"

#include <algorithm>
#include <array>
#include <iterator>
#include <string>

#include "engine/scene/rect_transform.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/level_const.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/playfun/activity_report.h"
#include "game/progress/tasks/week_task_manager.h"
#include "game/ui/common/time_left.h"
#include "game/ui/tasks/task_looks.h"

namespace Proj_Pvlo::UI {

namespace {

using GameFrame::UIExtension;

PlayFun_WeekSTaskManager& Tasks() {
  return Data<PlayFun_WeekSTaskManager>();
}

}  // namespace

void WeekSTask_TaskItem::Awake() {
  // The index is read at the tap and not here, so it is the one SetData has stored by then.
  OnTap(btnStart, AudioDefine::none, [this] { StartTask(GamePlayFun::WeekSTask, taskIndex_); });
  ShowEffect(UiEffect::ButtonBeam, btnStart);
}

void WeekSTask_TaskItem::SetData(int weekSTaskConfigId) {
  // Config ids count from 1, the manager's tasks from 0.
  taskIndex_ = weekSTaskConfigId - 1;
  for (const Rung& step : PlayFun_WeekSTaskManager::StepsOf(taskIndex_)) {
    auto item = MakeItem<StateRewardItem>(rewardPattern_.Get(), objWeekRwardList->Child(step.id - 1));
    item->gameObject()->Rect()->Stretch();
    item->getRewardCallBack = [this, id = step.id] { Tasks().GetWeekSTaskReward(taskIndex_, id); };
    // Items are appended, so a second SetData would add a second set. ShowSteps finds them by
    // step.id - 1, which needs the steps to come in the order of their ids, starting at 1.
    WeekSTaskRewardItems.push_back(std::move(item));
  }
  Refresh();
}

void WeekSTask_TaskItem::Refresh() {
  const WeekSTaskData& task = Tasks().userData.taskDatas.at(taskIndex_);
  ShowLevel(task.levelId);
  const auto* const grade = MusicTables::Instance().dicSettleScore.Find(task.taskBestSettleId);
  if (grade) UIExtension::SetSprite(imgLevelBestSettle.Get(), grade->gradeIcon, "Victory");
  // A best grade that the table doesn't know gives null, and the icon is hidden.
  imgLevelBestSettle.Object()->SetActive(grade != nullptr);
  silderWeekRewardPro->SetValue(ShareOf(task.taskBestSettleId));
  ShowSteps();
}

void WeekSTask_TaskItem::ShowLevel(int levelId) {
  const LevelConfig& level = MusicTables::Instance().dicLevel.At(levelId);
  const MusicConfig& song = MusicTables::Instance().dicMusic.At(level.levelMusicId);
  cover_.Show(song.id, imgMusicIcon.Get());
  textMusicTitle->SetKey(song.title);
  textMusicAuthor->SetKey(song.author);
  textDifficultLevel->SetText(std::to_string(level.difficultLevel));
  UIExtension::SetSprite(imgDifficultMode.Get(), "nandudibanb_" + std::to_string(level.difficultId),
                         "PublicIcon");
}

void WeekSTask_TaskItem::ShowSteps() {
  const auto ladder = Tasks().TaskLadder(taskIndex_);
  for (const Rung& step : PlayFun_WeekSTaskManager::StepsOf(taskIndex_)) {
    const RewardState state = ladder.StateOf(step.id);
    const bool isReached = state != RewardState::Lock;
    const engine::SceneObject* const mark = objSSS->Child(step.id - 1);
    mark->Child(0)->SetActive(isReached);
    mark->Child(1)->SetActive(!isReached);
    // A locked step still shows its reward, in the state Show.
    WeekSTaskRewardItems[step.id - 1]->SetData(step.reward, isReached ? state : RewardState::Show);
  }
}

// Grade ids fall as grades get better. The plain S and the two grades above it have fixed places;
// weaker grades share the stretch below 0.25 evenly. With plain 3 and last 7, grade 4 gives 4/5 *
// 0.25 = 0.2 and grade 1 gives 1. An id beyond last leaves the bar empty, and one more than two
// below plain makes at() throw.
float WeekSTask_TaskItem::ShareOf(int grade) {
  constexpr std::array sssProgress{0.25f, 0.61f, 1.f};
  const int last = std::prev(MusicTables::Instance().dicSettleScore.end())->first;
  const int plain = Level::LevelConst::Settle_s_Id();
  if (grade > last) return 0;
  if (grade <= plain) return sssProgress.at(plain - grade);
  return static_cast<float>(last - grade + 1) / static_cast<float>(last - plain + 1) * sssProgress[0];
}

void Fun_WeekSTask_Item::Awake() {
  Listen(Msg::WeekSTaskUI_Refresh, [this] { WeekSTaskUI_Refresh(); });
  ShowEffect(UiEffect::WeekStars, textWeekGetSCount);
  ShowEffect(UiEffect::HandleGlow, handleWeekReward);
  ShowEffect(UiEffect::WeekTitle, imgTitle);
  // The first fill is done here, without waiting for a message.
  WeekSTaskUI_Refresh();
  engine::StartRoutine(this, EveryMinute([this] { ShowTime(); }));
}

void Fun_WeekSTask_Item::Entered() {
  ReportStart(ReportName(GamePlayFun::WeekSTask).c_str());
  ShowTime();
}

void Fun_WeekSTask_Item::WeekSTaskUI_Refresh() {
  InitWeekSTask();
  InitWeekReward();
  ShowTime();
}

void Fun_WeekSTask_Item::ShowTime() {
  textLastTime->SetText(TimeLeft(Tasks().userData.SecondsOfWeekLeft()));
}

void Fun_WeekSTask_Item::InitWeekSTask() {
  // Existing items are refreshed before new ones are added, as SetData already refreshes a new
  // one. The new id is the count plus 1, so an item's position equals its task index: the first
  // gets id 1 and index 0.
  for (const auto& item : weekTaskItems) item->Refresh();
  while (weekTaskItems.size() < Tasks().userData.taskDatas.size()) {
    auto item = MakeItem<WeekSTask_TaskItem>(taskPattern_.Get(), scvWeekTaskList->Content());
    item->SetData(static_cast<int>(weekTaskItems.size()) + 1);
    weekTaskItems.push_back(std::move(item));
  }
}

void Fun_WeekSTask_Item::InitWeekReward() {
  auto& tasks = Tasks();
  const int stars = tasks.userData.weekGetSCount;
  const auto rungs = RungsOf(WeekTaskTables::Instance().dicWeekSReward);
  textWeekGetSCount->SetText(std::to_string(stars));
  // The first rung above the stars is the nearest one, given ascending thresholds. With thresholds
  // 5 and 10 and 7 stars, the text asks for 3 more.
  const auto next =
      std::find_if(rungs.begin(), rungs.end(), [stars](const Rung& rung) { return stars < rung.threshold; });
  const auto* const texts = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  textNextReward->SetText(next == rungs.end()
                              ? texts->Get("WeekSTaskUI.NextOver")
                              : texts->GetFormat("WeekSTaskUI.Next", next->threshold - stars));
  // The bar calls the state function only during Show, so a captured reference is enough. The
  // gifts keep the second function for later taps, and it fetches the manager anew then.
  week_.Show(
      {silderWeeRewardPro.Get(), handleWeekReward.Get(), objWeekNode.Get(), objWeekRewardList.Get(),
       rewardPattern_.Get()},
      rungs, stars, [&tasks](int id) { return tasks.WeekLadder().StateOf(id); },
      [](int id) { Tasks().GetWeekSCountReward(id); });
}

}  // namespace Proj_Pvlo::UI
