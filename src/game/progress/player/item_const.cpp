/*
 * Finds the items and products that the game itself needs by searching the tables for their kind,
 * so their ids need not be written into the code. It also turns reward rows into pairs of item and
 * count and puts rewards and durations into readable form. The lookups keep no results and search
 * again on every call.
 */
#include "game/progress/player/item_const.h"

#include <algorithm>

#include "engine/scene/scene_object.h"
#include "engine/ui/graphic.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/random_helper.h"
#include "framework/lang/lang_module.h"
#include "game/config/tables/config_mgr.h"
#include "game/config/tables/game_define.h"
#include "game/progress/items/game_product.h"

namespace Proj_Pvlo {

namespace {

using GameFrame::CLog;
using GameFrame::Utility::Text;

// These match the funType positions used by the item factory.
enum FunType { kCurrency = 0, kSubscription = 3 };

const ConfigMgr& Tables() {
  return ConfigMgr::Instance();
}

// The first item of its kind stands for all of them; the check of the tables sees to it that there is one.
int FirstItem(int funType, int itemType) {
  const auto& items = Tables().dicGameItem;
  for (const auto& [id, item] : items)
    if (item.funType == funType && item.itemType == itemType) return id;
  // Without a match the first row of the table stands in; 0 comes back only when the table is
  // empty.
  return items.empty() ? 0 : items.begin()->first;
}

// Store, item and payment by video must all match. The first such product wins, and 0 means that
// there is none.
int ByVideo(StoreType store, int itemId) {
  for (const auto& [id, product] : Tables().dicGameProduct) {
    if (product.storeType == static_cast<int>(store) && product.itemId == itemId &&
        product.getType == static_cast<int>(ItemGetType::Ad_Count))
      return id;
  }
  return 0;
}

// The table holds a language key, which is translated here. An unknown item gives an empty text.
std::string NameOf(int itemId) {
  const GameItemConfig* const item = Tables().dicGameItem.Find(itemId);
  return item ? GameFrame::Lang{item->name}.Value() : "";
}

std::string IconOf(int itemId) {
  const GameItemConfig* const item = Tables().dicGameItem.Find(itemId);
  return item ? item->icon : "";
}

}  // namespace

int ItemConst::ItemId_Gold() {
  return FirstItem(kCurrency, 0);
}
int ItemConst::ItemId_Stone() {
  return FirstItem(kCurrency, 1);
}
int ItemConst::ItemId_Energy() {
  return FirstItem(kCurrency, 2);
}
int ItemConst::ItemId_EnergyUp() {
  return FirstItem(kCurrency, 3);
}
int ItemConst::ItemId_Exp() {
  return FirstItem(kCurrency, 4);
}
int ItemConst::Subscribe_AdvanceVer_ItemId() {
  return FirstItem(kSubscription, 0);
}
int ItemConst::Subscribe_AdvanceVerFree_Id() {
  // The order of this list decides: its first product is taken, or 0 if the subscription is not
  // sold at all.
  const auto products = Tables().GetProductConfigsByItemId(Subscribe_AdvanceVer_ItemId());
  return products.empty() ? 0 : products.front()->id;
}

int ItemConst::ProductId_GoldByAD() {
  return ByVideo(StoreType::GoldStore, ItemId_Gold());
}
int ItemConst::ProductId_StoreByAD() {
  return ByVideo(StoreType::StoneStore, ItemId_Stone());
}
int ItemConst::ProductId_EnergyByAD() {
  return ByVideo(StoreType::EnergyStore, ItemId_Energy());
}

std::string ItemConst::lang_gold() {
  return NameOf(ItemId_Gold());
}
std::string ItemConst::lang_stone() {
  return NameOf(ItemId_Stone());
}
std::string ItemConst::lang_energy() {
  return NameOf(ItemId_Energy());
}
std::string ItemConst::icon_gold() {
  return IconOf(ItemId_Gold());
}
std::string ItemConst::icon_stone() {
  return IconOf(ItemId_Stone());
}

// Only a pair carries a count: {7, 20} means 20 of item 7, while {7} gives item 7 with a count of
// 0. An empty list is logged and gives a zeroed reward.
GameRewardData ItemConst::GetRewardDataByInts(const std::vector<int>& values) {
  if (values.empty()) {
    CLog::Error("奖励配置数组错误");
    return {};
  }
  return {values[0], values.size() == 2 ? values[1] : 0};
}

// Gives one entry per row, in the order of the rows. Repeated items are not merged;
// PackageItem_AutoOpen::GetItemInfo does that for itself.
std::vector<GameRewardData> ItemConst::RangeReward(const std::vector<GameRewardConfig>& rewardConfigs) {
  std::vector<GameRewardData> rewards;
  for (const GameRewardConfig& row : rewardConfigs) {
    // Both limits are widened to 64 bits before 1 is added, since an int holding 2147483647 would
    // overflow.
    const int64_t count =
        GameFrame::RandomHelper::Range(int64_t{row.itemCountMin}, int64_t{row.itemCountMax} + 1);
    rewards.push_back({row.itemId, static_cast<int>(count)});
  }
  return rewards;
}

void ItemConst::ShowReward(const GameRewardData& data, engine::Image* icon, engine::Text* count,
                           engine::Text* name) {
  const GameItemConfig* const item = Tables().dicGameItem.Find(data.itemId);
  // An unknown item leaves all controls as they were.
  if (!item) return CLog::Error(Text::Format("奖励配置了错误的道具id {0}", data.itemId));
  if (icon) icon->sprite = engine::Sprites::Get("PublicIcon/" + item->icon);
  if (count) {
    // A count of 1 or less is not written out. The parent object is hidden with it, so that no
    // empty label stays behind, and shown again for larger counts because controls may be reused.
    const bool isMany = data.itemCount > 1;
    count->SetText(isMany ? std::to_string(data.itemCount) : "");
    if (auto* label = count->Object()->Parent()) label->SetActive(isMany);
  }
  // Passes the language key, not the translated text that NameOf would give.
  if (name) name->SetKey(item->name);
}

std::string ItemConst::GetTimeStrBySecond(int seconds) {
  if (seconds <= 0) return "";
  // Rounds up to whole hours, so 1 second still shows as one hour. Adding after the division
  // avoids overflow for large values.
  const int hours = seconds / 3600 + (seconds % 3600 != 0);
  std::string text;
  // Each part brings its own leading space, and a part that would be zero is left out. 100000
  // seconds round up to 28 hours, shown as 1 day and 4 hours; 86399 round up to 24, shown as 1 day
  // alone.
  if (hours >= 24) text += Text::Format(" {0} {1}", hours / 24, GameFrame::Lang{"base.time.day"}.Value());
  if (hours % 24) text += Text::Format(" {0} {1}", hours % 24, GameFrame::Lang{"base.time.hour"}.Value());
  return text;
}

}  // namespace Proj_Pvlo
