#pragma once

#include <memory>
#include <vector>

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
  // What AddItem is going to grant; parcels draw it.
  virtual std::vector<GameRewardData> GetItemInfo(int count);
  // Grants as many as were bought.
  void Use() { AddItem(ItemParam); }

  const GameItemConfig ItemConfig;
  const int ItemParam;
};

// Makes item objects by item id. Each kind of item, the funType and itemType of its row, has a class.
class FactoryBase {
 public:
  explicit FactoryBase(int itemId);
  // None, with an error line, for an unknown item or kind.
  std::shared_ptr<ItemBase> Produce(int param = 0) const;

  template <class Item>
  static void Add(int funType, int itemType) {
    Add(funType, itemType, [](const GameItemConfig& config, int param) -> std::shared_ptr<ItemBase> {
      return std::make_shared<Item>(config, param);
    });
  }

 private:
  using Maker = std::shared_ptr<ItemBase> (*)(const GameItemConfig& config, int param);
  static void Add(int funType, int itemType, Maker make);

  const GameItemConfig* config_;
};

}  // namespace Proj_Pvlo
