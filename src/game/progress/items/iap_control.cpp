#include "game/progress/items/iap_control.h"

#include <algorithm>
#include <limits>
#include <memory>
#include <utility>

#include "engine/base/reset.h"
#include "engine/files/files.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/storage/user_data_prefs.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "framework/core/time/server_time_module.h"
#include "framework/lang/lang_module.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/item_tables.h"
#include "game/progress/account/saved_as_one.h"
#include "game/progress/items/game_product.h"
#include "game/progress/items/item_const.h"
#include "game/progress/items/item_kinds.h"
#include "game/progress/player/iap_manager.h"
#include "game/progress/player/player_manager.h"
#include "sdk/core/sdk_extension.h"

namespace Proj_Pvlo {

namespace {

using GameFrame::CLog;
using GameFrame::GlobalData;
using GameFrame::UserDataPrefs;
using GameFrame::Utility::Text;

// Several players may use this device and its store: who has ordered, by the order's number.
const std::string kBuyer = "Iap_Buyer_";

enum { kInForce = 1, kExpired = 2 };  // answers about a subscription

std::unique_ptr<IapControl> instance;
const engine::OnReset reset(engine::ResetStep::Memory, [] { instance.reset(); });

// Until a date of the store, which is told at UTC. Nothing for what is no date.
int SecondsUntil(const std::string& date) {
  const auto end = engine::DateTime::Parse(date);
  if (!end) return 0;
  const auto sinceUnix = std::chrono::floor<std::chrono::seconds>(*end - engine::DateTime(1970, 1, 1));
  const int64_t left = sinceUnix.count() - GameFrame::ServerTimeModule::GetNowUniversal();
  return static_cast<int>(std::clamp<int64_t>(left, 0, std::numeric_limits<int>::max()));
}

}  // namespace

IapControl& IapControl::I() {
  if (!instance) instance = std::make_unique<IapControl>();
  return *instance;
}

void IapControl::InitIap(bool useDefaultLoadingUI, bool useDefaultTips) {
  isSubscriptionChecked_ = false;
  unknownProducts_.clear();
  IapProcedureBase::InitIap(useDefaultLoadingUI, useDefaultTips);
}

// The player's record must be there, and no reward is to lie over a running song in which nobody waits for
// it.
bool IapControl::CanGive() const {
  return IsPlayerRecordOpen() && (IsWaiting() || !Screens::IsOpen("MainUI"));
}

void IapControl::UpdateIap() {
  if (!CanGive()) return;
  if (!std::exchange(isSubscriptionChecked_, true)) CheckAllSubscribeProduct();
  IapProcedureBase::UpdateIap();
}

void IapControl::BuyProduct(const std::string& gameKey) {
  CLog::Log("购买产品 GameKey: " + gameKey);
  const std::string productId = GetCurrProductId(gameKey);
  if (productId.empty()) return CLog::Error("商品GameKey错误 gameKey: " + gameKey);
  RequestBuyProduct(productId, "");
}

void IapControl::RequestRestore() {
  const bool isKnown = Data<IapManager>().GetSubscribe_AdvanceVer_State();
  if (!isKnown || !KRMSDK::SDKExtension::IsOpen(KRMSDK::SDKOpenFunction::DesignMode))
    return IapProcedureBase::RequestRestore();
  CheckAllSubscribeProduct();
  Screens::Tell("Subscribe.AdvanceVer.ReStoreSuccess");
}

const ProductChannelConfig* IapControl::GetProductChannel(const std::string& gameKey) const {
  const int platform = static_cast<int>(GameFrame::AppSetting::EPlatformType);
  for (const auto& [id, row] : ItemTables::Instance().dicProductChannel)
    if (row.productGameKey == gameKey && row.channelId == platform) return &row;
  CLog::Error(Text::Format("未能匹配到渠道[ {0} ] 的产品Gamekey: {1}", platform, gameKey));
  return nullptr;
}

std::string IapControl::LocalPrice(const std::string& gameKey) const {
  const ProductChannelConfig* const row = GetProductChannel(gameKey);
  return row ? GameFrame::Lang{row->price}.Value() : "";
}

const GameProductConfig* IapControl::GetProductConfigByBackProductId(const std::string& productId) const {
  const ItemTables& tables = ItemTables::Instance();
  for (const auto& [id, row] : tables.dicProductChannel) {
    if (!CheckProductId(row.productGameKey, productId)) continue;
    if (const GameProductConfig* const product = tables.dicGameProduct.Find(row.productId)) return product;
    CLog::Error("商品渠道已经匹配到了产品id与GameKey, 但是没有在商品渠道表配置 错误的商品id: " +
                std::to_string(row.productId));
  }
  CLog::Log("根据返回的商品id无法得到对应的商品参数 内购商品id: " + productId);
  return nullptr;
}

void IapControl::OnOrderStarted(const std::string& orderId) {
  const std::string buyer = GlobalData::LoginUserID;
  if (buyer.empty()) return;  // a guest may log in meanwhile, and keeps what he has
  UserDataPrefs::SetString(kBuyer + orderId, buyer);
  UserDataPrefs::OnSave();
}

bool IapControl::SendProduct(const KRMSDK::Iap::OrderData& order) {
  const std::string buyer = UserDataPrefs::GetString(kBuyer + order.orderId);
  const bool isOthers = !buyer.empty() && buyer != GlobalData::LoginUserID.Get();
  if (isOthers || !CanGive()) return false;
  auto& orders = Data<IapManager>().userData.grantedOrders;
  if (std::find(orders.begin(), orders.end(), order.orderId) == orders.end()) {
    if (unknownProducts_.contains(order.productID)) return false;
    const GameProductConfig* const config = GetProductConfigByBackProductId(order.productID);
    const auto product = config ? ItemConst::GetProduct(*config, 1) : nullptr;
    if (!product) {
      unknownProducts_.insert(order.productID);
      return false;
    }
    CLog::Log("成功购买到商品,并返回获取到商品 id: " + std::to_string(config->id));
    const SavedAsOne together;
    orders.push_back(order.orderId);
    UserDataPrefs::DeleteKey(kBuyer + order.orderId);
    product->DeliverPaid();
    SavePlayer();
  }
  // The store may forget the order once the disk holds what was paid for.
  engine::files::Flush();
  return !engine::files::HasUnwritten();
}

void IapControl::CheckAllSubscribeProduct() {
  const ItemTables& tables = ItemTables::Instance();
  for (const auto& [id, item] : Data<Player::PlayerManager>().playerItemDatas) {
    if (item.itemCount < 1 || tables.dicGameItem.At(id).funType != ItemKind::Subscription) continue;
    for (const GameProductConfig* product : tables.GetProductConfigsByItemId(id))
      CheckSubscriptionResult(product->price);
  }
}

void IapControl::SubscriptionResult(const std::string& productId, int state, const std::string& dateTime) {
  const auto* const config = productId.empty() ? nullptr : GetProductConfigByBackProductId(productId);
  if (!config) return;
  CLog::Log("请求查询订阅后回调, 并得到订阅商品id: " + std::to_string(config->id));
  const auto* const item = Data<Player::PlayerManager>().playerItemDatas.Find(config->itemId);
  const auto subscription =
      std::dynamic_pointer_cast<SubscribeItemBase>(FactoryBase(config->itemId).Produce());
  if (!item || !subscription || (state != kInForce && state != kExpired)) return;  // the countdown goes on

  const int left = state == kInForce ? SecondsUntil(dateTime) : 0;
  CLog::Log(Text::Format("商品id {0} 剩余订阅倒计时时间int: {1}", config->id, left));
  PlayerIapData& known = Data<IapManager>().userData;
  const bool isRunning = item->holdTime > 0;
  if (known.subscribedProduct != productId) {
    // An offer that has ended, or ends sooner, doesn't end the one that runs.
    if (left <= std::max(item->holdTime, 0)) return;
  } else if (isRunning && left > 0 && known.subscribedUntil == dateTime) {
    return;  // counted already; a clock that was changed since makes it neither longer nor shorter
  }
  if (!isRunning && left < 1) return;
  known.subscribedProduct = productId;
  known.subscribedUntil = dateTime;
  subscription->SetSubscribeResult(left);
  SavePlayer();
}

}  // namespace Proj_Pvlo
