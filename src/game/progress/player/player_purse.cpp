// The player's purse: what is there, what it pays and gets, and what reports tell of it.
#include "framework/core/storage/data_manager.h"
#include "framework/core/text/clog.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/player/item_lookup.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/player/received_rewards.h"
#include "sdk/report/report_manager.h"

namespace Proj_Pvlo::Player {

namespace {

namespace Records = KRMSDK::NewReport::JsonProperties;

// Without a PlayerManager model there is nothing to charge, and the purse lets payments pass.
bool HasAccount() {
  return GameFrame::DataManagerPool::Instance().GetModel<PlayerManager>() != nullptr;
}

// Fills the fields that cost and get reports share. The count is read from the account at this
// moment, so the change must be made first: paying 30 out of 100 reports a number of 30 and a
// count of 70.
template <class Record>
std::shared_ptr<Record> ItemReport(const GameRewardData& items, const Reason& reason) {
  auto report = KRMSDK::ReportManager::Instance().GetNewReportJsonData<Record>();
  report->item_id = items.itemId;
  report->item_number = items.itemCount;
  report->item_count = Data<PlayerManager>().ItemCount(items.itemId);
  report->mode_level = reason.level;
  report->activity_name = reason.activity;
  report->activity_mode = reason.mode;
  report->activity_param = reason.param;
  return report;
}

}  // namespace

bool PlayerControl::CheckItemCount(int itemId, int usedCount) const {
  const PlayerItemData* const item = Data<PlayerManager>().playerItemDatas.Find(itemId);
  // An item that the account doesn't know fails even for a count of 0.
  return item && item->itemCount >= usedCount;
}
bool PlayerControl::CheckGold(int value) const {
  return CheckItemCount(ItemLookup::ItemId_Gold(), value);
}
bool PlayerControl::CheckStone(int value) const {
  return CheckItemCount(ItemLookup::ItemId_Stone(), value);
}
bool PlayerControl::CheckEnergy(int value) const {
  return CheckItemCount(ItemLookup::ItemId_Energy(), value);
}

void PlayerControl::AddItemCount(int itemId, int count) {
  PlayerItemData* const item = Data<PlayerManager>().playerItemDatas.Find(itemId);
  // An unknown id is logged and changes nothing; no message goes out either.
  if (!item) return GameFrame::CLog::Error("加道具失败, 未找到道具id: " + std::to_string(itemId));
  // There is no lower bound here, so a count taken without a check can drop below zero. Nothing is
  // saved; that is left to the caller.
  item->itemCount += count;
  Msg::UI_RefreshPlayerCurrency.Send();
  // Carries the change and not the new total.
  if (itemId == ItemLookup::ItemId_Exp()) Msg::PlayerExpGained.Send(count);
}
void PlayerControl::ChangeGold(int value) {
  AddItemCount(ItemLookup::ItemId_Gold(), value);
}
void PlayerControl::ChangeStone(int value) {
  AddItemCount(ItemLookup::ItemId_Stone(), value);
}
void PlayerControl::ChangeEnergy(int value) {
  AddItemCount(ItemLookup::ItemId_Energy(), value);
}
void PlayerControl::ChangeExp(int value) {
  AddItemCount(ItemLookup::ItemId_Exp(), value);
}

bool PlayerControl::CanPay(ItemGetType currency, int amount) const {
  // Must come before the item lookup: videos and money have no item, and the 0 they get there
  // would refuse them.
  if (currency == ItemGetType::Ad_Count || currency == ItemGetType::Purchasing || !HasAccount()) return true;
  const int itemId = ItemLookup::ItemIdOf(currency);
  return itemId != 0 && CheckItemCount(itemId, amount);
}

bool PlayerControl::CanPayOrPrompt(ItemGetType currency, int amount) const {
  if (CanPay(currency, amount)) return true;
  // Stones lead to their own store, and whatever else falls short leads to the gold store.
  Screens::OpenGetCurrency(currency == ItemGetType::Stone_Count ? StoreType::StoneStore
                                                                : StoreType::GoldStore);
  return false;
}

void PlayerControl::ShowStoreType(StoreType type) const {
  Screens::OpenInFront("Store_Ver1_3_UI", {type});
}

void PlayerControl::ChangeCurrency(ItemGetType currency, int value) {
  // Ways to pay without an item give 0 and end here, so Pay can call this for a video or money as
  // well.
  if (const int itemId = ItemLookup::ItemIdOf(currency)) AddItemCount(itemId, value);
}

bool PlayerControl::Pay(ItemGetType currency, int amount, const Reason& reason) {
  // Neither charges nor reports without an account, since both need the item counts.
  if (!HasAccount()) return true;
  if (!CanPayOrPrompt(currency, amount)) return false;
  // Before the report, which tells what is left. The amount is positive in the call and in the
  // report, and only the change to the account is negative.
  ChangeCurrency(currency, -amount);
  KRMSDK::ReportManager::Instance().NewReport_item_cost(
      ItemReport<Records::item_cost>({ItemLookup::ItemIdOf(currency), amount}, reason));
  return true;
}

void PlayerControl::Give(const GameRewardData& reward, const Reason& reason) {
  // Before the report, so that its count includes the reward.
  AddItemCount(reward.itemId, reward.itemCount);
  ReportGet(reward, reason);
}

void PlayerControl::ReportGet(const GameRewardData& reward, const Reason& reason) const {
  // Reads the account without changing it, so a caller that adds items by another way should do so
  // first.
  KRMSDK::ReportManager::Instance().NewReport_item_get(ItemReport<Records::item_get>(reward, reason));
}

void PlayerControl::SettleRewards(const std::vector<GameRewardData>& rewardDatas) {
  for (const GameRewardData& reward : rewardDatas) AddItemCount(reward.itemId, reward.itemCount);
  // One save covers the whole list, and it comes before the rewards are shown.
  SavePlayer();
  ReceivedRewards::Show(rewardDatas);
}

void PlayerControl::SettleRepeatReward() {
  const SettingConfig& setting = SystemTables::Instance().settingConfig;
  SettleRewards({{setting.RepeatReward_AddItemId, setting.RepeatReward_AddItemCount}});
}

bool PlayerControl::CheckProductsCost(const GameFrame::OrderedMap<int, int>& purchaseItemIds,
                                      ItemGetType costType, bool showGetCurrencyUI) {
  int cost = 0;
  // Adds up the whole basket before asking, because products checked one by one could each be
  // payable while their sum is not. Two at 100 and one at 50 cost 250, which 200 gold can't pay.
  for (const auto& [productId, count] : purchaseItemIds) {
    const GameProductConfig* const product = ItemTables::Instance().dicGameProduct.Find(productId);
    // Products that are unknown or sold for another currency are left out of the sum and don't
    // make the check fail.
    if (product && product->getType == static_cast<int>(costType))
      cost += ItemLookup::PriceOf(*product) * count;
  }
  return showGetCurrencyUI ? CanPayOrPrompt(costType, cost) : CanPay(costType, cost);
}

}  // namespace Proj_Pvlo::Player
