#pragma once

#include <string>

#include "sdk/iap/i_iap.h"

namespace KRMSDK::Iap {

// For games that keep what was bought themselves and speak of products by the store's ids.
class IapProcedureBase : public IIap {
 public:
  void RequestBuyProduct(const std::string& productID, const std::string& ext) {
    StartBuyProduct(productID, ext);
  }
  void RequestRestore() { StartRestoreBuy(); }
  // The answer comes as SubscriptionResult.
  void CheckSubscriptionResult(const std::string& gameKey) { QuerySubscription(gameKey); }

  bool CheckProductId(const std::string& gameKey, const std::string& productID) const;
  std::string GetCurrProductId(const std::string& gameKey) const;  // "" when the store doesn't sell it

 protected:
  // Delivers one order. False when that can't be done now: it comes again.
  virtual bool SendProduct(const OrderData& order) = 0;
  virtual void SubscriptionResult(const std::string& productId, int state, const std::string& dateTime) = 0;

 private:
  bool OnProductBought(const OrderData& order, CommdityChannel channel) final { return SendProduct(order); }
  void OnSubscriptionResult(const std::string& productID, int state, const std::string& expiresDate) final {
    SubscriptionResult(productID, state, expiresDate);
  }
};

}  // namespace KRMSDK::Iap
