/*
 * Plays the mix on the system's sound device through SDL. For each buffer SDL calls back, the
 * sound clock is marked and the mixer fills the bytes, while PlayedSeconds() reads the time from
 * that clock. The device is opened first, and the constructor then connects mixer and clock and
 * sets it going. When no device can be had, the silent one takes its place.
 */
#include <SDL.h>

#include <chrono>
#include <string>

#include "engine/audio/audio_device.h"
#include "engine/audio/mixer.h"
#include "engine/audio/sound_clock.h"
#include "engine/base/log.h"

namespace engine {
namespace {

constexpr int kSampleRate = 48000;
constexpr int kBufferFrames = 256;
constexpr int kFrameBytes = 2 * sizeof(float);

// Not the program's own clock: that one takes a lock, which the callback must not.
double SteadySeconds() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// What the callback needs; it is opened before the device object, which must know the granted format.
struct Output {
  SDL_AudioDeviceID id = 0;
  Mixer* mixer = nullptr;
  SoundClock* clock = nullptr;

  static void Callback(void* user, Uint8* bytes, int size) {
    auto& output = *static_cast<Output*>(user);
    // Marked before the rendering, so that the time spent on it doesn't shift the clock.
    output.clock->Mark(size / kFrameBytes, SteadySeconds());
    output.mixer->Render(reinterpret_cast<float*>(bytes), size / kFrameBytes);
  }
};

class SdlAudioDevice : public AudioDevice {
 public:
  SdlAudioDevice(std::unique_ptr<Output> output, const SDL_AudioSpec& granted)
      : AudioDevice(granted.freq, granted.samples), clock_(granted.freq), output_(std::move(output)) {
    output_->mixer = GetMixer().get();
    output_->clock = &clock_;
    // SDL opens devices paused. Only now may the callback run, as it uses both pointers.
    SDL_PauseAudioDevice(output_->id, 0);
  }

  ~SdlAudioDevice() override {
    // Closing ends the callbacks, so it must come before the clock, the output and the mixer go.
    SDL_CloseAudioDevice(output_->id);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }

  double PlayedSeconds() override { return clock_.Seconds(SteadySeconds()); }

 protected:
  double SampleAt(double playedSeconds) const override { return clock_.SampleAt(playedSeconds); }

 private:
  SoundClock clock_;
  std::unique_ptr<Output> output_;
};

}  // namespace

std::unique_ptr<AudioDevice> AudioDevice::Open() {
  auto output = std::make_unique<Output>();
  SDL_AudioSpec wanted{};
  wanted.freq = kSampleRate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = kBufferFrames;
  wanted.callback = Output::Callback;
  // The address stays good when `output` moves into the device: only the ownership changes.
  wanted.userdata = output.get();
  SDL_AudioSpec granted{};
  bool ready = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
  if (ready) {
    // Format and channels may not change: SDL converts if need be, and the callback can count on
    // stereo floats.
    constexpr int kMayChange = SDL_AUDIO_ALLOW_FREQUENCY_CHANGE | SDL_AUDIO_ALLOW_SAMPLES_CHANGE;
    output->id = SDL_OpenAudioDevice(nullptr, 0, &wanted, &granted, kMayChange);
    if (output->id) return std::make_unique<SdlAudioDevice>(std::move(output), granted);
  }
  Log::Write(LogKind::Warning, std::string("No sound device, the game plays silently: ") + SDL_GetError());
  if (ready) SDL_QuitSubSystem(SDL_INIT_AUDIO);
  return OpenNull();
}

}  // namespace engine
