/*
 * Turns the text messages of the device's store into calls on the one IIap that buys, and passes
 * it the frame. Awake ties the message names to handlers, which parse the text and hand its fields
 * on. IapProcedure is looked up when a message arrives, so the buyer may change or go between two
 * messages; a message that finds none is dropped.
 */
#include "sdk/iap/iap_manager.h"

#include <vector>

#include "framework/core/text/clog.h"
#include "sdk/core/util.h"

namespace KRMSDK {

using GameFrame::CLog;
using Iap::OrderData;

#define SDK_CALL_OWNER IapManager
SDK_IAP_CALLS(SDK_DEFINE_CALL)

namespace {

// An entry without an order number is left out with a warning that quotes the whole text; the
// others still get through.
std::vector<OrderData> DataParesOrders(const std::string& text) {
  std::vector<OrderData> orders;
  for (const auto& entry : Util::DataParses(text)) {
    // Filled by position, and all four are strings, so another order of the fields in OrderData
    // would compile and mix them up; platStatus lands in orderStats.
    const OrderData order{Util::TextOf(entry, "orderNo"), Util::TextOf(entry, "prodId"),
                          Util::TextOf(entry, "platStatus"), Util::TextOf(entry, "clientStatus")};
    if (order.orderId.empty())
      CLog::Warning("解析订单信息错误=====" + text);
    else
      orders.push_back(order);
  }
  return orders;
}

}  // namespace

template <class Take>
void IapManager::OnOrder(const char* message, Take take) {
  // The handler keeps the bare pointer, so message must outlive the registration, as the literals
  // in Awake do. The error text goes to the log alone.
  DeviceBridge::OnMessage(this, message, [this, message, take](const std::string& text) {
    const auto data = Util::DataParse(text);
    const std::string orderId = Util::TextOf(data, "orderId"), error = Util::TextOf(data, "errorMsg");
    CLog::Log("SDK回调" + std::string(message) + " orderId[" + orderId + "]" +
              (error.empty() ? "" : " errorMsg[" + error + "]"));
    if (IapProcedure) take(*IapProcedure, orderId);
  });
}

template <class Take>
void IapManager::OnOrders(const char* message, Take take) {
  DeviceBridge::OnMessage(this, message, [this, take](const std::string& text) {
    if (IapProcedure) take(*IapProcedure, DataParesOrders(text));
  });
}

void IapManager::Awake() {
  SdkManager::Awake();
  using Procedure = Iap::IIap;
  using Orders = std::vector<OrderData>;
  OnOrder("startNewOrderCallback", [](Procedure& buyer, const std::string& id) { buyer.OnNewOrder(id); });
  OnOrder("platSucceedCallback", [](Procedure& buyer, const std::string& id) { buyer.OnBuySuccess(id); });
  OnOrder("payFailedCallback", [](Procedure& buyer, const std::string& id) { buyer.OnBuyFailed(id); });
  OnOrders("getFailedOrdersByPlatCallback",
           [](Procedure& buyer, const Orders& orders) { buyer.HandleAbnormalOrders(false, orders); });
  OnOrders("getFixOrdersByPlatCallback",
           [](Procedure& buyer, const Orders& orders) { buyer.HandleAbnormalOrders(true, orders); });
  OnOrders("startRestoreStaticCallback",
           [](Procedure& buyer, const Orders& orders) { buyer.OnRestoreResult(orders); });
  // This message tells of no order and has three fields of its own, so neither helper fits.
  DeviceBridge::OnMessage(this, "getSubscriptionResultCallBack", [this](const std::string& text) {
    CLog::Log("IAP: getSubscriptionResultCallBack:data=[" + text + "]");
    const auto data = Util::DataParse(text);
    if (IapProcedure)
      IapProcedure->OnSubscriptionData(Util::TextOf(data, "pProductID"), Util::TextOf(data, "iStatue"),
                                       Util::TextOf(data, "expiresDate"));
  });
}

void IapManager::OnFrame(float) {
  if (IapProcedure) IapProcedure->UpdateIap();
}

}  // namespace KRMSDK
