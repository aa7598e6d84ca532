#pragma once

#include <memory>

#include "game/config/tables/item_tables.h"
#include "game/progress/items/item_base.h"

namespace Proj_Pvlo {

namespace Player {
struct Reason;
}

// Something that a store offers. Callers ask CheckBuy, then Buy, then Use the GameItem; what is paid with
// money is given by the confirmed purchase instead.
class GameProductBase {
 public:
  GameProductBase(const GameProductConfig& config, int count, std::shared_ptr<ItemBase> item)
      : ProductConfig(config), ProductCount(count), GameItem(std::move(item)) {}

  // Whether it can be had now. When gold or stones are short it leads the player to the store.
  bool CheckBuy() const;
  // Takes the price and counts limited products. For money it only asks the device's store.
  void Buy() const;
  // As a store does it: also gives the item, and reports it. What costs money comes when it is paid.
  void BuyAndUse() const;
  // The money has arrived.
  void DeliverPaid() const;

  const GameProductConfig ProductConfig;
  const int ProductCount;
  const std::shared_ptr<ItemBase> GameItem;

 private:
  int Cost() const;
  void CountPurchase() const;
  void Give() const;
  Player::Reason Why() const;
};

}  // namespace Proj_Pvlo
