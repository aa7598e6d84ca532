/*
 * Owns the sound sources of the game and shares them out. Tones go through ToneAudio to the
 * synthesizer, whose font InitAudio loads; the menu music and the song preview play recordings on
 * sources borrowed from idleSources_. The menu music is never paused here: fades only change
 * backgroundForce_, and Updata turns that into a volume each frame. The preview functions pass
 * their work to MusicPreview and move the menu music up or down around it.
 */
#include "game/play/audio/sound/audio_control.h"

#include <utility>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_device.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/synth.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/text/clog.h"
#include "game/config/tables/music_play_config.h"
#include "game/config/tables/system_tables.h"
#include "game/play/audio/sound/music_preview.h"
#include "game/play/audio/sound/tone_audio.h"
#include "game/play/level/media/shipped_files.h"
#include "resources/loading/res_load_helper.h"

namespace Proj_Pvlo::Audio {

using GameFrame::CLog;

namespace {

constexpr int kBackgroundAudioId = 101;
constexpr const char* kFont = "Pvlo_Piano_01.sf2";
constexpr const char* kSystemFont = "/usr/share/sounds/sf3/default-GM.sf3";

std::string FontPath() {
  const std::string shipped = NOABFileConfuseReader::GetConfuseOrNetStr(kFont);
  return shipped.empty() ? kSystemFont : shipped;
}

}  // namespace

// MusicPreview only stores the reference, so it can be given an object that is still being built.
AudioControl::AudioControl() : preview_(std::make_unique<MusicPreview>(*this)) {
  ActiveUpdate(false);
}
// Defined here because deleting the sources and the preview needs their full types, which the
// header only declares.
AudioControl::~AudioControl() = default;

void AudioControl::OnDispose() {
  ActiveUpdate(false);
  backgroundFade_.Kill();
  // Comes before idleSources_ is cleared, as stopping the preview can hand a source back to that
  // list.
  preview_->Stop();
  background_.reset();
  idleSources_.clear();
  ControlBase<AudioControl>::OnDispose();
}

void AudioControl::ReadAhead() {
  engine::AudioDevice::Main().Tones().LoadFont(FontPath());
}

void AudioControl::InitAudio(int audioSourceId, std::function<void()> loadOverCallBack) {
  audioSourceId_ = audioSourceId;
  // The id is already current at this point, and a caller whose instrument is ready gets its
  // answer before InitAudio returns.
  if (readySources_.contains(audioSourceId)) {
    if (loadOverCallBack) loadOverCallBack();
    return;
  }
  const std::string font = FontPath();
  engine::AudioDevice::Main().Tones().LoadFont(
      font, [self = engine::Handle<AudioControl>(this), audioSourceId, font,
             loadOver = std::move(loadOverCallBack)](bool ok) {
        if (!self) return;  // the game has ended or begins anew
        // Only a success is remembered, so after a failure the next InitAudio with this id tries
        // to load again. The caller is answered in both cases.
        if (ok) self->readySources_.insert(audioSourceId);
        if (!ok) CLog::Error("Tones stay silent: " + font + " can't be used.");
        if (loadOver) loadOver();
      });
}

bool AudioControl::PlayTone(const MusicPlayConfig& musicPlayConfig, float forcePercent, double inMs) {
  const float volume = GameFrame::GlobalData::SoundGameVolume;
  return ToneAudio(audioSourceId_).PlayTone(musicPlayConfig, forcePercent * volume, inMs);
}

void AudioControl::StopTone(const MusicPlayConfig& musicPlayConfig) {
  ToneAudio(audioSourceId_).StopTone(musicPlayConfig);
}

std::unique_ptr<engine::AudioSource> AudioControl::GetAudioSource() {
  if (idleSources_.empty()) return std::make_unique<engine::AudioSource>();
  auto source = std::move(idleSources_.back());
  idleSources_.pop_back();
  return source;
}

void AudioControl::ReleaseAudioSource(std::unique_ptr<engine::AudioSource> source) {
  if (!source) return;
  // Borrowers take a source with a clip for one that has finished loading, so it must come back
  // without one. Volume and loop are left as they were; whoever borrows it next has to set them.
  source->SetClip(nullptr);
  idleSources_.push_back(std::move(source));
}

void AudioControl::Updata(float elapseSeconds, float) {
  preview_->Update(elapseSeconds);
  if (!ActiveUpdate() || !background_) return;
  const auto most = static_cast<float>(SystemTables::Instance().settingConfig.BGMusic_MaxAudioForce);
  // Worked out anew each frame, so a change of the player's setting is heard at once. A force of
  // 0.5, a maximum of 0.6 and a setting of 0.5 give 0.15.
  background_->SetVolume(backgroundForce_ * most * GameFrame::GlobalData::MusicGameVolume);
}

void AudioControl::BG_PlayMsuic() {
  if (background_) return Set_BGMusicForce(true);
  // Set before loading begins, so that a second call meanwhile takes the branch above and doesn't
  // load twice.
  background_ = GetAudioSource();
  LoadBackground();
}

void AudioControl::LoadBackground() {
  const AudioConfig* const row = SystemTables::Instance().dicAudio.Find(kBackgroundAudioId);
  if (!row) return CLog::Error("There is no music for the menus.");
  // Set before the request, so that a Set_BGMusicForce(false) during loading can still overrule
  // it.
  isBackgroundUp_ = true;
  GameFrame::ResLoadHelper::LoadAsset(
      row->ResPath, [self = engine::Handle<AudioControl>(this)](const GameFrame::ResourcesInfoRef& record) {
        if (!self || !self->background_) return;
        const auto clip = record ? GameFrame::AssetAs<engine::AudioClip>(record->mainObject()) : nullptr;
        if (!clip) return CLog::Error("The music of the menus can't be loaded.");
        // Starts silent and plays even when it isn't wanted now, so that a later fade only has to
        // raise the force of music that already runs.
        self->background_->SetVolume(0);
        self->background_->SetClip(clip);
        self->background_->SetLoop(true);
        self->background_->Play();
        self->ActiveUpdate(true);
        self->backgroundForce_ = 0;
        // A level or a preview may have begun while it was loading.
        if (!self->isBackgroundUp_) return;
        self->FadeBackground(0, 1, 1.5f);
        // Must follow FadeBackground, which replaces the tween and with it any easing set earlier.
        self->backgroundFade_.SetEase(engine::Ease::InCubic);
      });
}

void AudioControl::Set_BGMusicForce(bool isPlay) {
  // The exchange stores the new wish while comparing it with the old one; a repeated wish
  // therefore doesn't restart the fade. While the clip is still loading only the wish is kept, and
  // the load callback reads it.
  if (!background_ || isPlay == std::exchange(isBackgroundUp_, isPlay)) return;
  if (background_->Clip()) FadeBackground(isPlay ? 0.3f : 1.f, isPlay ? 1.f : 0.f, 1);
}

void AudioControl::FadeBackground(float from, float to, float seconds) {
  // The old tween has to go first, or both would write backgroundForce_ in turn.
  backgroundFade_.Kill();
  backgroundForce_ = from;
  backgroundFade_ =
      engine::AnimateValue<float>(this, from, to, seconds, [this](float force) { backgroundForce_ = force; });
}

void AudioControl::PlayToneMusicCustom(int musicId) {
  Set_BGMusicForce(false);
  preview_->Play(musicId);
}
void AudioControl::PauseToneMusicCustom() {
  preview_->Pause();
  Set_BGMusicForce(true);
}
void AudioControl::StopToneMusicCustom() {
  // Unlike a pause, this doesn't raise the menu music; the caller does that if it is wanted.
  preview_->Stop();
}
int AudioControl::playMusicId() const {
  return preview_->MusicId();
}
bool AudioControl::isPlayCustom() const {
  return preview_->IsPlaying();
}
float AudioControl::playProgress() const {
  return preview_->Progress();
}

}  // namespace Proj_Pvlo::Audio
