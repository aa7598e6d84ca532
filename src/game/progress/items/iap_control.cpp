/*
 * Brings purchases from the device's store to the player's record and keeps an order from being
 * given twice. BuyProduct starts a purchase, OnOrderStarted notes who placed it, and SendProduct
 * gives the goods. Two lists work together: the orders kept on this device in UserDataPrefs, and
 * grantedOrders in the player's record, which a synchronization may replace. UpdateIap therefore
 * goes through the device's orders again after one, and also asks about subscriptions, whose
 * answers arrive in SubscriptionResult.
 */
#include "game/progress/items/iap_control.h"

#include <algorithm>
#include <limits>
#include <memory>
#include <utility>

#include "engine/base/reset.h"
#include "engine/files/files.h"
#include "framework/core/data/json.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/storage/user_data_prefs.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "framework/core/time/server_time_module.h"
#include "framework/lang/lang_module.h"
#include "framework/server/game_data_version_mgr.h"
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
using GameFrame::Tools::Json;
using GameFrame::Utility::Text;

// An order that was placed on this device. Several players may use it and its store.
struct OwnOrder {
  std::string id;
  std::string player;   // "" for a guest, who may log in meanwhile and keeps what he has
  std::string product;  // "" until the money is there
  GF_RECORD(id, player, product)
};
using OwnOrders = std::vector<OwnOrder>;
const std::string kOwnOrders = "Iap_Orders";

OwnOrders ReadOwnOrders() {
  // Missing or unreadable text counts as an empty list.
  return Json::ToObject<OwnOrders>(UserDataPrefs::GetString(kOwnOrders, "[]")).value_or(OwnOrders());
}

OwnOrder* Find(OwnOrders& orders, const std::string& id) {
  const auto found =
      std::find_if(orders.begin(), orders.end(), [&id](const auto& order) { return order.id == id; });
  return found == orders.end() ? nullptr : &*found;
}

// False when the order is another player's.
bool TakeOwnOrder(const std::string& id, const std::string& product) {
  const std::string player = GlobalData::LoginUserID;
  OwnOrders orders = ReadOwnOrders();
  OwnOrder* order = Find(orders, id);
  // An order noted for a guest has an empty player and passes for whoever is logged in; the
  // assignment below then puts it in his name.
  if (order && !order->player.empty() && order->player != player) return false;
  if (!order) order = &orders.emplace_back();
  *order = {id, player, product};
  UserDataPrefs::SetString(kOwnOrders, Json::ToJson(orders));
  return true;
}

enum { kInForce = 1, kExpired = 2 };  // answers about a subscription

std::unique_ptr<IapControl> instance;
const engine::OnReset reset(engine::ResetStep::Memory, [] { instance.reset(); });

// Until a date of the store, which is told at UTC. Nothing for what is no date.
int SecondsUntil(const std::string& date) {
  const auto end = engine::DateTime::Parse(date);
  if (!end) return 0;
  const auto sinceUnix = std::chrono::floor<std::chrono::seconds>(*end - engine::DateTime(1970, 1, 1));
  const int64_t left = sinceUnix.count() - GameFrame::ServerTimeModule::GetNowUniversal();
  // A date that has passed gives 0, and one too far off for an int gives the largest int instead
  // of wrapping.
  return static_cast<int>(std::clamp<int64_t>(left, 0, std::numeric_limits<int>::max()));
}

}  // namespace

IapControl& IapControl::I() {
  if (!instance) instance = std::make_unique<IapControl>();
  return *instance;
}

void IapControl::InitIap(bool useDefaultLoadingUI, bool useDefaultTips) {
  isAccountChecked_ = false;
  // The loaded state may lack earlier grants, so the next UpdateIap has to check again.
  synchronized_ = GameFrame::Msg::GF_LoginSynDataOver.Listen([this] { isAccountChecked_ = false; });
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
  // Set before the calls, so the check runs once per loading even when an order in it can't be
  // given.
  if (!std::exchange(isAccountChecked_, true)) {
    GiveWhatIsMissing();
    CheckAllSubscribeProduct();
  }
  IapProcedureBase::UpdateIap();
}

// The player's state may have come from another device, which knew nothing of what was paid for here.
void IapControl::GiveWhatIsMissing() {
  // The loop runs over its own copy, while SendProduct rewrites the stored list. Orders without a
  // product were started but not paid, and are passed over.
  for (const OwnOrder& order : ReadOwnOrders())
    if (!order.product.empty()) SendProduct({order.id, order.product});
}

void IapControl::BuyProduct(const std::string& gameKey) {
  CLog::Log("购买产品 GameKey: " + gameKey);
  const std::string productId = GetCurrProductId(gameKey);
  if (productId.empty()) return CLog::Error("商品GameKey错误 gameKey: " + gameKey);
  RequestBuyProduct(productId, "");
}

void IapControl::RequestRestore() {
  const bool isKnown = Data<IapManager>().GetSubscribe_AdvanceVer_State();
  // Both must hold for the short way: the subscription is known and DesignMode is open. Otherwise
  // the base class restores.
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
    // When the product of a matching row is missing, that is logged and the search goes on, since
    // a later row may still fit.
    if (const GameProductConfig* const product = tables.dicGameProduct.Find(row.productId)) return product;
    CLog::Error("商品渠道已经匹配到了产品id与GameKey, 但是没有在商品渠道表配置 错误的商品id: " +
                std::to_string(row.productId));
  }
  CLog::Log("根据返回的商品id无法得到对应的商品参数 内购商品id: " + productId);
  return nullptr;
}

void IapControl::OnOrderStarted(const std::string& orderId) {
  // The empty product marks the order as unpaid, so GiveWhatIsMissing leaves it alone until
  // SendProduct fills it in.
  TakeOwnOrder(orderId, "");
  UserDataPrefs::OnSave();
}

bool IapControl::SendProduct(const KRMSDK::Iap::OrderData& order) {
  // CanGive comes first, because TakeOwnOrder already writes the product into the device's list.
  if (!CanGive() || !TakeOwnOrder(order.orderId, order.productID)) return false;
  auto& orders = Data<IapManager>().userData.grantedOrders;
  // An order granted before skips the giving but still reaches the flush, so a repeat can end with
  // true and no second gift.
  if (std::find(orders.begin(), orders.end(), order.orderId) == orders.end()) {
    // Keeps a product that couldn't be made from being searched for and logged at each new try.
    if (unknownProducts_.contains(order.productID)) return false;
    const GameProductConfig* const config = GetProductConfigByBackProductId(order.productID);
    const auto product = config ? ItemConst::GetProduct(*config, 1) : nullptr;
    if (!product) {
      unknownProducts_.insert(order.productID);
      return false;
    }
    CLog::Log("成功购买到商品,并返回获取到商品 id: " + std::to_string(config->id));
    // Ends with this block, before the flush below. Id and goods must be saved together: the id
    // alone would lose the purchase, the goods alone could be given again.
    const SavedAsOne together;
    orders.push_back(order.orderId);
    product->DeliverPaid();
    SavePlayer();
  }
  // The store may forget the order once the disk holds what was paid for.
  engine::files::Flush();
  // While something is unwritten the answer is false; if the order comes again, its id is found in
  // grantedOrders.
  return !engine::files::HasUnwritten();
}

void IapControl::CheckAllSubscribeProduct() {
  const ItemTables& tables = ItemTables::Instance();
  for (const auto& [id, item] : Data<Player::PlayerManager>().playerItemDatas) {
    if (item.itemCount < 1 || tables.dicGameItem.At(id).funType != ItemKind::Subscription) continue;
    // The store is asked by product, so an item sold by several products needs a question for
    // each.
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

  // An expired subscription counts as 0 seconds, whatever date came with it.
  const int left = state == kInForce ? SecondsUntil(dateTime) : 0;
  CLog::Log(Text::Format("商品id {0} 剩余订阅倒计时时间int: {1}", config->id, left));
  PlayerIapData& known = Data<IapManager>().userData;
  const bool isRunning = item->holdTime > 0;
  // With 600 seconds running from another product, an answer of 500 is dropped and one of 900
  // takes over.
  if (known.subscribedProduct != productId) {
    // An offer that has ended, or ends sooner, doesn't end the one that runs.
    if (left <= std::max(item->holdTime, 0)) return;
  } else if (isRunning && left > 0 && known.subscribedUntil == dateTime) {
    return;  // counted already; a clock that was changed since makes it neither longer nor shorter
  }
  // Only the known product gets here with 0 left. If it is running, the 0 goes on to
  // SetSubscribeResult; if it has stopped already, there is nothing to change.
  if (!isRunning && left < 1) return;
  // Kept so that the same answer is recognised above when a later check brings it again.
  known.subscribedProduct = productId;
  known.subscribedUntil = dateTime;
  subscription->SetSubscribeResult(left);
  SavePlayer();
}

}  // namespace Proj_Pvlo
