/*
 * Connects the playing code with the rest of the game: component names for templates, a hook for
 * the play mode and the shop within a level. LevelShop gets functions to check, charge and buy, so
 * it needs no knowledge of the player's account. Balances are read from PlayerManager after
 * PlayerControl has been told of the change.
 */
#include "game/config/main/play_room.h"

#include "engine/assets/template.h"
#include "framework/core/storage/data_manager.h"
#include "game/config/tables/item_tables.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/notes/block_disappear.h"
#include "game/play/level/scene/skin_animas.h"
#include "game/play/level/scene/track_strip.h"
#include "game/play/touch/judging/level_shop.h"
#include "game/play/touch/lines/touch_const.h"
#include "game/progress/items/game_product.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"
#include "sdk/report/report_manager.h"

namespace Proj_Pvlo {

namespace {

using Player::PlayerControl;
using Touch::LevelShop;

// Takes the amount off and returns the item id with the balance left: paying 30 from 100 gold
// calls ChangeGold(-30) and gives back 70. Whatever is not gold is paid in stones. Without an
// account the result is an empty Payment.
LevelShop::Payment Pay(ItemGetType currency, int amount) {
  const bool isGold = currency == ItemGetType::Gold_Count;
  PlayerControl& player = PlayerControl::I();
  isGold ? player.ChangeGold(-amount) : player.ChangeStone(-amount);
  const auto* account = GameFrame::DataManagerPool::Instance().GetModel<Player::PlayerManager>();
  if (!account) return {};
  return isGold ? LevelShop::Payment{ItemConst::ItemId_Gold(), account->PlayerGold()}
                : LevelShop::Payment{ItemConst::ItemId_Stone(), account->PlayerStone()};
}

void ReportCost(const GameProductConfig& product) {
  const auto* account = GameFrame::DataManagerPool::Instance().GetModel<Player::PlayerManager>();
  const bool isStone = static_cast<ItemGetType>(product.getType) == ItemGetType::Stone_Count;
  auto& reports = KRMSDK::ReportManager::Instance();
  auto cost = reports.GetNewReportJsonData<KRMSDK::NewReport::JsonProperties::item_cost>();
  cost->item_id = isStone ? ItemConst::ItemId_Stone() : ItemConst::ItemId_Gold();
  // Buy calls this after paying, so this is what remains, while item_number below is the price. A
  // price that does not begin with a number gives 0.
  cost->item_count = !account ? 0 : isStone ? account->PlayerStone() : account->PlayerGold();
  cost->item_number = std::atoi(product.price.c_str());
  cost->activity_name = "shop";
  cost->activity_mode = std::to_string(product.storeType);
  cost->activity_param = std::to_string(product.id);
  reports.NewReport_item_cost(cost);
}

// Gives the item bought, or null when nothing was bought. Its type is checked before paying, so
// the player is not charged for a product that is no level item; the report follows only a
// purchase.
std::shared_ptr<LevelItemBase> Buy(const GameProductConfig& row) {
  const auto product = ItemConst::GetProduct(row, 1);
  const auto item = product ? std::dynamic_pointer_cast<LevelItemBase>(product->GameItem) : nullptr;
  if (!item || !product->CheckBuy()) return nullptr;
  product->Buy();
  ReportCost(row);
  return item;
}

}  // namespace

void RegisterPlay() {
  using Registry = engine::ComponentRegistry;
  Registry::Add<Audio::BlockDisappear_Click>("BlockDisappear_Click");
  Registry::Add<Audio::BlockDisappear_Line>("BlockDisappear_Line");
  Registry::Add<Audio::BlockDisappear_LineBar>("BlockDisappear_LineBar");
  Registry::Add<Level::DistanceFade>("DistanceFade");
  Registry::Add<Level::LevelPlay_Skin1_FlowAlpha>("LevelPlay_Skin1_FlowAlpha");
  Registry::Add<Level::TrackStrip>("TrackStrip");

  GameDefine::onPlayMode = [] {
    Audio::AudioConst::InitAudioConst();
    Touch::TouchConst::InitTouchDetectLine();
  };

  LevelShop& shop = LevelShop::Get();
  shop.pay = Pay;
  shop.canPay = [](const GameFrame::OrderedMap<int, int>& products, ItemGetType currency) {
    return PlayerControl::I().CheckProductsCost(products, currency, true);
  };
  shop.buy = Buy;
}

}  // namespace Proj_Pvlo
