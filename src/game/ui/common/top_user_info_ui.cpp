#include "game/ui/common/top_user_info_ui.h"

#include "game/config/shared/screens.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/item_lookup.h"
#include "game/progress/player/player_manager.h"

namespace Proj_Pvlo::UI {

void Top_UserInfoUI::Awake() {
  OnTap(btnGoEnergy, [] { Screens::OpenStore(StoreType::EnergyStore); });
  OnTap(btnGoStone, [] { Screens::OpenStore(StoreType::StoneStore); });
  OnTap(btnGoGold, [] { Screens::OpenStore(StoreType::GoldStore); });
  OnTap(btnVIP, [] { Screens::OpenStore(StoreType::VIPStore); });
  OnTap(btnSetting, AudioDefine::none, [] { Screens::Open("SettingUI"); });
  Listen(Msg::UI_RefreshPlayerCurrency, [this] { GameFunUI_RefreshPlayerInfo(); });
  GameFunUI_RefreshPlayerInfo();
}

void Top_UserInfoUI::VisibleImp(bool value) {
  BaseUI::VisibleImp(value);
  if (value) GameFunUI_RefreshPlayerInfo();
}

const engine::SceneObject* Top_UserInfoUI::PurseOf(int itemId) const {
  const engine::SceneObject* const count = itemId == ItemLookup::ItemId_Gold()     ? textGold.Object()
                                           : itemId == ItemLookup::ItemId_Stone()  ? textStone.Object()
                                           : itemId == ItemLookup::ItemId_Energy() ? textEnergy.Object()
                                                                                   : nullptr;
  return count ? count->Parent()->Child("icon") : nullptr;
}

void Top_UserInfoUI::GameFunUI_RefreshPlayerInfo() {
  if (!textGold || !textStone || !textEnergy) return;
  const auto& player = Data<Player::PlayerManager>();
  textGold->SetText(std::to_string(player.PlayerGold()));
  textStone->SetText(std::to_string(player.PlayerStone()));
  textEnergy->SetText(player.ShowPlayerEnergyText());
}

}  // namespace Proj_Pvlo::UI
