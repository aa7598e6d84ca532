#pragma once

#include "engine/base/subscription.h"
#include "framework/core/modules/control.h"
#include "framework/ui/red_dot_module.h"
#include "game/config/tables/game_define.h"

namespace Proj_Pvlo::UI {

// The red dot of templates, on the picture that it shows. `check` is one of the names in red_dot_control.cpp:
//
//   <Image sprite="dot" …><Add type="RedDotItem" check="Reward_CheckEnter"/></Image>
class RedDotItem : public engine::ComponentOf<RedDotItem, GameFrame::RedDotItemBase> {
 public:
  void Load(const engine::Attributes& attributes) override;
  // For doors to an activity: whether it has something to give.
  void SetPlayFun(GamePlayFun playFun);

 protected:
  void RefreshRedDot(bool isShown) override;
};

// Lets all dots look anew once a second, and at once after whatever was worth saving.
class RedDotControl : public GameFrame::ControlBase<RedDotControl> {
 public:
  void OnInit() override;
  void Updata(float elapseSeconds, float realElapseSeconds) override;
  void OnDispose() override;

 private:
  float untilNext_ = 0;
  engine::Subscription saved_;
};

// What the dots ask; once, at start.
void RegisterRedDots();

}  // namespace Proj_Pvlo::UI
