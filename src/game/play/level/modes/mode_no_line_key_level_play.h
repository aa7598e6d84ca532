#pragma once

#include "game/play/level/modes/mode_level_play.h"

namespace Proj_Pvlo::Level {

// A song on the keys of an octave, to which no tracks lead.
class Mode_NoLineKeyLevelPlay : public Mode_LevelPlay {
 protected:
  std::vector<int> OwnLights() const override;
};

}  // namespace Proj_Pvlo::Level
