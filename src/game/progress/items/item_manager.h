#pragma once

#include <vector>

#include "game/progress/account/player_time.h"
#include "game/progress/account/record_manager.h"

namespace Proj_Pvlo::Item {

struct ProductUserData {
  int productId = 0;
  int buyCount = 0;  // purchases left
  GF_RECORD(productId, buyCount)
};

struct ItemUserData {
  int saveTimestamp = -1;
  int lastExitDayOfYear = -1;  // when daily limits were last restored
  int recoverTimerInt = 0;     // seconds towards the next point of energy
  std::vector<ProductUserData> productUserDatas;
  int lastExitDay = 0;
  GF_RECORD(saveTimestamp, lastExitDayOfYear, recoverTimerInt, productUserDatas, lastExitDay)
};

// How often limited products may still be bought, and the energy that comes back with time.
class ItemManager : public RecordManager<ItemUserData> {
 public:
  static constexpr const char* ClassName = "ItemManager";
  void OnRelease() override { time_.Stop(); }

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
  PlayerTime time_;
};

}  // namespace Proj_Pvlo::Item
