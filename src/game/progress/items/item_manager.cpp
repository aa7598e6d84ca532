/*
 * Keeps count of the purchases left for limited products and turns passing time into energy.
 * Install matches the saved rows with the product table and then starts the clock that drives
 * PassSeconds. From there daily limits are restored when a new day is noted, and full recovery
 * periods are paid out as energy.
 */
#include "game/progress/items/item_manager.h"

#include <algorithm>

#include "game/config/tables/item_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/items/item_kinds.h"
#include "game/progress/player/item_lookup.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"

namespace Proj_Pvlo::Item {

namespace {

enum { kDaily = 1, kForLife = 2 };

}  // namespace

void ItemManager::OnInit() {
  RecordManager::OnInit();
  // Items of other kinds, and ids that produce nothing, become null in the cast and are ignored.
  holdOver_ = Msg::Item_HoldOver.Listen([](int itemId) {
    const auto item = std::dynamic_pointer_cast<SubscribeItemBase>(FactoryBase(itemId).Produce());
    if (item) item->Disabled();
  });
}

void ItemManager::Install() {
  productUserDatas = MatchRows(userData.productUserDatas, &ProductUserData::productId,
                               ItemTables::Instance().dicGameProduct, [](const GameProductConfig& row) {
                                 // Products with another buyLimit start at 0 and are not refilled,
                                 // so a count of 0 alone does not tell a used-up product from an
                                 // unlimited one.
                                 const bool isLimited = row.buyLimit == kDaily || row.buyLimit == kForLife;
                                 return ProductUserData{row.id, isLimited ? row.buyLimitParam : 0};
                               });
  CountTime([this](int seconds) { PassSeconds(seconds); });
}

int ItemManager::GetProductLastBuyCount(int productId) const {
  const ProductUserData* const product = productUserDatas.Find(productId);
  return product ? product->buyCount : 0;
}

void ItemManager::BuyProduct(int productId) {
  if (ProductUserData* const product = productUserDatas.Find(productId)) --product->buyCount;
  Msg::UI_RefreshStoneAdCount.Send();
}

void ItemManager::UpdateProductBuyLimit() {
  for (auto& [id, product] : productUserDatas) {
    const GameProductConfig& row = ItemTables::Instance().dicGameProduct.At(id);
    // Sets the full number again, so unused purchases do not carry over. Lifetime limits keep what
    // is left.
    if (row.buyLimit == kDaily) product.buyCount = row.buyLimitParam;
  }
  Msg::UI_RefreshStoneAdCount.Send();
}

void ItemManager::PassSeconds(int seconds) {
  userData.recoverTimerInt += seconds;
  if (PlayerTime::NoteToday(userData.lastExitDayOfYear, userData.lastExitDay)) UpdateProductBuyLimit();
  UpdateRecoverEnergy();
}

void ItemManager::UpdateRecoverEnergy() {
  // The setting is in minutes and must be above zero, as the period is a divisor below.
  const int period = SystemTables::Instance().settingConfig.Energy_Recover_MM * 60;
  const int points = userData.recoverTimerInt / period;
  if (points < 1) return;
  // Keeps the started period: with 300 seconds per point, 650 seconds give 2 points and leave 50.
  // This happens before the room is known, so full periods that pass at full energy are lost, not
  // saved up.
  userData.recoverTimerInt %= period;
  const auto& player = Data<Player::PlayerManager>();
  const int room =
      SystemTables::Instance().settingConfig.Energy_Max + player.PlayerEnergyUp() - player.PlayerEnergy();
  if (room > 0) Player::PlayerControl::I().ChangeEnergy(std::min(points, room));
}

}  // namespace Proj_Pvlo::Item
