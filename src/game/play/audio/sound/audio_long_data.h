#pragma once

#include <functional>
#include <memory>

#include "engine/base/handle.h"
#include "engine/tween/tween.h"

namespace engine {
class AudioSource;
}

namespace Proj_Pvlo::Audio {

// The recording that plays under the taps in the modes that have one. Until it has been loaded its
// operations do nothing.
class AudioLongData : public engine::Mortal {
 public:
  AudioLongData();
  ~AudioLongData() override;

  // Answers whether there is a recording to play.
  void Init(int musicId, std::function<void(bool isThere)> loadOverCallBack);

  // Lets it sound from that place on, `inMs` after the running frame's time, and stay on time from then on.
  void Play(double fromMs, double inMs);
  void Pause();
  // To silence, slowly at first, so that a last chord rings.
  void FadeOut(float seconds);

 private:
  void ApplyVolume();

  std::unique_ptr<engine::AudioSource> source_;
  float mediaVolume_ = 0;
  engine::Tween fade_;
};

}  // namespace Proj_Pvlo::Audio
