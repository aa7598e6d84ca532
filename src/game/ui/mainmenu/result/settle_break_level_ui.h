#pragma once

#include "game/ui/mainmenu/result/condition_result.h"
#include "game/ui/mainmenu/result/settle_base.h"

namespace Proj_Pvlo::UI {

// The result of a step of the ladder: whether its condition was met, and how far the next reward is.
class Settle_BreakLevel_UI : public SettleBase {
  GF_SCREEN(Settle_BreakLevel_UI, "Activity")

 protected:
  void InitSettleInfo() override;
  void BindButtons() override;

 private:
  void InitBreakLevelInfo();
  void ShowWayToReward(bool isMet);
  void ShowMark(const char* mark, int step, bool isReached);

  ConditionResult condition_{this};
  Part<engine::Text> textBreakLevelId{this, "textBreakLevelId"};
  Part<engine::Text> textNextReward{this, "textNextReward"};
  Part<engine::Image> imgNextReward{this, "imgNextReward"};
  Part<engine::Slider> silderWeeklyProgress{this, "silderWeeklyProgress"};
  ObjectPart objTargetProgress{this, "objTargetProgress"};
  Part<engine::Button> btnNext{this, "btnNext"};
  ObjectPart imgGoBreakLevel{this, "imgGoBreakLevel"};
};

}  // namespace Proj_Pvlo::UI
