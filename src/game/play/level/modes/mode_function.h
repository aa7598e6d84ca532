#pragma once

#include "game/play/level/modes/song_field.h"

namespace Proj_Pvlo::Level {

// A lesson: a guide begins the song and leads through it. It costs nothing and can't be lost.
class Mode_Function : public SongField {
 public:
  bool IsLockLevelHP() const override { return true; }
  bool IsGuiding() const override { return true; }

 protected:
  void AwaitStart() override;
  engine::Routine PlayMode_PlayPause(bool isPlay, bool isFirstStart) override;
};

}  // namespace Proj_Pvlo::Level
