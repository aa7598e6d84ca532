#pragma once

#include "game/play/audio/notes/level_tone_key.h"

namespace Proj_Pvlo::Audio {

// The key of a song that sounds by its recording: hits are silent, and nothing plays by itself.
class MusicToneKey : public LevelToneKey {
 public:
  using LevelToneKey::LevelToneKey;
  std::unique_ptr<engine::Component> Clone() const override {
    return std::make_unique<MusicToneKey>(Field(), Judge());
  }

 protected:
  void Sound(const MusicPlayConfig& row, float) override { Judge().PlayTone(row); }
};

}  // namespace Proj_Pvlo::Audio
