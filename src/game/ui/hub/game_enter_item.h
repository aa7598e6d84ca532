#pragma once

#include <functional>

#include "engine/ui/controls.h"
#include "framework/ui/base_item.h"
#include "game/config/tables/game_define.h"
#include "game/ui/common/red_dot_control.h"

namespace Proj_Pvlo::UI {

// A card of the hub: the door to an activity. Its picture is the effect that the activity's row names.
class GameEnter_EnterItem : public GameFrame::BaseItem {
 public:
  Proj_Pvlo::GamePlayFun GamePlayFun() const { return playFun_; }
  void SetData(int funId);
  // So many cards beside the middle: the farther, the darker. Only the middle one has more to say.
  void ShowDistance(float distance);
  // Shows a new player that this is the place to begin.
  void Invite(bool isInvited) { objTapHere->SetActive(isInvited); }
  // What falls from the card on the hall around it.
  engine::Color Light() const { return light_; }
  std::function<void(Proj_Pvlo::GamePlayFun)> chosen;
  void Awake() override;

 private:
  Part<engine::Button> btnEnter{this, "btnEnter"};
  ObjectPart imgBG{this, "imgBG"};
  Part<engine::Image> imgVeil{this, "imgVeil"};
  Part<engine::Text> textEnterName{this, "textEnterName"};
  Part<engine::Text> textEnterDetail{this, "textEnterDetail"};
  Part<RedDotItem> redDot{this, "redDot"};
  ObjectPart objTapHere{this, "objTapHere"};

  engine::Vec2 namePlace_{0};
  engine::Color light_;
  Proj_Pvlo::GamePlayFun playFun_ = Proj_Pvlo::GamePlayFun::SelectLevel;
};

}  // namespace Proj_Pvlo::UI
