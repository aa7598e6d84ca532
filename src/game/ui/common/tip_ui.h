#pragma once

#include <string>

#include "engine/base/math.h"
#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"
#include "game/progress/player/reward_data.h"

namespace Proj_Pvlo::UI {

// Two panels over everything else: a short text with a button, and what an item is, beside the finger that
// holds it. UIControl opens the screen and asks for either.
class TipUI : public GameFrame::BaseUI {
  GF_SCREEN(TipUI, "MainMenu")
  TipUI() {
    UINode = EUINode::UIStory;
    CloseAnim = EUIAnim::None;
  }

  void ShowTip(const std::string& tip);
  void CloseTip();
  void ShowItemInfo(const GameRewardData& rewardData, engine::Vec2 itemPos);
  void CloseItemInfo();

  void Awake() override;
  void Reopened() override;  // with a text: as ShowTip

  // Where the upper right corner of a panel of this size goes, for an item at the point. The middle of the
  // screen is 0, 0.
  static engine::Vec2 PanelPlace(engine::Vec2 itemPos, engine::Vec2 panel, engine::Vec2 screen);

 private:
  static engine::Routine ShowTipLater(TipUI* self, std::string tip);
  static engine::Routine ShowItemInfoLater(TipUI* self, GameRewardData rewardData, engine::Vec2 itemPos);

  Part<engine::Image> imgMask{this, "imgMask"};
  Part<engine::Text> textDetail{this, "textDetail"};
  Part<engine::Button> btnOK{this, "btnOK"};
  ObjectPart objShowTip{this, "objShowTip"};
  ObjectPart objShowItem{this, "objShowItem"};
  ObjectPart objItemInfo{this, "objItemInfo"};
  ObjectPart textItemDetail{this, "textItemDetail"};  // its first child is as large as the panel
  Part<engine::Image> imgItemIcon{this, "imgItemIcon"};
  Part<engine::Text> textItemCount{this, "textItemCount"};
  Part<engine::Text> textItemName{this, "textItemName"};

  engine::RoutineRef tip_, item_;  // waiting for the template
};

}  // namespace Proj_Pvlo::UI
