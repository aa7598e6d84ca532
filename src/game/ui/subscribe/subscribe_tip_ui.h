#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// Tells that there is a subscription, and leads to it.
class SubscribeTipUI : public GameFrame::BaseUI {
  GF_SCREEN(SubscribeTipUI, "MainMenu")
  SubscribeTipUI() { UINode = EUINode::UIPopup; }
  void Awake() override;

 private:
  Part<engine::Button> btnBack{this, "btnBack"}, btnForgive{this, "btnForgive"}, btnUse{this, "btnUse"};
  Part<engine::Text> textPrice{this, "textPrice"};
};

}  // namespace Proj_Pvlo::UI
