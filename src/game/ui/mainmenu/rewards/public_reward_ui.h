#pragma once

#include <memory>
#include <vector>

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"
#include "game/progress/player/received_rewards.h"
#include "game/ui/common/state_reward_item.h"
#include "sdk/ads/ui_video_btn.h"

namespace Proj_Pvlo::UI {

// Shows with joy what the player has just got, and what an activity offers for a video beside it. It opens by
// itself: whoever gives something, by PlayerControl::SettleRewards or an item's AddItem, has nothing to do.
class PublicRewardUI : public GameFrame::BaseUI {
  GF_SCREEN(PublicRewardUI, "MainMenu")
  PublicRewardUI() {
    UINode = EUINode::UIAlert;
    CloseAnim = EUIAnim::ScaleOut;
  }
  void Awake() override;
  void CloseBefore() override { ReceivedRewards::Forget(); }

 private:
  void InitRewards();
  void ShowButtons();
  void btnGet_Click();
  void ShowNext();  // or closes
  void btnGetAD_CallBack(bool isOver);

  ObjectPart objRewardList{this, "objRewardList"};
  ObjectPart rewardPattern{this, "StateRewardItem"};
  Part<engine::Button> btnGet{this, "btnGet"};
  ObjectPart objTitle{this, "objTitle"};
  Part<GameFrame::Tools::UIVideoBtn> btnGetAD{this, "btnGetAD"};
  Part<engine::Text> textBack{this, "textBack"};

  ReceivedRewards::Gift gift_;
  double shownAt_ = 0;
  std::vector<std::shared_ptr<StateRewardItem>> RewardItems;
};

}  // namespace Proj_Pvlo::UI
