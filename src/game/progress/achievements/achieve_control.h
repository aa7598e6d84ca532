#pragma once

#include <memory>
#include <vector>

#include "framework/core/modules/control.h"
#include "game/config/tables/activity_tables.h"
#include "game/progress/player/player_level_data.h"

namespace Proj_Pvlo {

enum class AchieveModule { Level = 1 };

namespace AchieveConst {
inline constexpr int Level_BreakScore = 1, Level_CompleteHit = 2, Level_CompletePerfect = 3;
// Their rows, in the order of the table.
std::vector<const AchieveConfig*> GetAchieveModule(int module);
}  // namespace AchieveConst

// Something special that a run has reached, or not.
struct AchieveBase {
  const AchieveConfig& Config;
  bool IsComplete;
};

// Tells what was special about a run: the best score so far, no note left out, every note perfect.
class AchieveControl : public GameFrame::ControlBase<AchieveControl> {
 public:
  void OnInit() override { ActiveUpdate(false); }
  // One for each achievement of the module. It doesn't matter whether the run has been recorded already.
  std::vector<std::shared_ptr<AchieveBase>> ReachAchievement(int module, const Player::PlayerLevelData& run);
  // What the run of a level has reached, to be shown: "all perfect" takes the place of "all hit".
  std::vector<std::shared_ptr<AchieveBase>> MarksOf(const Player::PlayerLevelData& run);
};

}  // namespace Proj_Pvlo
