#pragma once

#include <memory>
#include <string>

namespace engine {

class AudioClip;
class Mixer;
class Synth;

// Where all sound goes: sources, piano and drums, mixed in the device's own callback. Main thread only.
class AudioDevice {
 public:
  // The system's sound output; where there is none, a silent device and one line in the log.
  static std::unique_ptr<AudioDevice> Open();
  // Time passes, nothing is heard.
  static std::unique_ptr<AudioDevice> OpenNull();

  // The device that the game plays on. Until one is set it is a silent one. None closes it; sources that are
  // left over stay silent.
  static AudioDevice& Main();
  static void SetMain(std::unique_ptr<AudioDevice> device);

  virtual ~AudioDevice();
  AudioDevice(const AudioDevice&) = delete;
  AudioDevice& operator=(const AudioDevice&) = delete;

  // Seconds of sound played since the device was opened. Moves on evenly between two callbacks, never
  // backwards.
  virtual double PlayedSeconds() = 0;
  // At the start of each frame; frees what the callback no longer needs.
  virtual void Update();

  int SampleRate() const { return sampleRate_; }
  // Frames that the device asks for at a time.
  int BufferFrames() const { return bufferFrames_; }
  float MasterVolume() const;
  void SetMasterVolume(float volume);

  // Plays a clip to its end without a source to look after.
  void PlayOnce(std::shared_ptr<AudioClip> clip, float volume = 1);

  Synth& Tones() { return *synth_; }
  const std::shared_ptr<Mixer>& GetMixer() const { return mixer_; }

 protected:
  AudioDevice(int sampleRate, int bufferFrames);
  // The sample that is played then.
  virtual double SampleAt(double playedSeconds) const { return playedSeconds * sampleRate_; }

 private:
  struct Playing;

  int sampleRate_;
  int bufferFrames_;
  std::shared_ptr<Mixer> mixer_;
  std::unique_ptr<Synth> synth_;
  std::unique_ptr<Playing> playingOnce_;
};

}  // namespace engine
