#pragma once

#include "game/ui/mainmenu/result/condition_result.h"
#include "game/ui/mainmenu/result/game_over_base.h"
#include "game/ui/mainmenu/result/settle_base.h"

namespace Proj_Pvlo::UI {

// The result of a daily task: whether the run has come to the grade that it takes.
class Settle_DailyTask_UI : public SettleBase {
  GF_SCREEN(Settle_DailyTask_UI, "Activity")
  Settle_DailyTask_UI() : SettleBase("imgDifii", "textDifii") {}

 protected:
  void InitSettleInfo() override;
  void BindButtons() override;

 private:
  void InitDailyTaskInfo();

  ConditionResult condition_{this};
  Part<engine::Button> btnBackLater{this, "btnBackLater"};  // beside another try
};

// The result of a weekly task: a lamp for each star.
class Settle_WeekSTask_UI : public SettleBase {
  GF_SCREEN(Settle_WeekSTask_UI, "Activity")

  // How full the bar is with so many of the stars.
  static float ShareOf(int stars, int all);

 protected:
  void InitSettleInfo() override;

 private:
  Part<engine::Slider> silderWeeklyProgress{this, "silderWeeklyProgress"};
  ObjectPart objTargetProgress{this, "objTargetProgress"};  // a lamp for each star
  ObjectPart objGrades{this, "objGrades"};                  // and its mark on the bar: reached, not reached
};

// A task was lost.
class GameOver_DailyTask_UI : public GameOverBase {
  GF_SCREEN(GameOver_DailyTask_UI, "Activity")
};
class GameOver_WeekSTask_UI : public GameOverBase {
  GF_SCREEN(GameOver_WeekSTask_UI, "Activity")
};

}  // namespace Proj_Pvlo::UI
