#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/audio/audio_device.h"

namespace engine {

// A sound device on a clock that its caller owns: time passes only by pulling frames. Tests and scripts hear
// the game through it, as fast as the machine can.
class OfflineAudioDevice : public AudioDevice {
 public:
  explicit OfflineAudioDevice(int sampleRate = 48000, int bufferFrames = 256);
  ~OfflineAudioDevice() override;

  // Writes all that is pulled from now on to a WAV file (16 bit, stereo). False when it can't be written.
  bool RecordTo(const std::string& path);
  // Ends the recording and completes the file.
  void StopRecording();

  // The next frames, two samples each (left, right).
  std::vector<float> Pull(int frames);
  // Plays on to the given moment in whole buffers, as a sound card does: what is asked for in between is
  // heard from the next buffer on.
  void PlayUntil(double seconds);

  double PlayedSeconds() override;

 private:
  struct Recording;

  void Render(float* stereo, int frames);

  double now_ = 0;
  long long framesPulled_ = 0;
  std::vector<float> buffer_;
  std::unique_ptr<Recording> recording_;
};

}  // namespace engine
