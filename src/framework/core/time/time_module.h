#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/subscription.h"
#include "framework/core/modules/game_frame_module.h"

namespace GameFrame {

// Countdowns, frame timers and loop timers. Ids count up from 1, one count for all kinds. Callbacks may add
// and end timers, their own too.
class TimeModule : public GameFrameModule {
 public:
  static constexpr const char* ClassName = "GameFrame.TimeModule";
  using CompleteHandler = std::function<void(int32_t id)>;
  using EveryHandle = std::function<void(int32_t id, int64_t remainingMs)>;

  TimeModule();
  ~TimeModule() override;

  // Counts scaled frame time, or real frame time without videos, without frames longer than a second and
  // while the game has the focus.
  int32_t AddFrameTimer(float seconds, bool scaled, std::function<void()> onEnd,
                        std::function<void(float elapsedSeconds)> onProgress = nullptr,
                        std::function<void()> onSecond = nullptr);
  // Real time that nobody can set back. -1 without a completeHandler.
  int32_t SetCountDownByMillisecond(int64_t ms, CompleteHandler completeHandler,
                                    EveryHandle everyHandle = nullptr);
  // Ends a countdown or a frame timer without a call.
  void RemoveTime(int32_t id);

  // Calls onTick(seconds) at every step and, with reportAtPause, when the game pauses. Counts from the next
  // frame on, or from PlayLoopTimer when startNow is false.
  int32_t AddLoopTimer(int32_t stepSeconds, bool reportAtPause, std::function<void(int32_t seconds)> onTick,
                       bool startNow = true, bool scaled = false);
  // If the timer was running, onRest gets the whole seconds since the last tick.
  void RemoveLoopTimer(int32_t id, const std::function<void(int32_t seconds)>& onRest = nullptr);
  int32_t GetLoopTimerValue(int32_t id) const;  // total in whole seconds
  void PauseLoopTimer(int32_t id);
  void PlayLoopTimer(int32_t id);

  void Initialize() override;
  void OnUpdate(float elapseSeconds, float realElapseSeconds) override;
  void Shutdown() override;

 private:
  struct Countdown;
  struct FrameTimer;
  struct LoopTimer;
  void UpdateCountdowns();
  void UpdateFrameTimers(double scaled, double real);
  void UpdateLoopTimers(double scaled, double real);
  void ReportPause();
  std::shared_ptr<LoopTimer> FindLoop(int32_t id) const;

  int32_t lastId_ = 0;
  std::vector<std::shared_ptr<Countdown>> countdowns_;
  std::vector<std::shared_ptr<FrameTimer>> frameTimers_;
  std::vector<std::shared_ptr<LoopTimer>> loopTimers_;
  engine::Subscription pause_;
  bool isPaused_ = false;  // the game has lost the focus; its frames may go on
};

}  // namespace GameFrame
