#pragma once

#include <vector>

#include "engine/base/subscription.h"
#include "game/progress/account/record_manager.h"

namespace Proj_Pvlo::Item {

struct ProductUserData {
  int productId = 0;
  int buyCount = 0;  // purchases left
  GF_RECORD(productId, buyCount)
};

struct ItemUserData : TimedRecord {
  int lastExitDayOfYear = -1;  // when daily limits were last restored
  int recoverTimerInt = 0;     // seconds towards the next point of energy
  std::vector<ProductUserData> productUserDatas;
  int lastExitDay = 0;
  GF_RECORD_OF(TimedRecord, lastExitDayOfYear, recoverTimerInt, productUserDatas, lastExitDay)
};

// How often limited products may still be bought, and the energy that comes back with time.
class ItemManager : public RecordManager<ItemUserData> {
 public:
  static constexpr const char* ClassName = "ItemManager";
  void OnInit() override;

  int GetProductLastBuyCount(int productId) const;  // 0 for an unknown one
  void BuyProduct(int productId);
  void UpdateProductBuyLimit();
  void UpdateRecoverEnergy();

  GameFrame::OrderedMap<int, ProductUserData> productUserDatas;

 protected:
  void Install() override;
  void Collect() override { userData.productUserDatas = ListRows(productUserDatas); }

 private:
  void PassSeconds(int seconds);
  engine::Subscription holdOver_;
};

}  // namespace Proj_Pvlo::Item
