#pragma once

#include <vector>

#include "game/progress/player/reward_data.h"

namespace Proj_Pvlo {

// What the player has got and is still to see. The account holds it already, so nothing is lost when the game
// ends before. PublicRewardUI shows what came in one moment together, and the rest one after another.
class ReceivedRewards {
 public:
  struct Gift {
    std::vector<GameRewardData> rewards;
    ActivityRewardReport video;  // what is offered beside it
  };
  // What is offered beside the reward that is being given; see ItemBase::AddReward.
  static inline ActivityRewardReport ActivityRewardReportData;

  // Shows them, or will after what is being shown. Uses up ActivityRewardReportData.
  static void Show(const std::vector<GameRewardData>& rewards);
  static bool AreWaiting();
  static Gift TakeNext();  // empty when none waits
  static void Forget();
};

}  // namespace Proj_Pvlo
