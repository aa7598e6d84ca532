#pragma once

#include <functional>
#include <memory>

#include "engine/base/handle.h"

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
  // From the start, and on after a pause; one that has ended stays silent until it is sought or stopped.
  void Play();
  void Pause();
  void Stop();
  void SeekTo(int playTimeMs);
  void SetVolume(float value);  // kept between 0.01 and 0.99
  void Release();
  float mediaVolume() const { return mediaVolume_; }

 private:
  void ApplyVolume();

  std::unique_ptr<engine::AudioSource> source_;
  float mediaVolume_ = 0;
  bool hasBegun_ = false;
};

}  // namespace Proj_Pvlo::Audio
