#pragma once

#include <cstdint>

namespace engine {

// The time of the running frame. Its source is a clock that only goes forward, the sound device's as a rule.
// Time is handed out in whole steps of 1/32768 s and the rest is carried over: sums of frame times stay
// exact, so that clocks that add them up stay with the music.
class FrameTime {
 public:
  static constexpr double kStep = 1.0 / 32768;
  static constexpr double kFixedDelta = 0.02;

  // Starts a frame. `clockSeconds` is the clock's reading; the first one only sets the start.
  void Begin(double clockSeconds);
  // True for each fixed step that is due in this frame. After a long standstill the steps beyond a third of a
  // second are left out.
  bool NextFixedStep();

  float Delta() const { return static_cast<float>(scaledDelta_ * kStep); }
  float UnscaledDelta() const { return static_cast<float>(delta_ * kStep); }
  double Time() const { return static_cast<double>(scaledTime_) * kStep; }  // scaled, since the first frame
  double UnscaledTime() const { return static_cast<double>(time_) * kStep; }
  std::int64_t FrameCount() const { return frameCount_; }  // 1 in the first frame

  double TimeScale() const { return timeScale_; }
  // Counts from the next frame on. 0 holds the scaled time; below 0 is taken as 0.
  void SetTimeScale(double scale);

 private:
  bool started_ = false;
  double start_ = 0;
  double timeScale_ = 1;
  double scaledRest_ = 0;
  double fixedDue_ = 0;
  std::int64_t delta_ = 0;
  std::int64_t scaledDelta_ = 0;
  std::int64_t time_ = 0;
  std::int64_t scaledTime_ = 0;
  std::int64_t frameCount_ = 0;
};

}  // namespace engine
