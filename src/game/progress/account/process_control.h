#pragma once

#include "framework/core/control.h"

namespace Proj_Pvlo {

// How far the player has come in this run of the game, which decides when the game asks for something.
class ProcessControl : public GameFrame::ControlBase<ProcessControl> {
 public:
  static constexpr int NET_CompleteLevelCount = 2;

  int SDK_StartLevelCount = 0;
  int SDK_CompleteLevelCount = 0;

  // Asks for a rating once enough levels are completed.
  void ShowEvaluate();
};

}  // namespace Proj_Pvlo
