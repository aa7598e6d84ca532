/*
 * Plays purchases from the request to the delivery. NewOrder picks an outcome, PlayOrder stores
 * the order and sends the callbacks, and the order stays open until the game confirms it through
 * one of the acts. Lists, restores and subscriptions are worked out from the stored orders at each
 * request, so they also hold after a restart.
 */
#include <algorithm>
#include <chrono>
#include <cmath>
#include <utility>
#include <vector>

#include "engine/base/clock.h"
#include "framework/core/data/json.h"
#include "sdk/standin/stand_in_device.h"

// The stand-in's store: orders in the device's memory, outcomes by script.
namespace sdk {
namespace {

constexpr int64_t kLateMs = 40'000;

// One order as the store lists it.
struct ListedOrder {
  std::string orderNo, prodId, platStatus = "1", clientStatus = "0";
  GF_RECORD(orderNo, prodId, platStatus, clientStatus)
};

}  // namespace

void StandInDevice::NewOrder(const std::string& product) {
  // A paid order that wasn't delivered is offered again, so the player doesn't pay twice. It uses
  // up no outcome of the script.
  if (const DeviceState::Order* open = OpenOrder(product)) {  // it goes on with that one, which is paid
    SendJson("startNewOrderCallback", {{"orderId", open->id}});
    return SendJson("platSucceedCallback", {{"orderId", open->id}});
  }
  // The outcome is taken before the player decides, so a purchase that the player cancels uses one
  // up too.
  const std::string outcome = NextOf(script.store.next, usedOrders_);
  if (!screens_) return PlayOrder(product, outcome);
  const auto* listed = script.store.products.Find(product);
  const auto answer = [this, product, outcome](bool paid) {
    PlayOrder(product, paid ? outcome : "cancelled");
  };
  screens_->ShowPurchase({product, listed ? listed->name : "", listed ? listed->price : ""},
                         WhileAlive(answer));
}

void StandInDevice::PlayOrder(const std::string& product, const std::string& outcome) {
  // A cancelled purchase, or a script without outcomes, stores nothing and answers with an empty
  // id.
  if (outcome == "cancelled" || outcome.empty()) return SendJson("startNewOrderCallback", {{"orderId", ""}});
  const int64_t now = engine::Clock::UnixMilliseconds();
  // The running number keeps two orders of the same millisecond apart; the third order ends in
  // "-3".
  const std::string id = "KL" + std::to_string(now) + "-" + std::to_string(state_.orders.size() + 1);
  // 0 means not paid. A late order gets a time 40 seconds ahead, which matches the delay of its
  // callback below.
  const int64_t paid = outcome == "refused" ? 0 : outcome == "late" ? now + kLateMs : now;
  state_.orders.push_back({id, product, now, paid, false, outcome == "fixed"});
  // The order is saved before the game hears of it, so that it isn't lost if the game stops during
  // a callback.
  SaveState();

  SendJson("startNewOrderCallback", {{"orderId", id}});
  const auto succeed = [this, id] { SendJson("platSucceedCallback", {{"orderId", id}}); };
  if (!paid) return SendJson("payFailedCallback", {{"orderId", id}, {"errorMsg", "refused"}});
  if (outcome == "late") return After(kLateMs / 1000.f, succeed);
  if (outcome == "left-open" || outcome == "fixed") return;  // the game finds it when it asks for open orders
  succeed();
  if (outcome == "twice") succeed();
}

const DeviceState::Order* StandInDevice::OpenOrder(const std::string& product) const {
  const int64_t now = engine::Clock::UnixMilliseconds();
  const auto order = std::find_if(state_.orders.begin(), state_.orders.end(), [&](const auto& o) {
    return o.product == product && o.IsPaid(now) && !o.delivered;
  });
  return order == state_.orders.end() ? nullptr : &*order;
}

// The pointer leads into the list of orders and holds only until another order is added.
DeviceState::Order* StandInDevice::FindOrder(const std::string& id) {
  const auto order =
      std::find_if(state_.orders.begin(), state_.orders.end(), [&](const auto& o) { return o.id == id; });
  return order == state_.orders.end() ? nullptr : &*order;
}

void StandInDevice::ListOrders(const std::string& answerTo, bool repaired) {
  std::vector<ListedOrder> open;
  const int64_t now = engine::Clock::UnixMilliseconds();
  for (const DeviceState::Order& order : state_.orders) {
    // The repaired mark splits the open orders between two requests, so no order appears in both
    // answers.
    if (order.IsPaid(now) && !order.delivered && order.repaired == repaired)
      open.push_back({order.id, order.product});
  }
  if (Send) Send(answerTo, GameFrame::Tools::Json::ToJson(open));
}

double StandInDevice::DaysOf(const std::string& product) const {
  const auto* listed = script.store.products.Find(product);
  return listed ? listed->days : 0;
}

// Subscriptions and what the script says; what is used up doesn't come back.
void StandInDevice::Restore() {
  std::vector<ListedOrder> owned;
  const int64_t now = engine::Clock::UnixMilliseconds();
  for (const DeviceState::Order& order : state_.orders)
    if (order.IsPaid(now) && DaysOf(order.product) > 0) owned.push_back({order.id, order.product});
  for (const std::string& product : script.store.owned) owned.push_back({"restore-" + product, product});
  if (Send) Send("startRestoreStaticCallback", GameFrame::Tools::Json::ToJson(owned));
}

void StandInDevice::Subscription(const std::string& product) {
  const int64_t now = engine::Clock::UnixMilliseconds();
  int64_t paidMs = 0;
  for (const DeviceState::Order& order : state_.orders) {
    // The latest payment counts when a product was bought several times; 0 remains when there is
    // none.
    if (order.product == product && order.IsPaid(now)) paidMs = std::max(paidMs, order.paidMs);
  }
  const double period = DaysOf(product) * script.store.daySeconds * 1000;
  // A renewing subscription runs to the end of the period that now falls in. With 7 days of 10
  // seconds a period is 70,000 ms; 150,000 ms after payment that is floor(2.14) + 1 = 3 periods,
  // so it ends at 210,000. The test for a period above 0 avoids a division by zero.
  const double periods = script.store.renews && period > 0 ? std::floor((now - paidMs) / period) + 1 : 1;
  const int64_t endMs = paidMs + std::llround(periods * period);
  // "0" is never paid, "1" still running and "2" run out. Without renewal the example above would
  // end at 70,000 and give "2".
  const std::string state = paidMs == 0 ? "0" : endMs > now ? "1" : "2";
  const engine::DateTime end = engine::DateTime(1970, 1, 1) + std::chrono::milliseconds(endMs);
  SendJson("getSubscriptionResultCallBack",
           {{"pProductID", product}, {"iStatue", state}, {"expiresDate", paidMs ? end.ToString() : ""}});
}

}  // namespace sdk
