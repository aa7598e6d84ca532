#pragma once

#include "game/play/audio/notes/level_tone_key.h"

namespace Proj_Pvlo::Audio {

// A short key without a track, whose notes shine in the colour of their chord.
class NoLineNoKeyToneKey : public LevelToneKey {
 public:
  using LevelToneKey::LevelToneKey;
  std::unique_ptr<engine::Component> Clone() const override {
    return std::make_unique<NoLineNoKeyToneKey>(Field(), Judge());
  }

  void TouchDown() override;
  ToneBlockParams ParamsOf(const MusicPlayConfig& row) const override;

 protected:
  void ShowPress(engine::Vec3 touchPos) override;
  void ShowHit(const ToneBlockBase& block) override;
};

}  // namespace Proj_Pvlo::Audio
