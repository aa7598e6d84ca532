#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/progress/player/item_lookup.h"
#include "game/progress/player/reward_data.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace Proj_Pvlo {

class GameProductBase;

// Names, pictures, rewards and products of items, and what ItemLookup knows.
class ItemConst : public ItemLookup {
 public:
  static std::string lang_gold();
  static std::string lang_stone();
  static std::string lang_energy();
  static std::string icon_gold();
  static std::string icon_stone();
  static std::string IconOf(ItemGetType currency);  // "" for other ways to pay

  // Rewards as tables write them: item, count.
  static GameRewardData GetRewardDataByInts(const std::vector<int>& values);
  static std::vector<GameRewardData> RangeReward(const std::vector<GameRewardConfig>& rewardConfigs);
  // None, with an error line, for an item that is not sold.
  static std::shared_ptr<GameProductBase> GetProduct(const GameProductConfig& productConfig,
                                                     int productCount);

  static std::string ProductName(const GameProductConfig& productConfig);  // in the player's language

  // Each control may be none.
  static void ShowReward(const GameRewardData& data, engine::Image* icon, engine::Text* count,
                         engine::Text* name);
  // " 1 day 3 hours" in the player's language.
  static std::string GetTimeStrBySecond(int seconds);
};

}  // namespace Proj_Pvlo
