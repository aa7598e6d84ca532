#pragma once

#include <atomic>
#include <cstdint>

namespace engine {

// Seconds of sound played, read between two callbacks. Callbacks come in bursts and late; the clock follows
// their average pace, so that it runs evenly and still never leaves the music.
class SoundClock {
 public:
  explicit SoundClock(int sampleRate) : secondsPerFrame_(1.0 / sampleRate) {}

  // The callback: it starts on the next `frames`. `now` is a steady time in seconds.
  void Mark(int frames, double now);
  // The main thread. When callbacks stay away, time soon halts with the sound; after a second the device
  // counts as asleep or gone, and time goes on by the steady clock.
  double Seconds(double now);
  // The sample that is played at a time of this clock.
  double SampleAt(double seconds) const { return (seconds - offset_) / secondsPerFrame_; }

 private:
  // Played seconds at the steady time `at`, and seconds played for each that passes.
  struct Line {
    double at = -1e9;
    double played = 0;
    double pace = 1;
  };

  void Publish();
  Line Read() const;

  const double secondsPerFrame_;

  // The callback's.
  std::int64_t frames_ = 0;
  Line line_;
  double settledAt_ = 0;
  int far_ = 0;

  // A sequence lock: odd while the callback writes; the reader then looks again.
  std::atomic<std::uint32_t> version_{0};
  std::atomic<double> shared_[3] = {-1e9, 0, 1};

  // The main thread's.
  bool asleep_ = true;
  double offset_ = 0;
  double lastNow_ = -1;
  double last_ = 0;
};

}  // namespace engine
