#pragma once

#include <memory>

#include "engine/base/handle.h"
#include "engine/tween/tween.h"
#include "game/play/level/media/level_media.h"

namespace engine {
class AudioSource;
}

namespace Proj_Pvlo::Audio {

class AudioControl;

// Lets a song be heard again and again: its recording or, without one, its notes.
class MusicPreview : public engine::Mortal {
 public:
  explicit MusicPreview(AudioControl& audio) : audio_(audio) {}
  ~MusicPreview() override;

  void Play(int musicId);
  void Pause();
  void Stop();
  void Update(float seconds);
  int MusicId() const { return musicId_; }
  bool IsPlaying() const { return isPlaying_; }
  float Progress() const;  // 0 to 1

 private:
  void Load(int musicId);
  void UpdateTones(float seconds);
  void HoldTones();
  void FadeOut();

  AudioControl& audio_;
  std::unique_ptr<engine::AudioSource> source_;
  std::unique_ptr<engine::AudioSource> leaving_;  // fades out under what comes next
  engine::Tween fade_;
  Level::LevelMedia::MusicRows rows_;  // of a song without recording
  size_t nextRow_ = 0;
  double timer_ = 0;
  int musicId_ = 0;
  bool isPlaying_ = false;
  bool isWanted_ = false;  // false: paused, perhaps while it was loading
};

}  // namespace Proj_Pvlo::Audio
