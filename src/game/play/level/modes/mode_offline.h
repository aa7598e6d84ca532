#pragma once

#include "game/play/level/modes/mode_music_play.h"

namespace Proj_Pvlo::Level {

// A level of the offline mode: it costs nothing, counts nowhere and begins by itself.
class Mode_Offline : public Mode_MusicPlay {
 protected:
  void AwaitStart() override { LevelStart(); }
};

}  // namespace Proj_Pvlo::Level
