/*
 * Plays a song's recording on a source borrowed from AudioControl and gives it back at the end.
 * Init loads the clip and only then borrows, so a source_ that exists has a clip, and the other
 * methods need to check for nothing else. The volume is mediaVolume_ times the player's music
 * setting.
 */
#include "game/play/audio/sound/audio_long_data.h"

#include <utility>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_source.h"
#include "framework/core/storage/global_data.h"
#include "game/config/tables/system_tables.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/media/level_media.h"

namespace Proj_Pvlo::Audio {

AudioLongData::AudioLongData() = default;

AudioLongData::~AudioLongData() {
  if (source_) AudioControl::I().ReleaseAudioSource(std::move(source_));
}

void AudioLongData::Init(int musicId, std::function<void(bool isThere)> loadOverCallBack) {
  mediaVolume_ = static_cast<float>(SystemTables::Instance().settingConfig.MusicMode_MaxAudioForce);
  Level::LevelMedia::Instance().LoadLevelBGM(
      musicId, [self = engine::Handle<AudioLongData>(this),
                loadOver = std::move(loadOverCallBack)](const std::shared_ptr<engine::AudioClip>& clip) {
        if (!self) return;
        if (clip) {
          self->source_ = AudioControl::I().GetAudioSource();
          self->source_->SetLoop(false);
          self->source_->SetClip(clip);
        }
        if (loadOver) loadOver(clip != nullptr);
      });
}

void AudioLongData::ApplyVolume() {
  if (source_) source_->SetVolume(mediaVolume_ * GameFrame::GlobalData::MusicGameVolume);
}

void AudioLongData::Play(double fromMs, double inMs) {
  // A start at or behind the end is ignored: 90000 ms in a clip of 90 seconds plays nothing.
  if (!source_ || fromMs >= source_->Clip()->LengthSeconds() * 1000) return;
  ApplyVolume();  // the player may have switched music off meanwhile
  source_->Pause();
  source_->SetPosition(fromMs / 1000);
  source_->Play(inMs);
}

void AudioLongData::Pause() {
  if (source_) source_->Pause();
}

void AudioLongData::FadeOut(float seconds) {
  // Fades mediaVolume_ itself, so the player's setting still counts. Halfway, the cubic ease has
  // only brought 0.8 down to 0.7. Afterwards it stays at 0, and Play is silent until Init sets it
  // again.
  const auto set = [this](float volume) {
    mediaVolume_ = volume;
    ApplyVolume();
  };
  fade_ = engine::AnimateValue<float>(this, mediaVolume_, 0, seconds, set, engine::Ease::InCubic);
}

}  // namespace Proj_Pvlo::Audio
