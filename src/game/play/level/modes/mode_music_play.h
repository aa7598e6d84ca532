#pragma once

#include "engine/base/subscription.h"
#include "game/play/audio/sound/audio_long_data.h"
#include "game/play/level/modes/mode_level_play.h"

namespace Proj_Pvlo::Level {

// A song that sounds by its recording, while the player's hits are silent.
class Mode_MusicPlay : public Mode_LevelPlay {
 public:
  void LevelOver() override;
  void FadeBGM(float seconds) override;
  void KeyPressed(const Audio::ToneKeyBase&) override {}

 protected:
  void ResourceLoadOver() override;

 private:
  void InitBGMDataOver(bool isThere);
  void UpdateMode();

  std::unique_ptr<Audio::AudioLongData> audioLongData_;
  engine::Subscription following_;
  bool isPlayBGM_ = false;
};

}  // namespace Proj_Pvlo::Level
