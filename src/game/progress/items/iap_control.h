#pragma once

#include <string>

#include "framework/core/modules/control.h"

namespace Proj_Pvlo {

struct GameProductConfig;
struct ProductChannelConfig;

// The game's side of the device's store: buys products and gives the player what was paid for.
class IapControl : public GameFrame::ControlBase<IapControl> {
 public:
  // By the game's key, which is the price of a product for money. What was bought comes by itself.
  void BuyProduct(const std::string& gameKey);
  // Brings back what was bought earlier. Who has the subscription is only told so.
  void RequestRestore();
  // Asks the store how long the player's subscriptions still run.
  void CheckAllSubscribeProduct();

  // What the store of this platform sells by the key; none is logged.
  const ProductChannelConfig* GetProductChannel(const std::string& gameKey) const;
  std::string LocalPrice(const std::string& gameKey) const;  // "$0.99"; "" when it isn't sold here
  // The product that the store knows by this id; none is logged.
  const GameProductConfig* GetProductConfigByBackProductId(const std::string& productId) const;
};

}  // namespace Proj_Pvlo
