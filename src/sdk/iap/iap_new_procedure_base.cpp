/*
 * Keeps the record of what the player owns for good and which subscriptions run, and lets it
 * decide whether a purchase or a restore goes to the store. InitIap loads the record, and later
 * changes save it whole. Paid orders come in through OnProductBought: consumables go to the game,
 * lasting goods into the record, while a subscription is recorded only when the store's answer
 * reaches OnSubscriptionResult.
 */
#include "sdk/iap/iap_new_procedure_base.h"

#include <algorithm>
#include <vector>

#include "framework/core/text/clog.h"
#include "framework/lang/game_frame_lang.h"
#include "sdk/core/sdk_extension.h"
#include "sdk/core/sdk_tool_manager.h"
#include "sdk/core/util.h"

namespace KRMSDK::Iap {

using GameFrame::CLog;
using GameFrame::GameFrameLang;

namespace {

// 2 means owned in the record but expired in an answer, so the two sets must not be mixed.
enum { kRunning = 1, kOwned = 2 };   // states of a Commodity
enum { kActive = 1, kExpired = 2 };  // answers about a subscription

}  // namespace

void IapNewProcedureBase::InitIap(bool useDefaultLoadingUI, bool useDefaultTips) {
  // Filled before the base class starts, since that begins to take orders and they are checked
  // against the record. Of two entries with one key the first stays.
  commodities_.Clear();
  for (const Commodity& commodity : Util::ReadCommodityInfo()) {
    if (commodities_.ContainsKey(commodity.GameKey))
      CLog::Warning("IAP:本地非消耗性道具存储异常，重复的商品GameKey：[" + commodity.GameKey + "]");
    else
      commodities_.Add(commodity.GameKey, commodity);
  }
  isDesignMode_ = !SDKExtension::IsOpen(SDKOpenFunction::DesignMode);
  IIap::InitIap(useDefaultLoadingUI, useDefaultTips);
}

// The pointer leads into the record, and an answer about a subscription removes its entry, so
// don't keep it.
const Commodity* IapNewProcedureBase::TryGetCommodity(const std::string& gameKey) const {
  return commodities_.Find(gameKey);
}

void IapNewProcedureBase::RequestBuyProduct(const std::string& gameKey, const std::string& ext) {
  const ProductData* const product = productList ? productList->products.Find(gameKey) : nullptr;
  if (!product) return CLog::LogCode("IAP:请检查商品配置表，商品配置表未包含GameKey=[" + gameKey + "]");
  // An owned product of type "0" ends in the toast, while one of type "1" goes to the store each
  // time.
  if (isDesignMode_ || product->productType == IapDefine::Consumable || !HaveCommodity(gameKey))
    return StartBuyProduct(product->productID, ext);
  SDKToolManager::Instance().ShowToast(GameFrameLang::Get(GameFrameLang::GFLangKey::Iap_AlreadyBuy));
}

void IapNewProcedureBase::RequestCheckSubscription(const std::string& gameKey) {
  if (!HaveCommodity(gameKey)) return CLog::Log("IAP:本地未购买此订阅，查询不到");
  QuerySubscription(gameKey);
}

void IapNewProcedureBase::RequestCheckAllSubscription() {
  for (const auto& [gameKey, commodity] : commodities_)
    if (commodity.productType == IapDefine::subscription) QuerySubscription(gameKey);
}

void IapNewProcedureBase::RequestRestoreBuy() {
  const auto isMissing = [this](const auto& entry) {
    // One unowned product of type "0" or "2" is enough to ask the store; consumables don't count,
    // as no order adds them to the record.
    return entry.second.productType != IapDefine::Consumable && !HaveCommodity(entry.first);
  };
  if (isDesignMode_ ||
      (productList && std::any_of(productList->products.begin(), productList->products.end(), isMissing)))
    return StartRestoreBuy();
  SDKToolManager::Instance().ShowToast(GameFrameLang::Get(GameFrameLang::GameFrameLangKey::IapRestoreSuc));
}

bool IapNewProcedureBase::OnProductBought(const OrderData& order, CommdityChannel channel) {
  const ProductData* const product = productList ? productList->ById(order.productID) : nullptr;
  if (!product) return false;
  const std::string& key = product->GameKey;
  CLog::LogCode("IAP:获得商品,productID=[" + order.productID + "] productType:" + product->productType +
                " GameKey:" + key);
  if (product->productType == IapDefine::Consumable)
    return ReceiveConsumableCommodity(channel, key, order.orderId);
  if (product->productType == IapDefine::NoConsumable) {
    // A repeated order adds no second entry, but the game is still told.
    if (!HaveCommodity(key)) AddCommodity({key, product->productType, kOwned, ""});
    ReshNonConsumableState(key);
  } else if (product->productType == IapDefine::subscription) {
    QuerySubscription(key);  // what is owned follows from the answer
  }
  return true;
}

void IapNewProcedureBase::OnSubscriptionResult(const std::string& productID, int state,
                                               const std::string& expiresDate) {
  const ProductData* const product = productList ? productList->ById(productID) : nullptr;
  if (!product)
    return CLog::LogCode("IAP:订阅查询失败。请检查内购配置表，productID=[" + productID +
                         "] 未找到相应的Gameky");
  // The answer 0 proves nothing, so the record stays as it is.
  if (state != kActive && state != kExpired) return;
  // Removed on both answers: 1 puts the entry back with the new date, 2 leaves it out, and either
  // way the record is saved before the game hears of it.
  commodities_.Remove(product->GameKey);
  if (state == kActive)
    AddCommodity({product->GameKey, IapDefine::subscription, kRunning, expiresDate});
  else
    Save();
  ReshNonConsumableState(product->GameKey);
}

void IapNewProcedureBase::AddCommodity(const Commodity& commodity) {
  CLog::LogCode("IAP:新增非消耗性道具：" + commodity.GameKey);
  commodities_.Add(commodity.GameKey, commodity);
  Save();
}

// Writes the whole record, so it has to follow the change.
void IapNewProcedureBase::Save() const {
  std::vector<Commodity> owned;
  for (const auto& [key, commodity] : commodities_) owned.push_back(commodity);
  Util::SaveCommodityInfo(owned);
}

}  // namespace KRMSDK::Iap
