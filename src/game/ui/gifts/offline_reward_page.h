#pragma once

#include <functional>

#include "engine/ui/controls.h"
#include "game/ui/common/activity_page.h"

namespace Proj_Pvlo::UI {

// What the hall has earned while the player was away.
class Reward_OfflineReward_Item : public ActivityPage {
 public:
  std::function<void()> taken;  // it was taken here
  void Awake() override;
  void Entered() override;

 private:
  void RefreshOfflineUIInfo();

  ObjectPart TextLogo{this, "TextLogo"};
  Part<engine::Text> TextOfflineTime{this, "TextOfflineTime"};
  ObjectPart GetRewardPanel{this, "GetRewardPanel"};
  Part<engine::Text> TextCoinNum{this, "TextCoinNum"};
  Part<engine::Button> BtnGetReward{this, "BtnGetReward"};
  ObjectPart NoRewardPanel{this, "NoRewardPanel"};
};

}  // namespace Proj_Pvlo::UI
