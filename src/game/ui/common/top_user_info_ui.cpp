#include "game/ui/common/top_user_info_ui.h"

#include "framework/core/events/msg_dispatcher.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/player/player_manager.h"
#include "game/ui/common/tap.h"
#include "game/ui/common/ui_control.h"

namespace Proj_Pvlo::UI {

Top_UserInfoUI::Top_UserInfoUI() {
  UINode = GameFrame::EUINode::UIPopup;
}

void Top_UserInfoUI::Awake() {
  const auto leadTo = [this](const GameFrame::Part<engine::Button>& button, StoreType page) {
    AddTap(button.Object(), this, [page] {
      PlaySound(GameFrame::AudioDefine::click);
      Screens::OpenStore(page);
    });
  };
  leadTo(btnGoEnergy, StoreType::EnergyStore);
  leadTo(btnGoStone, StoreType::StoneStore);
  leadTo(btnGoGold, StoreType::GoldStore);
  leadTo(btnVIP, StoreType::VIPStore);
  AddTap(btnSetting.Object(), this, [] { Screens::Open("SettingUI"); });
  changed_ = GameFrame::MsgDispatcher::Subscribe("UI_RefreshPlayerCurrency",
                                                 [this] { GameFunUI_RefreshPlayerInfo(); });
  GameFunUI_RefreshPlayerInfo();
}

void Top_UserInfoUI::VisibleImp(bool value) {
  BaseUI::VisibleImp(value);
  if (value) GameFunUI_RefreshPlayerInfo();
}

void Top_UserInfoUI::GameFunUI_RefreshPlayerInfo() {
  if (!textGold || !textStone || !textEnergy) return;
  const auto& player = Model<Player::PlayerManager>();
  textGold->SetText(std::to_string(player.PlayerGold()));
  textStone->SetText(std::to_string(player.PlayerStone()));
  textEnergy->SetText(player.ShowPlayerEnergyText());
}

void Top_UserInfoUI::Dispose() {
  changed_.End();
  BaseUI::Dispose();
}

}  // namespace Proj_Pvlo::UI
