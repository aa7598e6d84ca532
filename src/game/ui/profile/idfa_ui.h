#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"
#include "sdk/user/idfa_helper.h"

namespace Proj_Pvlo::UI {

// Offers gold to those who let adverts recognise their device. Whoever comes back from the question with a
// yes gets it at once.
class IDFAUI : public GameFrame::BaseUI {
  GF_SCREEN(IDFAUI, "User")
  void Awake() override;

 private:
  void ShowState(KRMSDK::IDFA::IDFAState state);
  static engine::Routine FollowDecision(IDFAUI* self);
  void ReceiveAward();

  Part<engine::Button> btnClose{this, "btnClose"};
  Part<engine::Text> textReward{this, "textReward"};
  Part<engine::Button> btnOpenIDFA{this, "btnOpenIDFA"};
  Part<engine::Button> btnReceiveAward{this, "btnReceiveAward"};
  ObjectPart objReceiveTips{this, "objReceiveTips"};
};

}  // namespace Proj_Pvlo::UI
