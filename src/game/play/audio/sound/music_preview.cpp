#include "game/play/audio/sound/music_preview.h"

#include <algorithm>
#include <utility>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_source.h"
#include "game/config/shared/level_const.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/play/audio/sound/audio_control.h"

namespace Proj_Pvlo::Audio {

namespace {
constexpr float kFadeSeconds = 0.8f;
}

MusicPreview::~MusicPreview() = default;

void MusicPreview::Play(int musicId) {
  isWanted_ = true;
  if (musicId != musicId_) {
    Stop();
    isWanted_ = true;
    musicId_ = musicId;
    return Load(musicId);
  }
  isPlaying_ = rows_ || (source_ && source_->Clip());  // else it is still being loaded
  if (isPlaying_ && !rows_) source_->Play();
}

void MusicPreview::Load(int musicId) {
  const MusicConfig* const music = MusicTables::Instance().dicMusic.Find(musicId);
  if (!music) return;
  if (music->BGMName.empty()) {
    using Level::LevelConst;
    rows_ = Level::LevelMedia::Instance().GetMusicRows(
        LevelConst::GetLevelIdByMusicInfo(musicId, Level::LevelDifficultType::Hard));
    isPlaying_ = rows_ != nullptr;
    return;
  }
  Level::LevelMedia::Instance().LoadLevelBGM(musicId, [self = engine::Handle<MusicPreview>(this), musicId](
                                                          const std::shared_ptr<engine::AudioClip>& clip) {
    // Another song may have been chosen meanwhile.
    if (!self || self->musicId_ != musicId || !clip) return;
    if (!self->source_) self->source_ = self->audio_.GetAudioSource();
    self->source_->SetVolume(
        static_cast<float>(SystemTables::Instance().settingConfig.CustomMusic_MaxAudioForce));
    self->source_->SetLoop(true);
    self->source_->SetClip(clip);
    self->isPlaying_ = self->isWanted_;
    if (self->isWanted_) self->source_->Play();
  });
}

void MusicPreview::Pause() {
  isWanted_ = isPlaying_ = false;
  if (source_ && source_->Clip()) source_->Pause();
}

void MusicPreview::Stop() {
  isWanted_ = isPlaying_ = false;
  musicId_ = 0;
  nextRow_ = 0;
  timer_ = 0;
  rows_.reset();
  FadeOut();
}

void MusicPreview::FadeOut() {
  fade_.Kill();
  audio_.ReleaseAudioSource(std::move(leaving_));
  leaving_ = std::move(source_);
  if (!leaving_) return;
  fade_ = engine::AnimateValue<float>(this, leaving_->Volume(), 0, kFadeSeconds,
                                      [this](float volume) { leaving_->SetVolume(volume); });
  fade_.OnDone([this] { audio_.ReleaseAudioSource(std::move(leaving_)); });
}

void MusicPreview::Update(float seconds) {
  if (isPlaying_ && rows_) UpdateTones(seconds);
}

float MusicPreview::Progress() const {
  double position = 0, length = 0;
  if (rows_ && !rows_->empty())
    position = timer_, length = rows_->back().time / 1000.0;
  else if (source_ && source_->Clip())
    position = source_->Position(), length = source_->Clip()->LengthSeconds();
  return length > 0 ? static_cast<float>(std::min(position / length, 1.0)) : 0;
}

void MusicPreview::UpdateTones(float seconds) {
  timer_ += seconds;
  for (; nextRow_ < rows_->size() && (*rows_)[nextRow_].time <= timer_ * 1000; ++nextRow_)
    audio_.PlayTone((*rows_)[nextRow_], 1);
  if (nextRow_ < rows_->size()) return;
  nextRow_ = 0;
  timer_ = 0;
}

}  // namespace Proj_Pvlo::Audio
