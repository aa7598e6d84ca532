/*
 * Puts the numbers for energy, stones and gold into a screen's texts and sends a tap on the button
 * beside each to the matching store page. Show connects the buttons and the currency message, and
 * from then on the message leads to Refresh. The listener holds `this`, so the purse must live as
 * long as its owner listens.
 */
#include "game/ui/common/purse.h"

#include <string>

#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/item_lookup.h"
#include "game/progress/player/player_manager.h"

namespace Proj_Pvlo::UI {

Purse::Purse(GameFrame::UIObject* owner)
    : owner_(owner),
      textEnergy(owner, "textEnergy"),
      textStone(owner, "textStone"),
      textGold(owner, "textGold"),
      btnGoEnergy(owner, "btnGoEnergy"),
      btnGoStone(owner, "btnGoStone"),
      btnGoGold(owner, "btnGoGold") {}

void Purse::Show(const std::function<void(StoreType)>& wantsMore) {
  owner_->OnTap(btnGoEnergy, [wantsMore] { wantsMore(StoreType::EnergyStore); });
  owner_->OnTap(btnGoStone, [wantsMore] { wantsMore(StoreType::StoneStore); });
  owner_->OnTap(btnGoGold, [wantsMore] { wantsMore(StoreType::GoldStore); });
  owner_->Listen(Msg::UI_RefreshPlayerCurrency, [this] { Refresh(); });
  // The message tells only of later changes, so the present numbers are drawn once here.
  Refresh();
}

void Purse::Refresh() {
  // All three or nothing: if one text is absent, the other two keep what they show.
  if (!textGold || !textStone || !textEnergy) return;
  const auto& player = Data<Player::PlayerManager>();
  textGold->SetText(std::to_string(player.PlayerGold()));
  textStone->SetText(std::to_string(player.PlayerStone()));
  textEnergy->SetText(player.ShowPlayerEnergyText());
}

const engine::SceneObject* Purse::IconOf(int itemId) const {
  // An id that is none of the three gives null, and the parent is then never asked for.
  const engine::SceneObject* const count = itemId == ItemLookup::ItemId_Gold()     ? textGold.Object()
                                           : itemId == ItemLookup::ItemId_Stone()  ? textStone.Object()
                                           : itemId == ItemLookup::ItemId_Energy() ? textEnergy.Object()
                                                                                   : nullptr;
  return count ? count->Parent()->Child("icon") : nullptr;
}

}  // namespace Proj_Pvlo::UI
