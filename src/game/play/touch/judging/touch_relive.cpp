// The price of going on, the items of a level, the speed of the notes and the grade.
#include <algorithm>
#include <charconv>
#include <string>
#include <utility>

#include "game/config/tables/item_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/note_rows.h"
#include "game/config/tables/system_tables.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/notes/tone_key_base.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/play/touch/judging/touch_level.h"
#include "game/play/touch/lines/level_messages.h"
#include "game/progress/items/game_product.h"
#include "game/progress/items/item_const.h"
#include "game/progress/player/player_control.h"
#include "sdk/report/report_manager.h"

namespace Proj_Pvlo::Touch {

namespace {

using KRMSDK::ReportManager;
using Player::PlayerControl;
namespace Records = KRMSDK::NewReport::JsonProperties;

}  // namespace

// The price doubles with each death up to the maximum. With a base of 10 and a maximum of 100, the
// deaths cost 10, 20, 40, 80 and then 100.
int TouchControl::GetReliveGoldCost() const {
  const SettingConfig& setting = SystemTables::Instance().settingConfig;
  double cost = setting.Relive_Gold_BaseCost;
  // The loop stops once the maximum is reached, so a high count can't drive the price beyond what
  // an int holds.
  for (int death = 1; death < levelDataPlaying_.ReliveCount && cost < setting.Relive_Gold_MaxCost; ++death)
    cost *= 2;
  return static_cast<int>(std::min<double>(cost, setting.Relive_Gold_MaxCost));
}

bool TouchControl::LevelRelive(ReliveType reliveType) {
  // Nothing to revive counts as success and costs nothing, so a second press after the first went
  // through doesn't pay twice.
  if (!level_ || !isOutOfHealth_) return true;
  // Any other type keeps this currency and the price 0.
  ItemGetType currency = ItemGetType::Ad_Count;
  int price = 0;
  if (reliveType == ReliveType::Gold) currency = ItemGetType::Gold_Count, price = GetReliveGoldCost();
  if (reliveType == ReliveType::Stone)
    currency = ItemGetType::Stone_Count, price = SystemTables::Instance().settingConfig.Relive_Stone;
  // Paid before any state changes: when it is refused, the run stays out of health and can be
  // asked about again.
  if (!PlayerControl::I().Pay(currency, price, {.level = levelDataPlaying_.LevelId})) return false;

  isOutOfHealth_ = false;
  levelHP_ = SystemTables::Instance().settingConfig.AllMusic_HP;
  level_->LevelPlayPause(true, false);
  Msg::MainUI_InitLevelInfo.Send();
  // The last note can be the one that took the health. CheckTonePlayOver then marked the song as
  // over without planning the success, which is made up for here.
  if (isSongOver_) PlanSuccess();

  auto revive = ReportManager::Instance().GetNewReportJsonData<Records::game_revive>();
  revive->mode_level = levelDataPlaying_.LevelId;
  const auto& rows = level_->NowLevelMusicInfo();
  const int lastMs = rows.empty() ? 0 : std::prev(rows.end())->second.time;
  // At 45000 ms of a song whose last note lies at 60000 this gives 75. A song without rows reports
  // 100.
  revive->mode_level_progress = lastMs > 0 ? static_cast<int>(LevelMs() * 100 / lastMs) : 100;
  ReportManager::Instance().NewReportGameRevive(revive);
  return true;
}

bool TouchControl::PurchaseLevelProduct(int productId, int productCount) {
  // Choosing a product a second time takes it off the list. False therefore means that it is not
  // chosen now, whether it was taken off, is unknown or can't be paid.
  if (purchaseLevelProducts.Remove(productId)) return false;
  const GameProductConfig* const product = ItemTables::Instance().dicGameProduct.Find(productId);
  if (!product) return false;
  // The check runs on a copy that holds the new product beside the earlier ones, so their cost is
  // weighed together and a refusal leaves the list as it was.
  auto chosen = purchaseLevelProducts;
  chosen.Add(productId, productCount);
  if (!PlayerControl::I().CheckProductsCost(chosen, static_cast<ItemGetType>(product->getType), true))
    return false;
  purchaseLevelProducts = std::move(chosen);
  return true;
}

void TouchControl::SettleLevelItem() {
  // Emptied first: a second press while the screen closes must not pay again.
  for (const auto& [productId, count] : std::exchange(purchaseLevelProducts, {}))
    for (int i = 0; i < count; ++i) BuyLevelItem(productId);
}

void TouchControl::BuyLevelItem(int productId) {
  const GameProductConfig* const row = ItemTables::Instance().dicGameProduct.Find(productId);
  const auto product = row ? ItemConst::GetProduct(*row, 1) : nullptr;
  auto item = product ? std::dynamic_pointer_cast<LevelItemBase>(product->GameItem) : nullptr;
  // Nothing is paid until the product is known to hold a level item and may be bought.
  if (!item || !product->CheckBuy()) return;
  product->Buy();
  LevelItems[productId] = std::move(item);
}

void TouchControl::ChangeLevelPlayRate(bool isUp) {
  using Audio::AudioConst;
  const auto& rates = MusicTables::Instance().dicPlayRate;
  if (rates.empty()) return;
  // Comparing for equality works for a rate that was itself taken from this table; any other
  // starts from the first row.
  auto row = std::find_if(rates.begin(), rates.end(), [](const auto& entry) {
    return entry.second.blockRate == AudioConst::LevelPlayRate();
  });
  if (row == rates.end()) row = rates.begin();
  // Neighbours are found by id, so the ids have to follow each other without gaps. At either end
  // there is no neighbour and the rate stays.
  if (const auto* next = rates.Find(row->first + (isUp ? 1 : -1)))
    AudioConst::SetLevelPlayRate(next->blockRate);
  TouchConst::InitFallAndLines();
}

int TouchControl::FullScore() {
  // Kept once worked out, so the answer outlasts the level. The 0 given without a level is not
  // kept.
  if (nowLevelFullScore_) return *nowLevelFullScore_;
  if (!level_) return 0;
  int64_t hits = 0, full = 0, previous = 0;
  for (const auto& [id, row] : level_->NowLevelMusicInfo()) hits += Proj_Pvlo::HitCount(row);
  for (const auto& [id, row] : MusicTables::Instance().dicHit) {
    // Each row pays for the hits between the row before and its own hitCount. With 100 points up
    // to 10, 200 up to 50 and 30 hits, that is 10 * 100 + 20 * 200 = 5000.
    const int64_t upTo = std::min<int64_t>(row.hitCount, hits);
    full += row.perfectScore * std::max<int64_t>(upTo - previous, 0);
    previous = std::max(previous, upTo);
  }
  // Summed in 64 bits and cut to the int range only here, so a long song can't overflow on the
  // way.
  nowLevelFullScore_ = static_cast<int>(std::min<int64_t>(full, std::numeric_limits<int>::max()));
  return *nowLevelFullScore_;
}

const SettleScoreConfig& TouchControl::GetLevelScoreSettleConfig(int score) {
  const auto& grades = MusicTables::Instance().dicSettleScore;
  // Needs at least one grade in the table, and the worst has to come last.
  const auto& lowest = std::prev(grades.end())->second;
  const int full = FullScore();
  if (full <= 0) return lowest;
  const double percent = score * 100.0 / full;
  // The grades have to fall by percentage, as the first one reached wins: with 90, 70 and 50, a
  // score of 75 percent gets the second.
  for (const auto& [id, grade] : grades)
    if (grade.scorePercent <= percent) return grade;
  return lowest;
}

}  // namespace Proj_Pvlo::Touch
