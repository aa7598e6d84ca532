#pragma once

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
  // The hall behind all screens; levels are played without it.
  void ShowUIRootBG(bool isShow);
  void ShowTip(const std::string& detail);
  // Beside a point of the windows' root, whose middle is 0, 0.
  void ShowItemInfo(const GameRewardData& rewardData, engine::Vec2 pos);
  void CloseItemInfo();
  void ShowTopUserInfoUI(bool isShow);
  static bool IsIPadScreen();

  // Shows a screen, opening it when it is not there, or hides it without closing it.
  template <class T>
  static void ShowUI(bool isShow) {
    Screens::Show(T::kName, isShow);
  }

 private:
  engine::Subscription opened_, closed_;
};

}  // namespace Proj_Pvlo::UI
