/*
 * Answers lookups on the item, product and reward tables. An item is found directly by its id,
 * while products and rewards are scanned for a matching itemId or rewardType. The reward lookup
 * also draws: it gathers the matching rows in a pool, lets RandomHelper thin the pool when it
 * holds more than the wanted count, and returns copies of the rows left.
 */
#include "game/config/tables/item_tables.h"

#include "framework/core/text/clog.h"
#include "framework/core/text/random_helper.h"

namespace Proj_Pvlo {

using GameFrame::CLog;

namespace {

// Rewards are drawn by weight.
struct WeighedReward : GameFrame::RandomObject {
  const GameRewardConfig* config = nullptr;
};

}  // namespace

const GameItemConfig* ItemTables::GetItemConfigById(int id) const {
  const GameItemConfig* item = dicGameItem.Find(id);
  // Logging does not end the lookup: the null pointer still goes back to the caller, who has to
  // test it before use.
  if (!item) CLog::Error("查找物品id " + std::to_string(id) + " 错误");
  return item;
}

std::vector<const GameProductConfig*> ItemTables::GetProductConfigsByItemId(int itemId) const {
  std::vector<const GameProductConfig*> products;
  for (const auto& [id, product] : dicGameProduct)
    if (product.itemId == itemId) products.push_back(&product);
  return products;
}

std::vector<GameRewardConfig> ItemTables::GetRewardConfigsByRewardTypeId(int rewardTypeId,
                                                                         int RandomCount) const {
  std::vector<WeighedReward> pool;
  for (const auto& [id, reward] : dicGameReward) {
    if (reward.rewardType != rewardTypeId) continue;
    WeighedReward entry;
    // Weight is inherited from RandomObject, and config points at the table's row, so no reward is
    // copied before the draw has settled which ones are needed.
    entry.Weight = reward.weight;
    entry.config = &reward;
    pool.push_back(entry);
  }
  if (pool.empty()) CLog::Error("奖池类型id " + std::to_string(rewardTypeId) + " 没有任何奖励配置");
  // With 3 matching rows and a RandomCount of 5 there is no draw: all 3 come back whatever their
  // weights, so the result can be shorter than asked for. A draw without a value becomes an empty
  // list.
  if (static_cast<int>(pool.size()) > RandomCount)
    pool = GameFrame::RandomHelper::GetRandomWeight(pool, RandomCount).value_or(std::vector<WeighedReward>());
  std::vector<GameRewardConfig> rewards;
  for (const WeighedReward& entry : pool) rewards.push_back(*entry.config);
  return rewards;
}

}  // namespace Proj_Pvlo
