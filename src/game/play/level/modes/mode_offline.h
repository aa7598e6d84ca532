#pragma once

#include "game/play/level/modes/mode_music_play.h"

namespace Proj_Pvlo::Level {

// A level of the offline mode: it costs nothing, counts nowhere and begins by itself.
class Mode_Offline : public Mode_MusicPlay {
 public:
  void InitGameMode(int levelId) override { SongField::InitGameMode(levelId); }

 protected:
  void AwaitStart() override { LevelStart(); }
};

}  // namespace Proj_Pvlo::Level
