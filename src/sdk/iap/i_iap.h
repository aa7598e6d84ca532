#pragma once

#include <functional>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/base/handle.h"
#include "engine/base/subscription.h"
#include "sdk/iap/product_list.h"

namespace KRMSDK::Iap {

// Buys products in the device's store. Whichever way an order comes back, as the answer to a purchase or in
// the lists of orders that were left open, it is handed over once, and only then the store is told. What
// can't be handed over stays open and comes again.
class IIap : public engine::Mortal {
 public:
  // Reads the list of products and begins to take the store's messages. The flags choose the framework's own
  // screens, while the store is awaited and for the question about an unfinished order.
  virtual void InitIap(bool useDefaultLoadingUI, bool useDefaultTips);
  // Once a frame: looks for orders that were left open, and asks whether to wait on when the store is silent.
  virtual void UpdateIap();

  // What the store tells; see IapManager.
  void OnNewOrder(const std::string& orderId);  // "" when the player has cancelled
  void OnBuySuccess(const std::string& orderId);
  void OnBuyFailed(const std::string& orderId);
  void HandleAbnormalOrders(bool isFixOrders, const std::vector<OrderData>& orders);
  void OnRestoreResult(const std::vector<OrderData>& orders);
  void OnSubscriptionData(const std::string& productID, const std::string& status,
                          const std::string& expiresDate);

 protected:
  // Gives the player what was paid for. False when that can't be done now. The same order may come again
  // after the next start.
  virtual bool OnProductBought(const OrderData& order, CommdityChannel channel) = 0;
  virtual void OnOrderStarted(const std::string& orderId) {}  // the store has given it its number
  virtual void ProductBuyOver(bool success) {}
  // 1: in force until the date, 2: expired, 0: the store doesn't know.
  virtual void OnSubscriptionResult(const std::string& productID, int state,
                                    const std::string& expiresDate) = 0;
  // The game's own screens. The answer 0 buys once more, any other doesn't.
  virtual void ShowUnFinishOrderTips(std::function<void(int answer)> result) = 0;
  virtual void ShowWaitLodingUI() = 0;
  virtual void CloseWaitLodingUI() = 0;

  // Nothing while an earlier purchase is awaited.
  void StartBuyProduct(const std::string& productID, const std::string& ext);
  void StartRestoreBuy();
  void QuerySubscription(const std::string& gameKey);
  bool IsWaiting() const { return waitsSince_.has_value(); }

  std::optional<ProductList> productList;  // what the store sells; none when it could not be read

 private:
  void ReadProducts();
  void AskAboutUnfinished(const std::string& productID);
  void NewOrder(const std::string& productID, const std::string& ext);
  void ShowWait(bool isShown);
  void BeginWait();
  void EndWait();
  void CheckTimeout();
  void HandOver(const OrderData& order, CommdityChannel channel);

  bool isSupportPay_ = false, isInit_ = false, isPaused_ = false;
  bool useDefaultLoadingUI_ = false, useDefaultTips_ = false;
  std::map<std::string, int> unFinishOrderTipsCounts_;  // by product, how often the question was asked
  double lastFixOrdersTime_ = 0, lastFailedOrdersTime_ = 0;

  std::string currProductId_;                   // asked for, and the store has given it no number yet
  double askedAt_ = 0;                          // for that
  std::string currOrderId_;                     // what the player waits for
  std::map<std::string, std::string> started_;  // the products of this run's orders
  std::set<std::string> delivered_;
  std::optional<double> waitsSince_;
  engine::Subscription exit_, pause_;
};

}  // namespace KRMSDK::Iap
