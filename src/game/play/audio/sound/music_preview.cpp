/*
 * Plays one song at a time for the menus, in one of two ways. A song with a recording loops on a
 * borrowed source; one without has its rows sent to the synthesizer by UpdateTones, driven by
 * timer_. Loading may finish after the player has paused or chosen another song, so isWanted_
 * keeps the wish while isPlaying_ tells what really runs. Update must be called each frame for
 * either way to keep its place and volume.
 */
#include "game/play/audio/sound/music_preview.h"

#include <algorithm>
#include <utility>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_device.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/synth.h"
#include "framework/core/storage/global_data.h"
#include "game/config/shared/level_const.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/audio/sound/tone_audio.h"

namespace Proj_Pvlo::Audio {

namespace {
constexpr float kFadeSeconds = 0.8f;
// Tones are handed over this far ahead, with the remaining delay, so that their timing doesn't
// hang on the frame rate.
constexpr double kAheadMs = 200;
constexpr double kSilentStart =
    0.9;  // seconds before the first tone of a song, which nobody wants to wait for

float RecordingVolume() {
  const auto most = static_cast<float>(SystemTables::Instance().settingConfig.CustomMusic_MaxAudioForce);
  return most * GameFrame::GlobalData::MusicGameVolume;
}
}  // namespace

MusicPreview::~MusicPreview() = default;

void MusicPreview::Play(int musicId) {
  isWanted_ = true;
  if (musicId != musicId_) {
    Stop();
    // Stop has just cleared the wish, and the load callback will look at it.
    isWanted_ = true;
    musicId_ = musicId;
    return Load(musicId);
  }
  isPlaying_ = rows_ || (source_ && source_->Clip());  // else it is still being loaded
  // Songs made of rows need no start, as UpdateTones goes on from timer_ once isPlaying_ is set.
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
    timer_ = kSilentStart;
    return;
  }
  Level::LevelMedia::Instance().LoadLevelBGM(musicId, [self = engine::Handle<MusicPreview>(this), musicId](
                                                          const std::shared_ptr<engine::AudioClip>& clip) {
    // Another song may have been chosen meanwhile.
    if (!self || self->musicId_ != musicId || !clip) return;
    if (!self->source_) self->source_ = self->audio_.GetAudioSource();
    self->source_->SetVolume(RecordingVolume());
    self->source_->SetLoop(true);
    self->source_->SetClip(clip);
    // If it was paused while loading, the clip is kept ready but silent, and the next Play finds
    // it and starts it.
    self->isPlaying_ = self->isWanted_;
    if (self->isWanted_) self->source_->Play();
  });
}

void MusicPreview::Pause() {
  isWanted_ = isPlaying_ = false;
  if (source_ && source_->Clip()) source_->Pause();
  HoldTones();
}

void MusicPreview::Stop() {
  isWanted_ = isPlaying_ = false;
  // Has to run before the resets below, because it needs rows_, nextRow_ and timer_ as they were.
  HoldTones();
  musicId_ = 0;
  nextRow_ = 0;
  timer_ = 0;
  rows_.reset();
  FadeOut();
}

void MusicPreview::FadeOut() {
  fade_.Kill();
  // Only one source fades at a time: an earlier one still fading is cut short and returned. Moving
  // source_ away leaves the next song to borrow its own.
  audio_.ReleaseAudioSource(std::move(leaving_));
  leaving_ = std::move(source_);
  if (!leaving_) return;
  fade_ = engine::AnimateValue<float>(this, leaving_->Volume(), 0, kFadeSeconds,
                                      [this](float volume) { leaving_->SetVolume(volume); });
  fade_.OnDone([this] { audio_.ReleaseAudioSource(std::move(leaving_)); });
}

void MusicPreview::Update(float seconds) {
  if (isPlaying_ && rows_) UpdateTones(seconds);
  if (!isPlaying_ || !source_) return;
  source_->SetVolume(RecordingVolume());
  // Also catches each new round of the loop, which begins at 0 again.
  if (source_->Position() < kSilentStart) source_->SetPosition(kSilentStart);
}

float MusicPreview::Progress() const {
  double position = 0, length = 0;
  if (rows_ && !rows_->empty())
    position = timer_, length = rows_->back().time / 1000.0;
  else if (source_ && source_->Clip())
    position = source_->Position(), length = source_->Clip()->LengthSeconds();
  // The clock may run past the last row, hence the cap. 30 seconds into rows that end at 120000 ms
  // gives 0.25; while nothing is loaded the length is 0, and so is the result.
  return length > 0 ? static_cast<float>(std::min(position / length, 1.0)) : 0;
}

void MusicPreview::UpdateTones(float seconds) {
  timer_ += seconds;
  const double nowMs = timer_ * 1000;
  const ToneAudio tones(audio_.AudioSourceId());
  // Rows must be in order of time, as the loop ends at the first one too far off. At 1000 ms a row
  // at 1150 is sent with a delay of 150, while one at 1250 waits.
  for (; nextRow_ < rows_->size() && (*rows_)[nextRow_].time <= nowMs + kAheadMs; ++nextRow_) {
    const MusicPlayConfig& row = (*rows_)[nextRow_];
    tones.PlayTone(row, GameFrame::GlobalData::MusicGameVolume, row.time - nowMs);
  }
  // Sending the last row isn't the end: the song starts over only when that row's time has come.
  if (nextRow_ < rows_->size() || nowMs < rows_->back().time) return;
  nextRow_ = 0;
  timer_ = kSilentStart;
}

// Those that were told ahead and have not sounded yet come when it goes on.
void MusicPreview::HoldTones() {
  if (!rows_) return;
  // The drop and the step back belong together. Paused at 1000 ms, a row at 1150 already sent is
  // dropped and nextRow_ returns to it; without the step back it would be missing, without the
  // drop it would sound twice.
  engine::AudioDevice::Main().Tones().DropPlanned();
  while (nextRow_ > 0 && (*rows_)[nextRow_ - 1].time > timer_ * 1000) --nextRow_;
}

}  // namespace Proj_Pvlo::Audio
