#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_item.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// One thing that a VIP has, in the store.
class VIPInfoItem : public GameFrame::BaseItem {
 public:
  void SetData(int vipId);

 private:
  Part<engine::Image> imgIcon{this, "imgIcon"};
  Part<engine::Text> textTitle{this, "textTitle"};
  Part<engine::Text> textDes{this, "textDes"};
};

// Tells what is bought before the device asks for money. Its argument is the product.
class VIPTipUI : public GameFrame::BaseUI {
  GF_SCREEN(VIPTipUI, "MainMenu")
  VIPTipUI() {
    UINode = EUINode::UIPopup;
    CloseAnim = EUIAnim::ScaleOut;
  }
  void Awake() override;

 private:
  void btnCommit_Click();

  Part<engine::Text> textInfo{this, "textInfo"};
  Part<engine::Button> btnCommit{this, "btnCommit"};
  Part<engine::Button> btnPivacy{this, "btnPivacy"};
  Part<engine::Button> btnUserDeal{this, "btnUserDeal"};
  Part<engine::Button> btnBack{this, "btnBack"};

  int productId = 0;
};

// Everything that a VIP has, at length.
class VIPINfoUI : public GameFrame::BaseUI {
  GF_SCREEN(VIPINfoUI, "MainMenu")
  VIPINfoUI() {
    UINode = EUINode::UIPopup;
    CloseAnim = EUIAnim::ScaleOut;
  }
  void Awake() override;

 private:
  Part<engine::Button> btnClose{this, "btnClose"};
};

}  // namespace Proj_Pvlo::UI
