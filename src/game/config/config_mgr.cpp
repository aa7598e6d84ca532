/*
 * Holds the game's configuration tables and answers questions about them. Load reads them one
 * after another, throws at the first that is missing or empty, and has the whole set checked at
 * the end. ReplaceTable puts one text in place of a table's source and loads a complete second
 * manager, which takes over only if that succeeds. The lookups hand out pointers into the tables,
 * so these must not be kept across a Load or a ReplaceTable.
 */
#include "game/config/config_mgr.h"

#include "engine/app/window.h"
#include "framework/core/clog.h"
#include "framework/core/game_frame_exception.h"
#include "framework/core/random_helper.h"
#include "game/config/config_checks.h"
#include "game/config/game_define.h"

namespace Proj_Pvlo {

namespace {

using GameFrame::CLog;
using GameFrame::ConfigRead;

[[noreturn]] void RaiseMissing(const char* table) {
  throw GameFrame::GameFrameException(std::string("The table '") + table + "' is missing or can't be read.");
}

// The table's name is that of its row class.
template <class Row>
void Read(const char* name, ConfigMgr::Table<Row>& table) {
  // A table without rows counts as missing. The target is assigned after the check, so a failed
  // read leaves its old content.
  auto rows = ConfigRead::readConfig<Row>(name);
  if (!rows || rows->empty()) RaiseMissing(name);
  table = std::move(*rows);
}
template <class Row>
void ReadOne(const char* name, Row& row) {
  // For tables of which a single row is used; it is kept as a plain member instead of a map.
  auto first = ConfigRead::readConfigV<Row>(name);
  if (!first) RaiseMissing(name);
  row = std::move(*first);
}

// Rewards are drawn by weight.
struct WeighedReward : GameFrame::RandomObject {
  // Points into dicGameReward, which is enough because the pool lives no longer than the call that
  // draws from it.
  const GameRewardConfig* config = nullptr;
};

}  // namespace

ConfigMgr& ConfigMgr::Instance() {
  static ConfigMgr instance;
  return instance;
}

// An exception leaves the tables read so far in place and the rest as they were. To change a
// manager that is in use, load a fresh one and move it over, as ReplaceTable does.
void ConfigMgr::Load() {
  Read("MusicConfig", dicMusic);
  Read("LevelConfig", dicLevel);
  Read("PlayDifficultConfig", dicPlayDifficult);
  Read("GameModeConfig", dicGameMode);
  Read("MusicTagConfig", dicMusicTag);
  Read("LevelMusicStatisticConfig", dicLevelMusicStatistic);
  Read("HitConfig", dicHit);
  Read("SettleScoreConfig", dicSettleScore);
  Read("PlayRateConfig", dicPlayRate);
  Read("KeyArrangeConfig", dicKeyArrange);
  Read("FreePlayKeyConfig", dicFreePlayKey);
  Read("NoLineNoKeyArtConfig", dicNoLineNoKeyArt);
  Read("AudioSourceConfig", dicAudioSource);
  Read("GameItemConfig", dicGameItem);
  Read("GameProductConfig", dicGameProduct);
  Read("ProductChannelConfig", dicProductChannel);
  Read("GameRewardConfig", dicGameReward);
  Read("VIPConfig", dicVIP);
  ReadOne("FunctionOpenConfig", functionOpenConfig);
  Read("SkinSceneConfig", dicSkinScene);
  Read("SkinQualityConfig", dicSkinQuality);
  Read("UserLevelConfig", dicUserLevel);
  Read("UserIconConfig", dicUserIcon);
  Read("UserIconFrameConfig", dicUserIconFrame);
  Read("UserRecordConfig", dicUserRecord);
  Read("GameFunConfig", dicGameFun);
  Read("WorldTourConfig", dicWorldTour);
  ReadOne("StDailyTaskConfig", stDailyTaskConfig);
  Read("DailyTaskWeekRewardConfig", dicDailyTaskWeekReward);
  Read("DailyTaskSettleConfig", dicDailyTaskSettle);
  Read("WeekSTaskConfig", dicWeekSTask);
  Read("WeekSRewardConfig", dicWeekSReward);
  Read("BreakLevelConfig", dicBreakLevel);
  Read("BreakLevelRewardConfig", dicBreakLevelReward);
  Read("BreakLevelConditionConfig", dicBreakLevelCondition);
  Read("DebutRoadConfig", dicDebutRoad);
  Read("LimitPalaceConfig", dicLimitPalace);
  Read("WeeksSigninConfig", dicWeeksSignin);
  Read("OfflineConfig", dicOffline);
  Read("AchieveConfig", dicAchieve);
  Read("EffectConfig", dicEffect);
  Read("AudioConfig", dicAudio);
  Read("VideoBtnConfig", dicVideoBtn);
  Read("LoadingTipConfig", dicLoadingTip);
  Read("GuideConfig", dicGuide);
  Read("ChannelConfig", dicChannel);
  Read("ChannelProcedureConfig", dicChannelProcedure);
  ReadOne("SettingConfig", settingConfig);
  // Last, because the check is given the whole manager and needs its tables filled.
  CheckTables(*this);
}

void ConfigMgr::ReplaceTable(const std::string& name, const std::string& text) {
  // A copy of the reader in force, which may itself come from an earlier replacement. The new
  // reader asks it for other names, so replacements of different tables add up, and for the same
  // name the latest wins.
  const auto shipped = ConfigRead::configRes;
  ConfigRead::configRes = [=](const std::string& table) {
    return table == name ? std::optional(text) : shipped(table);
  };
  try {
    // Everything is read again, so that the new table is checked together with the others. Until
    // the move, this manager keeps its old content.
    ConfigMgr changed;
    changed.Load();
    *this = std::move(changed);
  } catch (const std::exception& error) {
    // Without this, the rejected text would be read again at the next Load.
    ConfigRead::configRes = shipped;
    CLog::Error("The shipped table " + name + " stays in force: " + error.what());
  }
}

// The two free modes replace the given id with a fixed one, 99 or 100. On a screen narrower than
// 16:9, 1000 is added: id 4 becomes 1004 at 1600 x 1200 and stays 4 at 1920 x 1080, and the free
// piano's 99 becomes 1099.
int ConfigMgr::GetKeyArrangeId(int normalId) const {
  int id = normalId;
  if (GameDefine::PlayMode() == GamePlayMode::FreePianoPlay) id = 99;
  if (GameDefine::PlayMode() == GamePlayMode::DrumSetPlay) id = 100;
  // Compared as 32-bit numbers: 1920 x 1080 is exactly as wide as the limit then.
  const engine::Vec2 size = engine::Window::Size();
  const bool narrow = size.x / size.y < 1.7777778f;
  return narrow ? id + 1000 : id;
}

// An unknown id gives an error line and null, so callers have to check the result.
const GameItemConfig* ConfigMgr::GetItemConfigById(int id) const {
  const GameItemConfig* item = dicGameItem.Find(id);
  if (!item) CLog::Error("查找物品id " + std::to_string(id) + " 错误");
  return item;
}

// Goes through the whole table, as it is keyed by product and several products may contain the
// same item. No match gives an empty list, without an error line.
std::vector<const GameProductConfig*> ConfigMgr::GetProductConfigsByItemId(int itemId) const {
  std::vector<const GameProductConfig*> products;
  for (const auto& [id, product] : dicGameProduct)
    if (product.itemId == itemId) products.push_back(&product);
  return products;
}

std::vector<GameRewardConfig> ConfigMgr::GetRewardConfigsByRewardTypeId(int rewardTypeId,
                                                                        int RandomCount) const {
  std::vector<WeighedReward> pool;
  for (const auto& [id, reward] : dicGameReward) {
    if (reward.rewardType != rewardTypeId) continue;
    WeighedReward entry;
    entry.Weight = reward.weight;
    entry.config = &reward;
    pool.push_back(entry);
  }
  // Just reported: the empty pool then passes through the rest and gives an empty list.
  if (pool.empty()) CLog::Error("奖池类型id " + std::to_string(rewardTypeId) + " 没有任何奖励配置");
  // Drawn by weight only when there are more rewards than asked for. With a count of 3, a pool of
  // 5 is drawn from, while a pool of 2 is returned whole, in table order and whatever the weights.
  // A draw without a result gives no rewards.
  if (static_cast<int>(pool.size()) > RandomCount)
    pool = GameFrame::RandomHelper::GetRandomWeight(pool, RandomCount).value_or(std::vector<WeighedReward>());
  // Rows are copied, so the result stays usable after the tables have been exchanged.
  std::vector<GameRewardConfig> rewards;
  for (const WeighedReward& entry : pool) rewards.push_back(*entry.config);
  return rewards;
}

}  // namespace Proj_Pvlo
