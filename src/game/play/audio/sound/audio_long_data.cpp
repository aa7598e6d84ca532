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
AudioLongData::~AudioLongData() = default;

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
          self->hasBegun_ = false;
          self->ApplyVolume();
        }
        if (loadOver) loadOver(clip != nullptr);
      });
}

void AudioLongData::ApplyVolume() {
  if (source_) source_->SetVolume(mediaVolume_ * GameFrame::GlobalData::MusicGameVolume);
}

void AudioLongData::Play() {
  if (!source_) return;
  ApplyVolume();  // the player may have switched music off meanwhile
  if (std::exchange(hasBegun_, true))
    source_->Resume();
  else
    source_->Play();
}
void AudioLongData::Pause() {
  if (source_) source_->Pause();
}
void AudioLongData::Stop() {
  if (source_) source_->Stop();
  hasBegun_ = false;
}
void AudioLongData::SeekTo(int playTimeMs) {
  if (!source_) return;
  source_->SetPosition(playTimeMs * 0.001);
  hasBegun_ = source_->IsPaused();
}

void AudioLongData::SetVolume(float value) {
  mediaVolume_ = value >= 1 ? 0.99f : value <= 0 ? 0.01f : value;
  ApplyVolume();
}

void AudioLongData::Release() {
  if (source_) AudioControl::I().ReleaseAudioSource(std::move(source_));
}

}  // namespace Proj_Pvlo::Audio
