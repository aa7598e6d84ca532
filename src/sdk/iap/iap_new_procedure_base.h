#pragma once

#include <string>

#include "sdk/core/commodity.h"
#include "sdk/iap/i_iap.h"

namespace KRMSDK::Iap {

// For games that leave it to the bridge to remember what the player owns for good and which subscriptions
// run, and speak of products by their own keys.
class IapNewProcedureBase : public IIap {
 public:
  void InitIap(bool useDefaultLoadingUI, bool useDefaultTips) override;

  bool HaveCommodity(const std::string& gameKey) const { return TryGetCommodity(gameKey) != nullptr; }
  const Commodity* TryGetCommodity(const std::string& gameKey) const;  // none when it isn't owned

  // What is owned can't be bought again, but while the store reviews the game.
  void RequestBuyProduct(const std::string& gameKey, const std::string& ext);
  void RequestCheckSubscription(const std::string& gameKey);
  void RequestCheckAllSubscription();
  void RequestRestoreBuy();

 protected:
  // Hands out something that is used up. False when that can't be done now: the order comes again. After a
  // start one may come that was handed out before.
  virtual bool ReceiveConsumableCommodity(CommdityChannel channel, const std::string& gameKey,
                                          const std::string& orderId) = 0;
  // Something owned has come, changed or ended.
  virtual void ReshNonConsumableState(const std::string& gameKey) = 0;

 private:
  bool OnProductBought(const OrderData& order, CommdityChannel channel) final;
  void OnSubscriptionResult(const std::string& productID, int state, const std::string& expiresDate) final;
  void AddCommodity(const Commodity& commodity);
  void Save() const;

  GameFrame::OrderedMap<std::string, Commodity> commodities_;  // by game key
  bool isDesignMode_ = false;
};

}  // namespace KRMSDK::Iap
