#pragma once

#include "game/play/level/modes/song_field.h"

namespace Proj_Pvlo::Level {

// A song that waits for the player: each note of its tune holds the field at the line until it is struck.
class Mode_PausePlay : public SongField {
 public:
  void Freeze(bool frozen) override;
  bool PlanTone(const MusicPlayConfig& musicConfig, float forcePercent, double inMs) override;

 protected:
  bool IsPlayable(const MusicPlayConfig& row) const override;
  Audio::LevelToneKey* MakeKey(engine::SceneObject& model) override;
  void AwaitStart() override;
  engine::Routine PlayMode_PlayPause(bool isPlay, bool isFirstStart) override;

 private:
  double NextNoteMs() const;  // of those that are on their way or wait
  bool IsWaiting() const;
};

}  // namespace Proj_Pvlo::Level
