#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/core/data/record.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace Proj_Pvlo {

class GameProductBase;
struct GameProductConfig;
struct GameRewardConfig;

struct GameRewardData {
  int itemId = 0;
  int itemCount = 0;
  GF_RECORD(itemId, itemCount)
  bool operator==(const GameRewardData&) const = default;
};

// What the reward pop-up offers beside the reward that an activity has just given. The pop-up takes it and
// sets it back.
struct ActivityRewardReport {
  int ADRewardMul = 1;  // 0 an extra reward, 1 a plain one, n: a video pays n - 1 times more
  int ADReportId = 0;   // row of VideoBtnConfig
};

// Items that the game itself deals with, found in the tables by their kind.
class ItemConst {
 public:
  static int ItemId_Gold();
  static int ItemId_Stone();
  static int ItemId_Energy();
  static int ItemId_EnergyUp();
  static int ItemId_Exp();
  static int Subscribe_AdvanceVer_ItemId();
  static int Subscribe_AdvanceVerFree_Id();
  // Products that a video pays for.
  static int ProductId_GoldByAD();
  static int ProductId_StoreByAD();
  static int ProductId_EnergyByAD();

  static std::string lang_gold();
  static std::string lang_stone();
  static std::string lang_energy();
  static std::string icon_gold();
  static std::string icon_stone();

  static inline ActivityRewardReport ActivityRewardReportData;

  // Rewards as tables write them: item, count.
  static GameRewardData GetRewardDataByInts(const std::vector<int>& values);
  static std::vector<GameRewardData> RangeReward(const std::vector<GameRewardConfig>& rewardConfigs);
  // None, with an error line, for an item that is not sold.
  static std::shared_ptr<GameProductBase> GetProduct(const GameProductConfig& productConfig,
                                                     int productCount);

  // Each control may be none.
  static void ShowReward(const GameRewardData& data, engine::Image* icon, engine::Text* count,
                         engine::Text* name);
  // " 1 day 3 hours" in the player's language.
  static std::string GetTimeStrBySecond(int seconds);
};

}  // namespace Proj_Pvlo
