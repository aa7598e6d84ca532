#pragma once

#include "engine/base/subscription.h"
#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// The bar over the menus: energy, stones and gold, each with a way to its page of the store, VIP, settings.
class Top_UserInfoUI : public GameFrame::BaseUI {
  GF_SCREEN(Top_UserInfoUI, "User")
  Top_UserInfoUI();

  void Awake() override;
  void VisibleImp(bool value) override;
  void Dispose() override;

 private:
  void GameFunUI_RefreshPlayerInfo();

  GameFrame::Part<engine::Text> textEnergy{this, "textEnergy"};
  GameFrame::Part<engine::Button> btnGoEnergy{this, "btnGoEnergy"};
  GameFrame::Part<engine::Text> textStone{this, "textStone"};
  GameFrame::Part<engine::Button> btnGoStone{this, "btnGoStone"};
  GameFrame::Part<engine::Text> textGold{this, "textGold"};
  GameFrame::Part<engine::Button> btnGoGold{this, "btnGoGold"};
  GameFrame::Part<engine::Button> btnSetting{this, "btnSetting"};
  GameFrame::Part<engine::Button> btnVIP{this, "btnVIP"};
  engine::Subscription changed_;
};

}  // namespace Proj_Pvlo::UI
