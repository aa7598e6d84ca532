#pragma once

#include "game/play/audio/notes/pause_tone_key.h"
#include "game/play/level/modes/song_field.h"

namespace Proj_Pvlo::Level {

// A song that waits for the player: each note of its tune holds the field at the line until it is struck.
class Mode_PausePlay : public SongField {
 public:
  void Freeze(bool frozen) override;
  bool PlanTone(const MusicPlayConfig& musicConfig, float forcePercent, double inMs) override;

 protected:
  std::vector<int> OwnLights() const override { return {Audio::PauseToneKey::kWaitingLight}; }
  void AwaitStart() override;
  engine::Routine PlayMode_PlayPause(bool isPlay, bool isFirstStart) override;
};

}  // namespace Proj_Pvlo::Level
