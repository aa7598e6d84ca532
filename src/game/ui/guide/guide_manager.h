/*
 * Keeps a saved list of the guide modules a player has behind them. A module that isn't in the
 * list counts as not over, so a new player starts with an empty one. Repeated SetOver calls for
 * one module add no second entry.
 */
#pragma once

#include <algorithm>
#include <vector>

#include "game/progress/account/record_manager.h"

namespace Proj_Pvlo {

struct GuideModuleData {
  int moduleId = 0;
  bool isOver = false;
  GF_RECORD(moduleId, isOver)
};

struct GuideUserData {
  std::vector<GuideModuleData> guideModules;
  GF_RECORD(guideModules)
};

// Which lessons the player has behind them, finished or skipped.
class GuideManager : public RecordManager<GuideUserData> {
 public:
  static constexpr const char* ClassName = "GuideManager";

  bool IsOver(int moduleId) const {
    return std::any_of(userData.guideModules.begin(), userData.guideModules.end(),
                       [=](const auto& module) { return module.moduleId == moduleId && module.isOver; });
  }
  void SetOver(int moduleId) {
    if (!IsOver(moduleId)) userData.guideModules.push_back({moduleId, true});
  }
};

}  // namespace Proj_Pvlo
