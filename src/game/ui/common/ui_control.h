#pragma once

#include <map>
#include <set>
#include <string>

#include "engine/base/math.h"
#include "engine/base/subscription.h"
#include "framework/core/modules/control.h"
#include "game/config/shared/screens.h"
#include "game/progress/player/reward_data.h"

namespace Proj_Pvlo::UI {

// Leads the player from screen to screen, and shows what lies over all of them.
class UIControl : public GameFrame::ControlBase<UIControl> {
 public:
  void OnInit() override;
  void OnDispose() override;

  // The screen from which an activity is played. False when there is none yet, which the player is told.
  bool ShowGameEnter(GamePlayFun gamePlayFun);
  // Beside a point of the windows' root, whose middle is 0, 0.
  void ShowItemInfo(const GameRewardData& rewardData, engine::Vec2 pos);
  void CloseItemInfo();
  void ShowTopUserInfoUI(bool isShow);
  // The same until the subscription ends, for windows that lie over others; then it is as these want it.
  [[nodiscard]] engine::Subscription HoldTopUserInfoUI(bool isShown);
  static bool IsIPadScreen();

 private:
  // One that can't be shown must leave nobody stranded: leads to the hall, or to the title.
  void LeadBackFrom(const std::string& lostScreen);

  engine::Subscription opened_, closed_;
  std::set<std::string> lostScreens_;
  std::map<int, bool> barWishes_;  // the last one counts
  int lastBarWish_ = 0;
  bool wasBarShown_ = false;  // as it would be without them
};

}  // namespace Proj_Pvlo::UI
