/*
 * Holds the game's one main device and ties mixer, synth and one-shot sources to it. Each Update
 * sets the mixer's clock, drops one-shot sources that have ended, frees what the callback has let
 * go of and starts the decoding of missing pages.
 */
#include "engine/audio/audio_device.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/mixer.h"
#include "engine/audio/synth.h"
#include "engine/base/reset.h"

namespace engine {
namespace {

std::unique_ptr<AudioDevice>& MainDevice() {
  static std::unique_ptr<AudioDevice> device;
  return device;
}

// Closes the main device in the Memory step of a reset; a later Main() opens a silent one.
const OnReset reset(ResetStep::Memory, [] { AudioDevice::SetMain(nullptr); });

}  // namespace

struct AudioDevice::Playing {
  std::vector<std::unique_ptr<AudioSource>> sources;
};

AudioDevice& AudioDevice::Main() {
  auto& device = MainDevice();
  if (!device) device = OpenNull();
  return *device;
}

void AudioDevice::SetMain(std::unique_ptr<AudioDevice> device) {
  MainDevice() = std::move(device);
}

AudioDevice::AudioDevice(int sampleRate, int bufferFrames)
    : sampleRate_(sampleRate),
      bufferFrames_(bufferFrames),
      mixer_(std::make_shared<Mixer>(sampleRate)),
      synth_(std::make_unique<Synth>(*mixer_)),
      playingOnce_(std::make_unique<Playing>()) {}

AudioDevice::~AudioDevice() = default;

void AudioDevice::Update() {
  // Play(inMs) counts from this time, so all sounds started within one frame share the same base.
  mixer_->SetNow(std::llround(SampleAt(PlayedSeconds())));
  std::erase_if(playingOnce_->sources, [](const auto& source) { return !source->IsPlaying(); });
  mixer_->Collect();
  AudioClip::FetchMissing();
}

float AudioDevice::MasterVolume() const {
  return mixer_->MasterVolume();
}

void AudioDevice::SetMasterVolume(float volume) {
  mixer_->SetMasterVolume(std::clamp(volume, 0.0f, 1.0f));
}

void AudioDevice::PlayOnce(std::shared_ptr<AudioClip> clip, float volume) {
  if (!clip) return;
  auto source = std::make_unique<AudioSource>(*this);
  source->SetVolume(volume);
  source->SetClip(std::move(clip));
  // IsPlaying() is true from here on, even before the callback has seen the command, so Update
  // won't drop the source too early.
  source->Play();
  playingOnce_->sources.push_back(std::move(source));
}

}  // namespace engine
