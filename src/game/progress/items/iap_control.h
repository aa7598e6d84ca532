#pragma once

#include <set>
#include <string>

#include "engine/base/subscription.h"
#include "sdk/iap/iap_procedure_base.h"

namespace Proj_Pvlo {

struct GameProductConfig;
struct ProductChannelConfig;

// The game's side of the device's store: buys products and gives the player what was paid for.
class IapControl : public KRMSDK::Iap::IapProcedureBase {
 public:
  static IapControl& I();

  // By the game's key, which stands as the price of a product for money. What was bought comes by itself.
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

  void InitIap(bool useDefaultLoadingUI, bool useDefaultTips) override;
  void UpdateIap() override;

 private:
  void OnOrderStarted(const std::string& orderId) override;
  bool CanGive() const;
  void GiveWhatIsMissing();
  bool SendProduct(const KRMSDK::Iap::OrderData& order) override;
  void SubscriptionResult(const std::string& productId, int state, const std::string& dateTime) override;
  // The framework's own screens do it.
  void ShowUnFinishOrderTips(std::function<void(int answer)> result) override {}
  void ShowWaitLodingUI() override {}
  void CloseWaitLodingUI() override {}

  bool isAccountChecked_ = false;  // since it was loaded
  engine::Subscription synchronized_;
  std::set<std::string> unknownProducts_;  // asked for in vain since the start
};

}  // namespace Proj_Pvlo
