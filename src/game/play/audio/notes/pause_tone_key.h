#pragma once

#include "game/play/audio/notes/level_tone_key.h"

namespace Proj_Pvlo::Audio {

// A key whose notes wait at the line. It shines while one does.
class PauseToneKey : public LevelToneKey {
 public:
  using LevelToneKey::LevelToneKey;
  std::unique_ptr<engine::Component> Clone() const override {
    return std::make_unique<PauseToneKey>(Field(), Judge());
  }

  void OnFrame(float seconds) override;
  bool IsAwaited() const;

 protected:
  bool Releases(Touch::TouchToneType type) const override {
    return type == Touch::TouchToneType::Background || type == Touch::TouchToneType::PauseClick;
  }
};

}  // namespace Proj_Pvlo::Audio
