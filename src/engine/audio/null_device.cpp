/*
 * Lets the mixer's sources run along with the steady clock where nothing is to be heard: each
 * update skips the frames that have fallen due since the one before.
 */
#include <algorithm>

#include "engine/audio/audio_device.h"
#include "engine/audio/mixer.h"
#include "engine/base/clock.h"

namespace engine {
namespace {

// Sources play on by the steady clock; each update catches up.
class NullAudioDevice : public AudioDevice {
 public:
  NullAudioDevice() : AudioDevice(48000, 256), opened_(Clock::SteadySeconds()) {}

  double PlayedSeconds() override { return Clock::SteadySeconds() - opened_; }

  void Update() override {
    auto due = static_cast<long long>(PlayedSeconds() * SampleRate());
    // The cap keeps the cast to int in range; 1 << 30 frames are about 6.2 hours at 48000.
    GetMixer()->Skip(static_cast<int>(std::min<long long>(due - skipped_, kMostFrames)));
    skipped_ = due;
    AudioDevice::Update();
  }

 private:
  static constexpr int kMostFrames = 1 << 30;

  const double opened_;
  long long skipped_ = 0;
};

}  // namespace

std::unique_ptr<AudioDevice> AudioDevice::OpenNull() {
  return std::make_unique<NullAudioDevice>();
}

}  // namespace engine
