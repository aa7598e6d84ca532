#include "game/config/tables/config_mgr.h"

#include "engine/app/window.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"
#include "framework/core/text/random_helper.h"
#include "game/config/tables/config_checks.h"
#include "game/config/tables/game_define.h"
#include "game/config/tables/read_table.h"

namespace Proj_Pvlo {

namespace {

using GameFrame::CLog;
using GameFrame::ConfigRead;

// Rewards are drawn by weight.
struct WeighedReward : GameFrame::RandomObject {
  const GameRewardConfig* config = nullptr;
};

}  // namespace

ConfigMgr& ConfigMgr::Instance() {
  static ConfigMgr instance;
  return instance;
}

void ConfigMgr::Load() {
  LoadMusicTables(*this);
  LoadItemTables(*this);
  LoadActivityTables(*this);
  LoadSystemTables(*this);
  CheckTables(*this);
}

void ConfigMgr::ReplaceTable(const std::string& name, const std::string& text) {
  const auto shipped = ConfigRead::configRes;
  ConfigRead::configRes = [=](const std::string& table) {
    return table == name ? std::optional(text) : shipped(table);
  };
  try {
    ConfigMgr changed;
    changed.Load();
    *this = std::move(changed);
  } catch (const std::exception& error) {
    ConfigRead::configRes = shipped;
    CLog::Error("The shipped table " + name + " stays in force: " + error.what());
  }
}

int ConfigMgr::GetKeyArrangeId(int normalId) const {
  const int own = GameDefine::Mode().keyArrangeId;
  const int id = own ? own : normalId;
  // Compared as 32-bit numbers: 1920 x 1080 is exactly as wide as the limit then.
  const engine::Vec2 size = engine::Window::Size();
  const bool narrow = size.x / size.y < 1.7777778f;
  return narrow ? id + 1000 : id;
}

const GameItemConfig* ConfigMgr::GetItemConfigById(int id) const {
  const GameItemConfig* item = dicGameItem.Find(id);
  if (!item) CLog::Error("查找物品id " + std::to_string(id) + " 错误");
  return item;
}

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
  if (pool.empty()) CLog::Error("奖池类型id " + std::to_string(rewardTypeId) + " 没有任何奖励配置");
  if (static_cast<int>(pool.size()) > RandomCount)
    pool = GameFrame::RandomHelper::GetRandomWeight(pool, RandomCount).value_or(std::vector<WeighedReward>());
  std::vector<GameRewardConfig> rewards;
  for (const WeighedReward& entry : pool) rewards.push_back(*entry.config);
  return rewards;
}

}  // namespace Proj_Pvlo
