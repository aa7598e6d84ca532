#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// The bar over the menus: energy, stones and gold, each with a way to its page of the store, VIP, settings.
class Top_UserInfoUI : public GameFrame::BaseUI {
  GF_SCREEN(Top_UserInfoUI, "User")
  Top_UserInfoUI() {
    UINode = EUINode::UIPopup;
    OpenAnim = CloseAnim = EUIAnim::None;
  }

  void Awake() override;
  void VisibleImp(bool value) override;
  // The picture beside the number of such an item; none for those that it doesn't count.
  const engine::SceneObject* PurseOf(int itemId) const;

 private:
  void GameFunUI_RefreshPlayerInfo();

  Part<engine::Text> textEnergy{this, "textEnergy"};
  Part<engine::Button> btnGoEnergy{this, "btnGoEnergy"};
  Part<engine::Text> textStone{this, "textStone"};
  Part<engine::Button> btnGoStone{this, "btnGoStone"};
  Part<engine::Text> textGold{this, "textGold"};
  Part<engine::Button> btnGoGold{this, "btnGoGold"};
  Part<engine::Button> btnSetting{this, "btnSetting"};
  Part<engine::Button> btnVIP{this, "btnVIP"};
};

}  // namespace Proj_Pvlo::UI
