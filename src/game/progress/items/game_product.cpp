/*
 * Sells one product: takes its price, counts it against its limit and gives the item.
 * ItemConst::GetProduct builds the object, CheckBuy tests it, and Buy or BuyAndUse carries it out.
 * Products paid with money part from the others in Buy, which only passes the request to
 * IapControl; counting and giving then wait for DeliverPaid.
 */
#include "game/progress/items/game_product.h"

#include <string>
#include <utility>

#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "game/config/shared/screens.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/account/saved_as_one.h"
#include "game/progress/items/iap_control.h"
#include "game/progress/items/item_const.h"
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
  const bool isHelper = std::dynamic_pointer_cast<LevelItem>(GameItem) != nullptr;
  // A helper is refused as well while no isWanted is set.
  if (isHelper && !(LevelItem::isWanted && LevelItem::isWanted(ProductConfig.id))) return false;
  if (!PlayerControl::I().CanPayOrPrompt(getType, Cost())) return false;
  // The remaining count matters just for limited products; at 0 they are refused.
  return !IsLimited(ProductConfig) || Data<Item::ItemManager>().GetProductLastBuyCount(ProductConfig.id) > 0;
}

void GameProductBase::Buy() const {
  if (ProductConfig.price.empty())
    return CLog::Error("当前商品的价格为空 商品Id: " + std::to_string(ProductConfig.id));
  const auto getType = static_cast<ItemGetType>(ProductConfig.getType);
  // Returns before CountPurchase, or the purchase would be counted here and again in DeliverPaid.
  if (getType == ItemGetType::Purchasing) return IapControl::I().BuyProduct(ProductConfig.price);
  CountPurchase();
  // Stores tell what they gave. A helper is spent in its level, so its price is told.
  if (std::dynamic_pointer_cast<LevelItem>(GameItem))
    PlayerControl::I().Pay(getType, Cost(), Why());
  else
    PlayerControl::I().ChangeCurrency(getType, -Cost());
}

void GameProductBase::BuyAndUse() const {
  // Lives to the end of the method, so that the price and the item it pays for are saved together.
  const SavedAsOne together;
  Buy();
  // For money nothing has been paid yet at this point.
  if (ProductConfig.getType != static_cast<int>(ItemGetType::Purchasing)) Give();
}

void GameProductBase::DeliverPaid() const {
  CountPurchase();
  Give();
}

void GameProductBase::CountPurchase() const {
  if (IsLimited(ProductConfig)) Data<Item::ItemManager>().BuyProduct(ProductConfig.id);
}

void GameProductBase::Give() const {
  // Use grants ItemParam pieces, and the same number is reported.
  GameItem->Use();
  PlayerControl::I().ReportGet({ProductConfig.itemId, GameItem->ItemParam}, Why());
}

int GameProductBase::Cost() const {
  return ItemLookup::PriceOf(ProductConfig) * ProductCount;
}

Player::Reason GameProductBase::Why() const {
  return {"shop", std::to_string(ProductConfig.storeType), std::to_string(ProductConfig.id)};
}

std::shared_ptr<GameProductBase> ItemConst::GetProduct(const GameProductConfig& productConfig,
                                                       int productCount) {
  // The whole amount goes into ItemParam: 2 products of 5 pieces make one item of 10, which a
  // single Use grants.
  auto item = FactoryBase(productConfig.itemId).Produce(productConfig.itemCount * productCount);
  if (!item || item->ItemConfig.funType > ItemKind::Package) return nullptr;
  if (const auto helper = std::dynamic_pointer_cast<LevelItem>(item)) {
    // A helper carries its way to pay and its total price, 60 for 2 at 30 each.
    helper->currency = static_cast<ItemGetType>(productConfig.getType);
    helper->price = PriceOf(productConfig) * productCount;
  }
  return std::make_shared<GameProductBase>(productConfig, productCount, std::move(item));
}

}  // namespace Proj_Pvlo
