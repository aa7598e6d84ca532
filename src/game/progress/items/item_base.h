#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "framework/core/modules/registry.h"
#include "game/config/tables/item_tables.h"
#include "game/progress/player/reward_data.h"

namespace Proj_Pvlo {

// An item on its way to the player: FactoryBase(id).Produce()->AddItem(count) gives it.
class ItemBase {
 public:
  ItemBase(const GameItemConfig& config, int param) : ItemConfig(config), ItemParam(param) {}
  virtual ~ItemBase() = default;

  // Grants and shows it.
  virtual void AddItem(int count);
  // The same as the reward of an activity, which offers something for a video beside it.
  void AddReward(int count, const ActivityRewardReport& video);
  // What AddItem is going to grant; parcels draw it.
  virtual std::vector<GameRewardData> GetItemInfo(int count);
  // Grants as many as were bought.
  void Use() { AddItem(ItemParam); }

  const GameItemConfig ItemConfig;
  const int ItemParam;
};

// The classes of items by the funType and itemType of their rows.
using ItemRegistry = GameFrame::Registry<std::pair<int, int>, ItemBase, const GameItemConfig&, int>;

// Makes item objects by item id.
class FactoryBase {
 public:
  explicit FactoryBase(int itemId);
  // None, with an error line, for an unknown item or kind.
  std::shared_ptr<ItemBase> Produce(int param = 0) const;

 private:
  const GameItemConfig* config_;
};

}  // namespace Proj_Pvlo
