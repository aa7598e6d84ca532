/*
 * Answers questions about the subscription from the item data that PlayerManager holds, and
 * announces its changes to the screens.
 */
#include "game/progress/player/iap_manager.h"

#include "game/progress/account/player_messages.h"
#include "game/progress/player/item_lookup.h"
#include "game/progress/player/player_manager.h"

namespace Proj_Pvlo {

bool IapManager::GetSubscribe_AdvanceVer_State() const {
  return Data<Player::PlayerManager>().ItemCount(ItemLookup::Subscribe_AdvanceVer_ItemId()) > 0;
}

bool IapManager::GetSubscribe_AdvanceVer_Used() const {
  const auto* const item =
      Data<Player::PlayerManager>().playerItemDatas.Find(ItemLookup::Subscribe_AdvanceVer_ItemId());
  // An expired subscription may keep its count, so the remaining time has to be checked as well.
  return item && item->itemCount > 0 && item->holdTime > 0;
}

bool IapManager::IsSubscribeUnlockMusic(int musicId) const {
  return GetSubscribe_AdvanceVer_Used() &&
         Data<Player::PlayerManager>().playerMusicDatas.ContainsKey(musicId);
}

// Changes no song data: access follows from IsSubscribeUnlockMusic, and the message only makes the
// list refresh.
void IapManager::UnlockAllMusic() {
  Msg::ChapterUI_RefreshLevelMusics.Send({});
}

void IapManager::LockAllMusic() {
  Msg::ChapterUI_RefreshLevelMusics.Send({});
  Msg::Iap_LockAllMusic.Send();
}

}  // namespace Proj_Pvlo
