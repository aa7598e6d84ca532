#pragma once

#include "framework/ui/base_ui.h"
#include "game/ui/common/purse.h"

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
  const engine::SceneObject* PurseOf(int itemId) const { return purse_.IconOf(itemId); }

 private:
  void VIP_Refresh();

  Purse purse_{this};
  Part<engine::Button> btnSetting{this, "btnSetting"};
  Part<engine::Button> btnVIP{this, "btnVIP"};
  Part<engine::Image> imgVIP{this, "imgVIP"};
};

}  // namespace Proj_Pvlo::UI
