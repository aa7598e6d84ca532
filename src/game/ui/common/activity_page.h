#pragma once

#include <string>

#include "framework/core/modules/registry.h"
#include "framework/ui/base_item.h"
#include "game/config/tables/game_define.h"

namespace Proj_Pvlo::UI {

// What an activity shows in the hub of activities or in that of gifts, on a template of its own. The hub
// makes the page when the player first comes to it, and keeps it until the hub closes.
//
//   class Fun_DailyTask_Item : public ActivityPage { … };
//   ActivityPages::Add<Fun_DailyTask_Item>(GamePlayFun::DailyTask);
class ActivityPage : public GameFrame::BaseItem {
 public:
  // The player comes to the page: for the first time after Awake, and on every return.
  virtual void Entered() {}

  void FadeIn();

  // Tells that the player has come to the activity, on that step of its mode.
  static void ReportStart(const std::string& activity, const std::string& mode = "", int step = 0,
                          const std::string& param = "");
};

using ActivityPages = GameFrame::Registry<GamePlayFun, ActivityPage>;

}  // namespace Proj_Pvlo::UI
