#pragma once

#include <memory>
#include <vector>

#include "engine/ui/controls.h"
#include "game/ui/common/activity_page.h"
#include "game/ui/common/song_cover.h"
#include "game/ui/common/state_reward_item.h"
#include "game/ui/tasks/target_bar.h"

namespace Proj_Pvlo::UI {

// One task of the week: its song, the best grade so far, and what S, SS and SSS bring.
class WeekSTask_TaskItem : public GameFrame::BaseItem {
 public:
  void SetData(int weekSTaskConfigId);
  void Refresh() override;
  void Awake() override;

  // How full the bar of a task is with that best grade, from 0 to 1.
  static float ShareOf(int grade);

 private:
  void ShowLevel(int levelId);
  void ShowSteps();

  Part<engine::Image> imgMusicIcon{this, "imgMusicIcon"};
  Part<engine::Image> imgDifficultMode{this, "imgDifficultMode"};
  Part<engine::Text> textDifficultLevel{this, "textDifficultLevel"};
  Part<engine::Text> textMusicTitle{this, "textMusicTitle"};
  Part<engine::Text> textMusicAuthor{this, "textMusicAuthor"};
  Part<engine::Image> imgLevelBestSettle{this, "imgLevelBestSettle"};
  ObjectPart objWeekRwardList{this, "objWeekRwardList"};  // a place for each step's reward
  ObjectPart rewardPattern_{this, "StateReward"};
  ObjectPart objSSS{this, "objSSS"};  // a mark for each step: reached, not reached
  Part<engine::Slider> silderWeekRewardPro{this, "silderWeekRewardPro"};
  Part<engine::Button> btnStart{this, "btnStart"};

  int taskIndex_ = 0;
  SongCover cover_;
  std::vector<std::shared_ptr<StateRewardItem>> WeekSTaskRewardItems;
};

// The tasks of the week, and the gifts for the stars of all of them.
class Fun_WeekSTask_Item : public ActivityPage {
 public:
  void Awake() override;
  void Entered() override;

 private:
  void WeekSTaskUI_Refresh();
  void InitWeekSTask();
  void InitWeekReward();
  void ShowTime();

  Part<engine::ScrollView> scvWeekTaskList{this, "scvWeekTaskList"};
  ObjectPart taskPattern_{this, "WeekSTask_TaskItem"};
  Part<engine::Text> textWeekGetSCount{this, "textWeekGetSCount"};
  ObjectPart objWeekRewardList{this, "objWeekRewardList"};
  ObjectPart rewardPattern_{this, "StateReward"};
  Part<engine::Slider> silderWeeRewardPro{this, "silderWeeRewardPro"};
  ObjectPart handleWeekReward{this, "handleWeekReward"};
  ObjectPart objWeekNode{this, "objWeekNode"};
  Part<engine::Text> textNextReward{this, "textNextReward"};
  Part<engine::Text> textLastTime{this, "textLastTime"};
  ObjectPart imgTitle{this, "imgTitle"};

  std::vector<std::shared_ptr<WeekSTask_TaskItem>> weekTaskItems;
  TargetBar week_{*this, {0.05f, 0.95f}};
};

}  // namespace Proj_Pvlo::UI
