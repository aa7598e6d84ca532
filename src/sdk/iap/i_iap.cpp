/*
 * Runs a purchase from the player's tap to the confirmation that the store gets back.
 * StartBuyProduct leads to NewOrder, and the store answers through OnNewOrder with an order number
 * and then through OnBuySuccess or OnBuyFailed; meanwhile a wait display is up and a time-out
 * question may appear. UpdateIap polls for orders that were left over, and these, like restored
 * ones, can end in HandOver, which gives out the product. InitIap must come first, since buying,
 * restoring, querying and polling do nothing without isInit_, and UpdateIap has to run regularly
 * for the polls and the time-out.
 */
#include "sdk/iap/i_iap.h"

#include <utility>

#include "engine/base/clock.h"
#include "engine/files/files.h"
#include "framework/core/events/game_messages.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"
#include "framework/core/text/text.h"
#include "framework/ui/confirm_tips.h"
#include "sdk/core/sdk_tool_manager.h"
#include "sdk/iap/iap_manager.h"

namespace KRMSDK::Iap {

using GameFrame::CLog;
using GameFrame::ConfirmTips;
using GameFrame::GameFrameLang;
using Key = GameFrameLang::GameFrameLangKey;

namespace {

constexpr int kMaxUnFinishOrderTips = 3;
constexpr double kUpdateFixOrdersTimes = 30, kUpdateFailedOrdersTimes = 5, kTimeout = 30, kForgotten = 120;

IapManager& Store() {
  return IapManager::Instance();
}

void ShowToast(Key text) {
  SDKToolManager::Instance().ShowToast(GameFrameLang::Get(text));
}

// True each time that a period has passed.
bool IsDue(double& last, double period) {
  const double now = engine::Clock::SteadySeconds();
  if (now - last <= period) return false;
  // Counts anew from now, not from the missed moment, so a long pause gives one call and not a
  // burst.
  last = now;
  return true;
}

}  // namespace

void IIap::InitIap(bool useDefaultLoadingUI, bool useDefaultTips) {
  exit_ = GameFrame::Msg::MineGameExitLogic.Listen([this] { isInit_ = false; });
  pause_ = GameFrame::Msg::GamePause.Listen([this](bool paused) {
    isPaused_ = paused;
    if (!waitsSince_) return;
    // The store's own window lies over the game. Waiting goes on when it has gone.
    ShowWait(!paused);
    // Time spent in the store's window does not count towards the time-out.
    waitsSince_ = engine::Clock::SteadySeconds();
  });
  useDefaultLoadingUI_ = useDefaultLoadingUI;
  useDefaultTips_ = useDefaultTips;
  isSupportPay_ = Store().IsSupportPayStatic();
  ReadProducts();
  // The player may be another than before.
  currProductId_.clear(), currOrderId_.clear(), waitsSince_.reset();
  started_.clear(), delivered_.clear(), unFinishOrderTipsCounts_.clear();
  // Set back by a full period, so that UpdateIap asks the store soon after the start instead of 30
  // or 5 seconds later.
  lastFixOrdersTime_ = engine::Clock::SteadySeconds() - kUpdateFixOrdersTimes;
  lastFailedOrdersTime_ = engine::Clock::SteadySeconds() - kUpdateFailedOrdersTimes;
  isInit_ = true;
  Store().IapProcedure = this;
  CLog::LogCode("IAP:内购初始化完成");
}

void IIap::ReadProducts() {
  const std::string path = GameFrame::GamePath::Instance().StreamingAssetsPath() + "/ProductConfigs.xml";
  CLog::LogCode("加载商品配置表=" + path);
  // Emptied first, so that a failed read leaves no earlier list behind.
  productList.reset();
  const auto xml = engine::files::Read(path);
  try {
    if (!xml) throw GameFrame::GameFrameException("本地不存在内购配置文件");
    productList = ProductList::Parse(*xml);
  } catch (const GameFrame::GameFrameException& error) {
    CLog::Error(std::string("加载商品配置表发生错误=") + error.what());
    SDKToolManager::Instance().ShowToast("商品表读取错误，请添加正确的商品表");
  }
}

void IIap::UpdateIap() {
  if (!isSupportPay_ || !isInit_ || isPaused_) return;
  if (IsDue(lastFixOrdersTime_, kUpdateFixOrdersTimes)) Store().GetFixOrdersByPlatStatic();
  if (IsDue(lastFailedOrdersTime_, kUpdateFailedOrdersTimes)) Store().GetFailedOrdersByPlatStatic();
  CheckTimeout();
}

// A filled currProductId_ means that an order has no number yet. A tap in the first 120 seconds
// then just brings the wait back: asked at 0 and given up at 40, a tap at 60 waits again and one
// at 125 may order anew.
void IIap::StartBuyProduct(const std::string& productID, const std::string& ext) {
  CLog::LogCode("IAP:RequestBuyProduct：productID=[" + productID + "]");
  if (!isSupportPay_ || !isInit_ || IsWaiting()) return;
  // The player gave up waiting, but the store may still answer; not for ever, or nothing could be bought.
  if (!currProductId_.empty() && engine::Clock::SteadySeconds() - askedAt_ < kForgotten) return BeginWait();
  CLog::LogCode("IAP:StartBuyProduct:productID[" + productID + "]");
  if (!Store().HasUnFinishOrderStatic(productID)) {
    unFinishOrderTipsCounts_.erase(productID);
    return NewOrder(productID, ext);
  }
  int& asked = unFinishOrderTipsCounts_[productID];
  // The counts 0, 1 and 2 each lead to a question; with 3 the order goes out unasked, until the
  // store reports no unfinished order and the count is erased.
  if (asked >= kMaxUnFinishOrderTips) return NewOrder(productID, ext);
  ++asked;
  AskAboutUnfinished(productID);
}

void IIap::AskAboutUnfinished(const std::string& productID) {
  // Result 0 means buy anyway; any other leaves the count and orders nothing. The handle is there
  // because the question may outlive this object.
  const auto answer = [self = engine::Handle(this), productID](int result) {
    if (!self || result != 0) return;
    self->unFinishOrderTipsCounts_.erase(productID);
    self->NewOrder(productID, "");
  };
  if (!useDefaultTips_) return ShowUnFinishOrderTips(answer);
  ConfirmTips::ShowConfirm(
      GameFrameLang::Get(Key::UnFinishOrderTips), [answer] { answer(0); }, [answer] { answer(1); });
}

void IIap::NewOrder(const std::string& productID, const std::string& ext) {
  CLog::LogCode("IAP:BugProduct:productID[" + productID + "]");
  // Tested again here, because the answer to a question can come when another wait has begun.
  if (productID.empty() || IsWaiting()) return;
  // The state and the wait are set before the store is called, so that an answer during the call
  // finds them.
  currProductId_ = productID;
  currOrderId_.clear();
  askedAt_ = engine::Clock::SteadySeconds();
  BeginWait();
  Store().NewOrderInfoByGameStatic(productID, ext);
}

void IIap::ShowWait(bool isShown) {
  if (useDefaultLoadingUI_)
    isShown ? ConfirmTips::ShowLoadingUI() : ConfirmTips::CloseLoadingUI();
  else
    isShown ? ShowWaitLodingUI() : CloseWaitLodingUI();
}

void IIap::BeginWait() {
  ShowWait(true);
  waitsSince_ = engine::Clock::SteadySeconds();
}

void IIap::EndWait() {
  if (!IsWaiting()) return;
  ShowWait(false);
  waitsSince_.reset();
  ConfirmTips::CloseConfirm();
}

// Asks anew each time until there is an answer from either side.
void IIap::CheckTimeout() {
  if (!waitsSince_ || engine::Clock::SteadySeconds() - *waitsSince_ < kTimeout) return;
  // Restarted before the question, or it would be asked again in each UpdateIap; this way it
  // returns after another 30 seconds.
  waitsSince_ = engine::Clock::SteadySeconds();
  const engine::Handle self(this);
  ConfirmTips::ShowConfirm(
      GameFrameLang::Get(Key::TimeOutTipes),
      [self] {
        // The wait may have ended while the question stood; setting the time then would start one
        // with no display.
        if (self && self->waitsSince_) self->waitsSince_ = engine::Clock::SteadySeconds();
      },
      "Iap.Wait", "Iap.StopWaiting",
      [self] {
        if (self) self->EndWait();
      });
}

void IIap::OnNewOrder(const std::string& orderId) {
  // Emptied even when no number came, so that the next tap can order at once.
  const std::string productID = std::exchange(currProductId_, "");
  if (orderId.empty()) return EndWait();
  currOrderId_ = orderId;
  started_[orderId] = productID;
  OnOrderStarted(orderId);
}

void IIap::OnBuySuccess(const std::string& orderId) {
  const auto started = started_.find(orderId);
  if (started != started_.end()) return HandOver({orderId, started->second}, CommdityChannel::Buy);
  CLog::Warning("订单号异常:orderId=[" + orderId + "]  currOrderId=[" + currOrderId_ + "]");
  Store().GetFailedOrdersByPlatStatic();  // names its product
}

void IIap::OnBuyFailed(const std::string& orderId) {
  if (orderId.empty()) currProductId_.clear();  // it has failed before it got a number
  // The failure of an older order must not end the wait for the current one.
  if (orderId.empty() || orderId == currOrderId_) EndWait();
  started_.erase(orderId);  // should it succeed after all, the list of open orders has it
  ProductBuyOver(false);
}

void IIap::HandOver(const OrderData& order, CommdityChannel channel) {
  const bool isAwaited = IsWaiting() && order.orderId == currOrderId_;
  const bool isNew = !delivered_.contains(order.orderId);
  // An order in delivered_ is not given again but is still confirmed below, in case the store
  // reports it twice. When OnProductBought refuses, the order is neither noted nor confirmed, and
  // a later report can offer it again.
  const bool isGiven = !isNew || OnProductBought(order, channel);
  if (isAwaited) EndWait();
  if (!isGiven) return;
  delivered_.insert(order.orderId);
  if (isNew && (isAwaited || channel == CommdityChannel::Buy)) {
    ShowToast(Key::IapBuySuc);
    ProductBuyOver(true);
  }
  if (channel == CommdityChannel::FixOrders)
    Store().FixOrderResultByPlatStatic(order.orderId, "1", "");
  else if (channel != CommdityChannel::RestoreOrders)
    Store().BuySuccessCallBackFormUserStatic(order.orderId);
}

void IIap::HandleAbnormalOrders(bool isFixOrders, const std::vector<OrderData>& orders) {
  if (!orders.empty())
    CLog::Log(GameFrame::Utility::Text::Format("IAP:异常订单处理：isFixOrders={0} 订单个数={1}", isFixOrders,
                                               orders.size()));
  for (const OrderData& order : orders) {
    const bool isPaid = order.orderStats == "1";
    // Fix orders go to HandOver whatever their status. Others need "1" as orderStats: with
    // clientStatus "0" they are handed over, with another value just confirmed again.
    if (isFixOrders || (isPaid && order.clientStatus == "0"))
      HandOver(order, isFixOrders ? CommdityChannel::FixOrders : CommdityChannel::FailedOrders);
    else if (isPaid)
      Store().BuySuccessCallBackFormUserStatic(order.orderId);
  }
}

void IIap::StartRestoreBuy() {
  if (!isSupportPay_ || !isInit_ || IsWaiting()) return;
  BeginWait();
  Store().StartRestoreStatic();
}

void IIap::OnRestoreResult(const std::vector<OrderData>& orders) {
  // Comes before the loop, so that HandOver sees no wait and shows no purchase message for each
  // order; one message follows at the end.
  EndWait();
  for (const OrderData& order : orders) {
    CLog::Log("IAP: 恢复商品:data=[" + order.productID + "]");
    HandOver(order, CommdityChannel::RestoreOrders);
  }
  SDKToolManager::Instance().ShowToast(
      orders.empty() ? GameFrameLang::Get(GameFrameLang::GFLangKey::Iap_NothingToRestore)
                     : GameFrameLang::Get(Key::IapRestoreSuc));
}

void IIap::QuerySubscription(const std::string& gameKey) {
  if (!isInit_) return;
  CLog::LogCode("IAP:发起订阅商品查询：GameKey=[" + gameKey + "]");
  const ProductData* const product = productList ? productList->products.Find(gameKey) : nullptr;
  if (!product) return CLog::LogCode("IAP:未找到对应商品配置：GameKey=[" + gameKey + "]");
  if (product->productType != IapDefine::subscription)
    return CLog::LogCode("IAP:该商品不是订阅类型：GameKey=[" + gameKey + "]");
  Store().GetSubscriptionResultStatic(product->productID, productList->productKey);
}

void IIap::OnSubscriptionData(const std::string& productID, const std::string& status,
                              const std::string& expiresDate) {
  // "1" and "2" pass as numbers; anything else, also "", becomes 0.
  OnSubscriptionResult(productID, status == "1" ? 1 : status == "2" ? 2 : 0, expiresDate);
}

}  // namespace KRMSDK::Iap
