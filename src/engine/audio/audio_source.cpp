/*
 * The main thread's side of one mixer voice. Changes of clip, position and play state travel as
 * numbered commands, while volume and loop are written straight to atomics of the voice. Until the
 * mixer has applied the last command, questions are answered from `position_` and `playing_`;
 * after that the voice's own values count. Clips and voices that are given up go to the mixer's
 * retired list, because the callback may still be reading them.
 */
#include "engine/audio/audio_source.h"

#include <algorithm>
#include <cmath>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_device.h"
#include "engine/audio/mixer.h"

namespace engine {

AudioSource::AudioSource() : AudioSource(AudioDevice::Main()) {}

AudioSource::AudioSource(AudioDevice& device)
    : mixer_(device.GetMixer()), voice_(std::make_shared<MixerVoice>()) {
  Send({.kind = MixerCommand::Add});
}

AudioSource::~AudioSource() {
  // The order matters: Retire notes the number of the latest command, so the voice is kept until
  // its Remove has been applied.
  SetClip(nullptr);
  Send({.kind = MixerCommand::Remove});
  mixer_->Retire(std::move(voice_));
}

void AudioSource::Send(MixerCommand command) {
  command.voice = voice_.get();
  lastCommand_ = mixer_->Post(command);
}

void AudioSource::SetClip(std::shared_ptr<AudioClip> clip) {
  if (!clip && !clip_) return;
  // Posted before the old clip is retired, so that the clip outlives the callback's use of its
  // samples.
  Send({.kind = MixerCommand::SetClip, .clip = clip ? &clip->Samples() : nullptr});
  mixer_->Retire(std::exchange(clip_, std::move(clip)));
  position_ = 0;
  playing_ = paused_ = false;
}

void AudioSource::Play(double inMs) {
  if (!clip_ || IsPlaying()) return;
  if (Position() >= clip_->LengthSeconds()) SetPosition(0);
  // Read before Send, as from then on Position() returns `position_` until the command is applied.
  position_ = Position();
  playing_ = true;
  paused_ = false;
  Send({.kind = MixerCommand::Play, .startFrame = mixer_->FrameIn(inMs)});
}

void AudioSource::Pause() {
  if (!IsPlaying()) return;
  position_ = Position();
  playing_ = false;
  paused_ = true;
  Send({.kind = MixerCommand::Pause});
}

void AudioSource::Resume() {
  if (paused_) Play();
}

void AudioSource::Stop() {
  if (!clip_) return;
  playing_ = paused_ = false;
  // Pause comes first, so the voice is no longer active when the seek reaches it.
  Send({.kind = MixerCommand::Pause});
  SetPosition(0);
}

// The voice's flag also turns false when a clip runs out, which `playing_` alone doesn't show.
bool AudioSource::IsPlaying() const {
  return playing_ && (!mixer_->HasApplied(lastCommand_) || voice_->playing.load(std::memory_order_relaxed));
}

double AudioSource::Position() const {
  return mixer_->HasApplied(lastCommand_) ? voice_->position.load(std::memory_order_relaxed) : position_;
}

void AudioSource::SetPosition(double seconds) {
  if (!clip_) return;
  // A clip that ran out leaves `playing_` true; without this line the pending seek would make it
  // seem to play again.
  playing_ = IsPlaying();
  position_ = std::clamp(seconds, 0.0, clip_->LengthSeconds());
  Send({.kind = MixerCommand::Seek, .seconds = position_});
}

void AudioSource::SetVolume(float volume) {
  volume_ = std::clamp(volume, 0.0f, 1.0f);
  ApplyVolume();
}

void AudioSource::SetMute(bool mute) {
  mute_ = mute;
  ApplyVolume();
}

bool AudioSource::Loop() const {
  return voice_->loop.load(std::memory_order_relaxed);
}

void AudioSource::SetLoop(bool loop) {
  voice_->loop.store(loop, std::memory_order_relaxed);
}

void AudioSource::SetSpatialBlend(float blend) {
  spatialBlend_ = std::clamp(blend, 0.0f, 1.0f);
  ApplyVolume();
}

void AudioSource::SetPlace(float right, float up, float ahead) {
  place_[0] = right;
  place_[1] = up;
  place_[2] = ahead;
  ApplyVolume();
}

// Works out the gain of each side. Fully spatial and 2 to the right: nearness 0.5, pan 1, so left
// 0 and right 0.5; at a blend of 0.5 they are 0.5 and 0.75. Within a distance of 1 the pan shrinks
// with it, so a sound passing through the listener doesn't jump from side to side.
void AudioSource::ApplyVolume() {
  float volume = mute_ ? 0 : volume_;
  float distance = std::hypot(place_[0], place_[1], place_[2]);
  float nearness = 1 / std::max(1.0f, distance);
  float pan = distance > 0 ? place_[0] / distance * std::min(1.0f, distance) : 0;
  float left = nearness * std::min(1.0f, 1 - pan);
  float right = nearness * std::min(1.0f, 1 + pan);
  voice_->left.store(volume * std::lerp(1.0f, left, spatialBlend_), std::memory_order_relaxed);
  voice_->right.store(volume * std::lerp(1.0f, right, spatialBlend_), std::memory_order_relaxed);
}

}  // namespace engine
