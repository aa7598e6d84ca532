/*
 * Gives the items that do more than raise a number their behaviour, and registers a class for each
 * pair of kind and type with ItemRegistry. AddItem is the way in. A package draws its contents
 * through GetItemInfo and settles them as ordinary rewards. Icons, frames, songs and scenes look
 * first whether the player owns them, and then either settle a repeat reward or unlock. The
 * subscription is only marked as bought by AddItem; its remaining time comes in through
 * SetSubscribeResult.
 */
#include "game/progress/items/item_kinds.h"

#include <algorithm>

#include "framework/core/data/ordered_map.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/items/iap_control.h"
#include "game/progress/items/item_const.h"
#include "game/progress/player/iap_manager.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/player/received_rewards.h"
#include "game/progress/player/vip_manager.h"
#include "game/progress/skins/skin_manager.h"
#include "game/progress/user/user_info_manager.h"

namespace Proj_Pvlo {

namespace {

using Player::PlayerControl;

// A double, so that the products below are finished in floating point and cut to whole seconds
// only by the cast.
constexpr double kHour = 3600;

// Count lengthens the time instead of giving several pieces: 24 hours with a count of 2 make
// 172800 seconds. The result must fit into an int.
int EffectSeconds(const GameItemConfig& item, int count) {
  return static_cast<int>(item.effectHours * count * kHour);
}

// `entries`: the icons or frames of the player's profile.
template <class Entries, class Unlock>
void GiveProfilePicture(const GameItemConfig& item, int count, const Entries& entries, Unlock unlock) {
  // An id that `entries` lacks ends here, with no unlock, no substitute and no pop-up. A picture
  // that is already unlocked gets the repeat reward, and its time is not extended.
  const auto* const owned = entries.Find(item.paramInt);
  if (!owned) return;
  if (owned->isUnlock) return PlayerControl::I().SettleRepeatReward();
  unlock(item.paramInt, EffectSeconds(item, count));
  // Shows one piece whatever the count was, since the count has gone into the seconds.
  ReceivedRewards::Show({{item.id, 1}});
}

}  // namespace

void RegisterItemKinds() {
  // Types 0 to 4 of the currencies are the same five that ItemConst looks up, from gold to
  // experience.
  for (int type = 0; type < 5; ++type) {
    ItemRegistry::Add<ItemBase>({ItemKind::Currency, type});
    ItemRegistry::Add<LevelItem>({ItemKind::LevelItem, type});
  }
  ItemRegistry::Add<SystemItem_VIP>({ItemKind::SystemItem, 0});
  ItemRegistry::Add<SubscribeItem_AdvanceVer>({ItemKind::Subscription, 0});
  ItemRegistry::Add<PackageItem_AutoOpen>({ItemKind::Package, 0});
  ItemRegistry::Add<UserItem_UserIcon>({ItemKind::UserItem, 0});
  ItemRegistry::Add<UserItem_UserIconFrame>({ItemKind::UserItem, 1});
  ItemRegistry::Add<UserItem_Music>({ItemKind::UserItem, 2});
  ItemRegistry::Add<UserItem_SkinScene>({ItemKind::UserItem, 3});
}

bool LevelItem::TriggerLevelItem() {
  // Refusing at zero keeps the count from being taken below it.
  if (useCount_ < 1) return false;
  --useCount_;
  return true;
}

void LevelItem::RebackLevelItem() {
  // The price comes back only while no use has been spent. With 3 bought, one TriggerLevelItem
  // leaves 2, which no longer equals ItemParam, so nothing is refunded. Clearing the count
  // afterwards makes a second call refund nothing.
  if (useCount_ == ItemParam && useCount_ > 0) PlayerControl::I().ChangeCurrency(currency, price);
  useCount_ = 0;
}

void SystemItem_VIP::AddItem(int count) {
  // A row without a positive effectHours counts as one day per piece: a count of 2 then adds 48
  // hours, or 172800 seconds.
  const double hours = ItemConfig.effectHours > 0 ? ItemConfig.effectHours : 24;
  Data<VIPManager>().AddVIP(static_cast<int>(hours * count * kHour));
  PlayerControl::I().ReportGet({ItemConfig.id, count}, {"VIP"});
  ReceivedRewards::Show({{ItemConfig.id, count}});
}

void SubscribeItem_AdvanceVer::AddItem(int) {
  auto* const item = Data<Player::PlayerManager>().playerItemDatas.Find(ItemConfig.id);
  if (!item) return;
  // Set, not added to, so that buying again does not pile up. holdTime is left alone: after a
  // first purchase GetSubscribe_AdvanceVer_State is true, but GetSubscribe_AdvanceVer_Used waits
  // for SetSubscribeResult.
  item->itemCount = 1;
  IapControl::I().CheckAllSubscribeProduct();
}

void SubscribeItem_AdvanceVer::SetSubscribeResult(int holdTime) {
  auto* const item = Data<Player::PlayerManager>().playerItemDatas.Find(ItemConfig.id);
  if (!item) return;
  if (holdTime > 0) {
    item->itemCount = 1;
    // Stored before the messages go out, because listeners that ask GetSubscribe_AdvanceVer_Used
    // must already find the time there.
    item->holdTime = holdTime;
    Msg::Subscribe_AdvanceVerUI_RefreshSubInfo.Send();
    Data<IapManager>().UnlockAllMusic();
  } else if (item->holdTime > 0) {
    // Reached only if time was still noted, so a repeated result of 0 does not end the same
    // subscription twice.
    item->EndHold();
  }
}

void SubscribeItem_AdvanceVer::Disabled() {
  Msg::Subscribe_AdvanceVerUI_RefreshSubInfo.Send();
  Data<IapManager>().LockAllMusic();
  IapControl::I().CheckAllSubscribeProduct();  // the store may have renewed it
}

void PackageItem_AutoOpen::AddItem(int count) {
  // GetItemInfo draws at random on each call. The list has to be taken once and handed on; asking
  // again would give other contents.
  auto rewards = GetItemInfo(count);
  std::stable_sort(rewards.begin(), rewards.end(),
                   [](const GameRewardData& a, const GameRewardData& b) { return a.itemId < b.itemId; });
  PlayerControl::I().SettleRewards(rewards);
}

std::vector<GameRewardData> PackageItem_AutoOpen::GetItemInfo(int count) {
  // Sums up by item, so that two packages holding 5 and 7 of the same item yield one entry of 12.
  // Each package gets its own draw.
  GameFrame::OrderedMap<int, int> counts;
  for (int i = 0; i < count; ++i) {
    const auto drawn = ItemTables::Instance().GetRewardConfigsByRewardTypeId(ItemConfig.paramInt, 1);
    for (const GameRewardData& reward : ItemConst::RangeReward(drawn))
      counts[reward.itemId] += reward.itemCount;
  }
  std::vector<GameRewardData> rewards;
  for (const auto& [itemId, sum] : counts) rewards.push_back({itemId, sum});
  return rewards;
}

void UserItem_UserIcon::AddItem(int count) {
  auto& profile = Data<UserInfo::UserInfoManager>();
  GiveProfilePicture(ItemConfig, count, profile.UserIconDatas,
                     [&profile](int id, int seconds) { profile.UnlockUserIcon(id, seconds); });
}

void UserItem_UserIconFrame::AddItem(int count) {
  auto& profile = Data<UserInfo::UserInfoManager>();
  GiveProfilePicture(ItemConfig, count, profile.UserIconFrameDatas,
                     [&profile](int id, int seconds) { profile.UnlockUserIconFrame(id, seconds); });
}

void UserItem_Music::AddItem(int) {
  const auto* const song = Data<Player::PlayerManager>().playerMusicDatas.Find(ItemConfig.paramInt);
  // A song without an entry counts as not owned and goes on to UnlockMusic, unlike an unknown icon
  // or frame, which is dropped.
  if (song && song->isUnLock)
    PlayerControl::I().SettleRepeatReward();
  else
    PlayerControl::I().UnlockMusic(ItemConfig.paramInt);
}

void UserItem_SkinScene::AddItem(int count) {
  auto& skins = Data<Skin::SkinManager>();
  const auto* const skin = skins.Skin_SceneDatas.Find(ItemConfig.paramInt);
  // A scene without an entry is treated as not owned. Below one hour the unlock carries no time;
  // from one hour up, count multiplies it, so 24 hours twice give 172800 seconds.
  if (skin && skin->isUnlock)
    PlayerControl::I().SettleRepeatReward();
  else if (ItemConfig.effectHours < 1)
    skins.UnlockSkinScene(ItemConfig.paramInt);
  else
    skins.UnlockSkinSceneLimit(ItemConfig.paramInt, EffectSeconds(ItemConfig, count));
}

}  // namespace Proj_Pvlo
