#pragma once

#include "game/play/level/modes/song_field.h"

namespace Proj_Pvlo::Level {

// A song whose notes the player sounds.
class Mode_LevelPlay : public SongField {
 public:
  void LevelStart() override;

 protected:
  engine::Routine PlayMode_PlayPause(bool isPlay, bool isFirstStart) override;
};

}  // namespace Proj_Pvlo::Level
