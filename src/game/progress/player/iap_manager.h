#pragma once

#include <string>
#include <vector>

#include "game/progress/account/record_manager.h"

namespace Proj_Pvlo {

struct PlayerIapData {
  std::vector<std::string> grantedOrders;  // the store's numbers of the orders that the player has got
  std::string subscribedProduct;           // the store's id of the offer that runs, or ran last
  std::string subscribedUntil;             // as the store wrote it
  GF_RECORD(grantedOrders, subscribedProduct, subscribedUntil)
};

// What the player has bought for money: the orders, and the subscription that opens all songs.
class IapManager : public RecordManager<PlayerIapData> {
 public:
  static constexpr const char* ClassName = "IapManager";

  bool GetSubscribe_AdvanceVer_State() const;  // it has been bought, maybe long ago
  bool GetSubscribe_AdvanceVer_Used() const;   // it is in force
  bool IsSubscribeUnlockMusic(int musicId) const;
  // The subscription has begun or ended: tells those who show songs.
  void UnlockAllMusic();
  void LockAllMusic();
};

}  // namespace Proj_Pvlo
