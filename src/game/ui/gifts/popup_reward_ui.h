#pragma once

#include "engine/ui/graphic.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// Greets the player once in a run with the gift that waits: today's, or else what the time away has earned.
// Closes by itself when there is none, and when the gift is taken.
class PopupRewardUI : public GameFrame::BaseUI {
  GF_SCREEN(PopupRewardUI, "MainMenu")
 public:
  PopupRewardUI() { UINode = EUINode::UIPopup; }
  void Awake() override;

 private:
  template <class Page>
  void ShowPage(const ObjectPart& place);

  ObjectPart blackBg{this, "blackBg"};
  ObjectPart Reward_WeeksSigninReward{this, "Reward_WeeksSigninReward"};
  ObjectPart Reward_OfflineReward{this, "Reward_OfflineReward"};
};

}  // namespace Proj_Pvlo::UI
