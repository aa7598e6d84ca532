#pragma once

#include <functional>
#include <memory>

#include "framework/core/data/ordered_map.h"
#include "game/config/tables/game_define.h"
#include "game/config/tables/level_item_base.h"

namespace Proj_Pvlo {
struct GameProductConfig;
}

namespace Proj_Pvlo::Touch {

// What a player pays during a level; the player's account fills it. What is empty costs nothing and gives
// nothing.
struct LevelShop {
  struct Payment {
    int itemId = 0;   // of the currency
    int balance = 0;  // afterwards
  };
  std::function<Payment(ItemGetType currency, int amount)> pay;
  // Whether all products (id → count) of this currency can be paid together; tells the player when not.
  std::function<bool(const GameFrame::OrderedMap<int, int>& products, ItemGetType currency)> canPay;
  // Buys one; none when it is refused.
  std::function<std::shared_ptr<LevelItemBase>(const GameProductConfig& product)> buy;

  static LevelShop& Get() {
    static LevelShop shop;
    return shop;
  }
};

}  // namespace Proj_Pvlo::Touch
