#pragma once

#include "game/play/level/modes/free_play.h"

namespace Proj_Pvlo::Level {

// A drum set: eight pads that stand in the scene.
class Mode_DrumSetPlay : public FreePlay {
 public:
  Mode_DrumSetPlay() : FreePlay("DrumSetPlay", "DrumSetPlayUI") {}
  std::vector<Letter> Letters() const override;

 protected:
  bool BuildKeys(const KeyArrangeConfig& row) override;
};

}  // namespace Proj_Pvlo::Level
