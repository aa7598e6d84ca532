/*
 * Looks up how items are named and pictured for the screens, and turns table values into rewards.
 * It keeps no state: the methods read ItemTables and get their texts through the language module.
 * An id without a row gives an empty name or icon, while ShowReward logs it and leaves its
 * controls as they were.
 */
#include "game/progress/items/item_const.h"

#include <algorithm>

#include "engine/scene/scene_object.h"
#include "engine/ui/graphic.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/random_helper.h"
#include "framework/lang/lang_module.h"

namespace Proj_Pvlo {

namespace {

using GameFrame::CLog;
using GameFrame::Utility::Text;

const ItemTables& Tables() {
  return ItemTables::Instance();
}

std::string NameOf(int itemId) {
  const GameItemConfig* const item = Tables().dicGameItem.Find(itemId);
  return item ? GameFrame::Lang{item->name}.Value() : "";
}

}  // namespace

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
  return IconOf(ItemGetType::Gold_Count);
}
std::string ItemConst::icon_stone() {
  return IconOf(ItemGetType::Stone_Count);
}

std::string ItemConst::IconOf(ItemGetType currency) {
  const GameItemConfig* const item = Tables().dicGameItem.Find(ItemIdOf(currency));
  return item ? item->icon : "";
}

std::string ItemConst::ProductName(const GameProductConfig& productConfig) {
  const auto* const texts = GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  // The item's name and count fill the places in the product's own text.
  return texts->GetFormat(productConfig.name, NameOf(productConfig.itemId), productConfig.itemCount);
}

GameRewardData ItemConst::GetRewardDataByInts(const std::vector<int>& values) {
  if (values.empty()) {
    CLog::Error("奖励配置数组错误");
    return {};
  }
  // A count is read only from a list of exactly two: {5, 3} is three of item 5, while {5} has
  // count 0.
  return {values[0], values.size() == 2 ? values[1] : 0};
}

std::vector<GameRewardData> ItemConst::RangeReward(const std::vector<GameRewardConfig>& rewardConfigs) {
  std::vector<GameRewardData> rewards;
  for (const GameRewardConfig& row : rewardConfigs) {
    // The upper bound is one past itemCountMax, added in 64 bits because the largest int would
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
  if (!item) return CLog::Error(Text::Format("奖励配置了错误的道具id {0}", data.itemId));
  if (icon) icon->sprite = engine::Sprites::Get("PublicIcon/" + item->icon);
  if (count) {
    // One piece or none shows no number, and the parent of the count is hidden with it.
    const bool isMany = data.itemCount > 1;
    count->SetText(isMany ? std::to_string(data.itemCount) : "");
    if (auto* label = count->Object()->Parent()) label->SetActive(isMany);
  }
  if (name) name->SetKey(item->name);
}

std::string ItemConst::GetTimeStrBySecond(int seconds) {
  if (seconds <= 0) return "";
  // Begun hours count in full: 3601 seconds are 2 hours.
  const int hours = seconds / 3600 + (seconds % 3600 != 0);
  std::string text;
  // 90000 seconds are 25 hours, told as 1 day 1 hour; 86400 leave no hours over, so only the day
  // is told.
  if (hours >= 24) text += Text::Format(" {0} {1}", hours / 24, GameFrame::Lang{"base.time.day"}.Value());
  if (hours % 24) text += Text::Format(" {0} {1}", hours % 24, GameFrame::Lang{"base.time.hour"}.Value());
  return text;
}

}  // namespace Proj_Pvlo
