#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/ui/graphic.h"
#include "game/progress/playfun/reward_ladder.h"
#include "game/ui/common/activity_page.h"
#include "game/ui/common/state_reward_item.h"

namespace Proj_Pvlo::UI {

// A day with its gift.
class DayRewardItem : public GameFrame::BaseItem {
 public:
  void SetData(const Rung& gift, RewardState state, bool isToday);
  std::function<void()> taken;  // the player takes the gift
  void Awake() override;

 private:
  ObjectPart SeletedBg{this, "SeletedBg"};  // lit on its day
  Part<engine::Text> day{this, "day"};
  ObjectPart StateReward{this, "StateReward"};

  std::shared_ptr<StateRewardItem> rewardItem;
  ShownEffect effect_get_;
};

// Seven gifts, one for each day on which the player comes by.
class Reward_WeeksSigninReward_Item : public ActivityPage {
 public:
  std::function<void()> taken;  // today's gift was taken here
  void Awake() override;
  void Entered() override;

 private:
  void InitDayRewardItem();
  void RefreshWeekSignUI();
  void GetWeekSigninReward();

  ObjectPart DaysContent{this, "DaysContent"};
  ObjectPart DaysContent2{this, "DaysContent2"};
  ObjectPart dayPattern_{this, "DayRewardItem"};
  ObjectPart LastDayReward{this, "LastDayReward"};
  ObjectPart TitleImg{this, "TitleImg"};
  ObjectPart BestRewardIcon{this, "BestRewardIcon"};
  Part<engine::Text> textUntil{this, "textUntil"};

  std::vector<std::shared_ptr<DayRewardItem>> dayRewardItems;
};

}  // namespace Proj_Pvlo::UI
