#include "game/progress/items/game_product.h"

#include "engine/base/numbers.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/config_mgr.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/items/item_kinds.h"
#include "game/progress/items/item_manager.h"
#include "game/progress/player/player_control.h"

namespace Proj_Pvlo {

namespace {

using GameFrame::CLog;
using Player::PlayerControl;

enum { kNoLimit = 0, kDaily = 1, kForLife = 2 };

bool IsLimited(const GameProductConfig& config) {
  return config.buyLimit == kDaily || config.buyLimit == kForLife;
}

}  // namespace

int GameProductBase::PriceOf(const GameProductConfig& config) {
  const bool isCurrency = config.getType == static_cast<int>(ItemGetType::Gold_Count) ||
                          config.getType == static_cast<int>(ItemGetType::Stone_Count);
  return isCurrency ? engine::ToNumber<int>(config.price).value_or(0) : 0;
}

bool GameProductBase::CheckBuy() const {
  if (ProductConfig.price.empty()) {
    CLog::Error(GameFrame::Utility::Text::Format("商品id {0} 的价格为空", ProductConfig.id));
    return false;
  }
  const auto getType = static_cast<ItemGetType>(ProductConfig.getType);
  if (getType < ItemGetType::Ad_Count || getType > ItemGetType::Purchasing) {
    CLog::Error("商品没有支付方式 商品支付方式id: " + std::to_string(ProductConfig.getType));
    return false;
  }
  const int cost = PriceOf(ProductConfig) * ProductCount;
  if (getType == ItemGetType::Gold_Count && !PlayerControl::I().CheckGold(cost)) {
    Screens::OpenGetCurrency(StoreType::GoldStore);
    return false;
  }
  if (getType == ItemGetType::Stone_Count && !PlayerControl::I().CheckStone(cost)) {
    Screens::OpenGetCurrency(StoreType::StoneStore);
    return false;
  }
  return !IsLimited(ProductConfig) || Data<Item::ItemManager>().GetProductLastBuyCount(ProductConfig.id) > 0;
}

void GameProductBase::Buy() const {
  if (ProductConfig.price.empty())
    return CLog::Error("当前商品的价格为空 商品Id: " + std::to_string(ProductConfig.id));
  const auto getType = static_cast<ItemGetType>(ProductConfig.getType);
  // What is paid with money is counted when the purchase is confirmed.
  if (IsLimited(ProductConfig) && getType != ItemGetType::Purchasing)
    Data<Item::ItemManager>().BuyProduct(ProductConfig.id);
  const int cost = PriceOf(ProductConfig) * ProductCount;
  if (getType == ItemGetType::Gold_Count) PlayerControl::I().ChangeGold(-cost);
  if (getType == ItemGetType::Stone_Count) PlayerControl::I().ChangeStone(-cost);
}

std::shared_ptr<GameProductBase> ItemConst::GetProduct(const GameProductConfig& productConfig,
                                                       int productCount) {
  auto item = FactoryBase(productConfig.itemId).Produce(productConfig.itemCount * productCount);
  if (!item || item->ItemConfig.funType > 3) return nullptr;
  if (const auto helper = std::dynamic_pointer_cast<LevelItem>(item)) {
    helper->currency = static_cast<ItemGetType>(productConfig.getType);
    helper->price = GameProductBase::PriceOf(productConfig) * productCount;
  }
  return std::make_shared<GameProductBase>(productConfig, productCount, std::move(item));
}

}  // namespace Proj_Pvlo
