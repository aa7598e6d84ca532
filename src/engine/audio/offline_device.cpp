/*
 * Renders the mixer's sound only when its caller asks for more, copying the frames to a WAV file
 * while a recording is open; both ways of asking meet in Render(), whose frame count the clock is
 * checked against.
 */
#include "engine/audio/offline_device.h"

#include <sndfile.h>

#include <algorithm>

#include "engine/audio/mixer.h"

namespace engine {

struct OfflineAudioDevice::Recording {
  SNDFILE* file;

  // Samples beyond full scale are held at the limit in the 16-bit file; without this they could
  // wrap round to the other sign.
  explicit Recording(SNDFILE* opened) : file(opened) { sf_command(file, SFC_SET_CLIPPING, nullptr, SF_TRUE); }
  ~Recording() { sf_close(file); }
};

OfflineAudioDevice::OfflineAudioDevice(int sampleRate, int bufferFrames)
    : AudioDevice(sampleRate, bufferFrames) {
  GetMixer()->SetMayWait();
}

OfflineAudioDevice::~OfflineAudioDevice() = default;

bool OfflineAudioDevice::RecordTo(const std::string& path) {
  SF_INFO info{};
  info.samplerate = SampleRate();
  info.channels = 2;
  info.format = SF_FORMAT_WAV | SF_FORMAT_PCM_16;
  SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
  // A failed open ends an earlier recording, too.
  recording_ = file ? std::make_unique<Recording>(file) : nullptr;
  return file != nullptr;
}

void OfflineAudioDevice::StopRecording() {
  recording_ = nullptr;
}

void OfflineAudioDevice::Render(float* stereo, int frames) {
  GetMixer()->Render(stereo, frames);
  if (recording_) sf_writef_float(recording_->file, stereo, frames);
  framesPulled_ += frames;
}

std::vector<float> OfflineAudioDevice::Pull(int frames) {
  std::vector<float> stereo(2 * static_cast<std::size_t>(std::max(frames, 0)));
  Render(stereo.data(), frames);
  now_ = std::max(now_, static_cast<double>(framesPulled_) / SampleRate());
  return stereo;
}

void OfflineAudioDevice::PlayUntil(double seconds) {
  // At 48000 and 256, PlayUntil(0.01) from the start renders 512 frames, the first whole buffers
  // beyond frame 480, while the clock is set to 0.01.
  buffer_.resize(2 * static_cast<std::size_t>(BufferFrames()));
  while (static_cast<double>(framesPulled_) / SampleRate() <= seconds) Render(buffer_.data(), BufferFrames());
  now_ = std::max(now_, seconds);
}

double OfflineAudioDevice::PlayedSeconds() {
  return now_;
}

}  // namespace engine
