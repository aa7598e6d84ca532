/*
 * Splits the page in two: Fun_DailyTask_Item owns the task items and the bar of the week, and each
 * DailyTask_Task_Item draws one task found by its index. The page listens for changes and passes
 * them down with Refresh; the countdowns are drawn by the page alone.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/ui/controls.h"
#include "game/ui/common/activity_page.h"
#include "game/ui/common/song_cover.h"
#include "game/ui/common/state_reward_item.h"
#include "game/ui/tasks/target_bar.h"
#include "sdk/ads/ui_video_btn.h"

namespace Proj_Pvlo::UI {

// One task of the day: its song and the grade to reach, to be played, or changed while the day has changes.
class DailyTask_Task_Item : public GameFrame::BaseItem {
 public:
  // Called once after the item is made, with its position in the manager's task list.
  void SetData(int dailyTaskIndex);
  // Reads the task afresh, so a changed task shows up in the same item; SetData has to come first.
  void Refresh() override;
  void Awake() override;

 private:
  void ShowLevel(int levelId);
  void ShowChanges(bool isTaskOver);

  Part<engine::Image> imgMusicIcon{this, "imgMusicIcon"};
  Part<engine::Image> imgDifficult{this, "imgDifficult"};
  Part<engine::Text> textDiff{this, "textDiff"};
  Part<engine::Text> textMusicTitle{this, "textMusicTitle"};
  Part<engine::Text> textDIfficult{this, "textDIfficult"};
  Part<engine::Image> imgSettleIcon{this, "imgSettleIcon"};
  ObjectPart objRewardList{this, "objRewardList"};
  ObjectPart rewardPattern_{this, "StateReward"};
  Part<engine::Button> btnStartTask{this, "btnStartTask"};
  Part<engine::Button> btnChangeTask{this, "btnChangeTask"};
  Part<GameFrame::Tools::UIVideoBtn> btnGetChangeCount{this, "btnGetChangeCount"};
  ObjectPart objComplete{this, "objComplete"};
  Part<engine::Text> textChangesLeft{this, "textChangesLeft"};

  int DailyTaskIndex = 0;
  SongCover cover_;
  // Empty until SetData, which makes it for Refresh to fill.
  std::shared_ptr<StateRewardItem> reward_;
};

// The tasks of the day, and the gifts of the week for completing them.
class Fun_DailyTask_Item : public ActivityPage {
 public:
  void Awake() override;
  void Entered() override;

 private:
  void ShowTasks();
  void ShowWeek();
  // Writes both countdowns at once; called on entering, by the timer, and after tasks or week are
  // drawn.
  void ShowTime();

  ObjectPart objTaskList{this, "objTaskList"};
  ObjectPart taskPattern_{this, "DailyTask_Task_Item"};
  ObjectPart objWeekRewardList{this, "objWeekRewardList"};
  ObjectPart rewardPattern_{this, "StateReward"};
  Part<engine::Text> textWeekTaskProgress{this, "textWeekTaskProgress"};
  Part<engine::Slider> silderWeeklyProgress{this, "silderWeeklyProgress"};
  ObjectPart objTargetReards{this, "objTargetReards"};
  ObjectPart handleWeeklyProgress{this, "handleWeeklyProgress"};
  Part<engine::Image> imgDlayTaskModeIcon{this, "imgDlayTaskModeIcon"};
  Part<engine::Text> textDilayTaskModeName{this, "textDilayTaskModeName"};
  ObjectPart imgDailyTitle{this, "imgDailyTitle"};
  Part<engine::Text> textDayLeft{this, "textDayLeft"};
  Part<engine::Text> textWeekLeft{this, "textWeekLeft"};

  // The place in the vector equals the item's index, so items are added at the end or dropped all
  // together.
  std::vector<std::shared_ptr<DailyTask_Task_Item>> DailyTaskItems;
  TargetBar week_{*this, {0.16f, 0.85f}};
};

}  // namespace Proj_Pvlo::UI
