#pragma once

#include <functional>
#include <memory>
#include <set>
#include <vector>

#include "engine/tween/tween.h"
#include "framework/core/modules/control.h"

namespace engine {
class AudioClip;
class AudioSource;
}  // namespace engine
namespace Proj_Pvlo {
struct MusicPlayConfig;
}

namespace Proj_Pvlo::Audio {

class MusicPreview;

// Everything that the game lets sound: the tones of notes, the music of the menus, previews of songs.
class AudioControl : public GameFrame::ControlBase<AudioControl> {
 public:
  AudioControl();
  ~AudioControl() override;
  void Updata(float elapseSeconds, float realElapseSeconds) override;
  void OnDispose() override;

  // Begins to read the instrument that InitAudio will ask for.
  static void ReadAhead();
  // Makes the instrument current; answers when it can be played, or won't be: the game goes on silently then.
  void InitAudio(int audioSourceId, std::function<void()> loadOverCallBack);
  // Sounds the row's tone, as loud as the player wants sounds: at once, or so long after the running frame's
  // time. False when there is nothing to hear.
  bool PlayTone(const MusicPlayConfig& musicPlayConfig, float forcePercent, double inMs = 0);
  // Lets the key go that the row has struck: it fades.
  void StopTone(const MusicPlayConfig& musicPlayConfig);
  int AudioSourceId() const { return audioSourceId_; }

  // The music of the menus. It never stops; levels and previews only fade it down.
  void BG_PlayMsuic();
  void BG_PauseToneMusicCustom() { Set_BGMusicForce(false); }
  void Set_BGMusicForce(bool isPlay);

  // The preview of a song. The music of the menus gives way to it and comes back while it pauses. Asked for
  // again, a paused one goes on.
  void PlayToneMusicCustom(int musicId);
  void PauseToneMusicCustom();
  void StopToneMusicCustom();
  int playMusicId() const;     // 0: none
  bool isPlayCustom() const;   // it sounds, not only waits
  float playProgress() const;  // how far it is, 0 to 1

  // Loaned players of recordings.
  std::unique_ptr<engine::AudioSource> GetAudioSource();
  void ReleaseAudioSource(std::unique_ptr<engine::AudioSource> source);

 private:
  void LoadBackground();
  void FadeBackground(float from, float to, float seconds);

  int audioSourceId_ = 0;
  std::set<int> readySources_;
  std::vector<std::unique_ptr<engine::AudioSource>> idleSources_;
  std::unique_ptr<engine::AudioSource> background_;
  bool isBackgroundUp_ = false;
  float backgroundForce_ = 1;
  engine::Tween backgroundFade_;
  std::unique_ptr<MusicPreview> preview_;
};

}  // namespace Proj_Pvlo::Audio
