#pragma once

#include <cstdint>
#include <memory>

namespace engine {

class AudioClip;
class AudioDevice;
class Mixer;
struct MixerCommand;
struct MixerVoice;

// One player of recordings. Main thread only; what it is told counts at once for its own answers and is heard
// from the next buffer on.
class AudioSource {
 public:
  AudioSource();  // on the game's own device
  explicit AudioSource(AudioDevice& device);
  ~AudioSource();
  AudioSource(const AudioSource&) = delete;
  AudioSource& operator=(const AudioSource&) = delete;

  // Stops what was playing and goes to the start. None empties the source.
  void SetClip(std::shared_ptr<AudioClip> clip);
  const std::shared_ptr<AudioClip>& Clip() const { return clip_; }

  // From the position; after a pause it goes on; a source that plays just plays on. At once, or `inMs` after
  // the running frame's time, exact to a millisecond, and on time with it from then on.
  void Play(double inMs = 0);
  void Pause();   // keeps the position
  void Resume();  // goes on only where Pause() held it
  void Stop();    // back to the start
  bool IsPlaying() const;
  bool IsPaused() const { return paused_; }

  // Seconds into the clip. After the end of a clip that does not loop: its length.
  double Position() const;
  void SetPosition(double seconds);

  float Volume() const { return volume_; }
  void SetVolume(float volume);
  bool Mute() const { return mute_; }
  void SetMute(bool mute);
  bool Loop() const;
  void SetLoop(bool loop);

  // 0: heard the same from everywhere. 1: softer with distance and from the side where it is.
  void SetSpatialBlend(float blend);
  // Where the sound is, as seen by the listener.
  void SetPlace(float right, float up, float ahead);

 private:
  void Send(MixerCommand command);
  void ApplyVolume();

  std::shared_ptr<Mixer> mixer_;  // outlives its device if need be
  std::shared_ptr<MixerVoice> voice_;
  std::shared_ptr<AudioClip> clip_;
  std::uint64_t lastCommand_ = 0;
  double position_ = 0;  // holds until the callback has seen the last command
  bool playing_ = false;
  bool paused_ = false;
  float volume_ = 1;
  bool mute_ = false;
  float spatialBlend_ = 0;
  float place_[3] = {0, 0, 0};
};

}  // namespace engine
