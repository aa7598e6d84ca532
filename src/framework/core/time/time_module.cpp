/*
 * Runs countdowns, which compare a deadline with the steady clock, and frame and loop timers,
 * which add up the time given to OnUpdate. Each walk goes over a copy of its list of shared
 * pointers, so callbacks may add or remove timers meanwhile: a new one waits for the next walk of
 * its list, and one ended by id is passed over through its live flag. Callbacks in the walks run
 * inside Guarded, so one that throws does not stop the others.
 */
#include "framework/core/time/time_module.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/clock.h"
#include "framework/core/events/event.h"
#include "framework/core/events/game_messages.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/text/clog.h"

namespace GameFrame {

struct TimeModule::Countdown {
  int32_t id;
  int64_t deadlineUs;
  CompleteHandler onComplete;
  EveryHandle onEvery;
  // A countdown still running has at least 1 left, so -1 makes the first update report.
  int64_t lastRemaining = -1;
  bool live = true;
};

struct TimeModule::FrameTimer {
  int32_t id;
  double seconds;
  bool scaled;
  std::function<void()> onEnd;
  std::function<void(float)> onProgress;
  std::function<void()> onSecond;
  double elapsed = 0;
  // Seconds already reported to onSecond; it catches up with elapsed one call at a time.
  int64_t wholeSeconds = 0;
  bool live = true;
};

struct TimeModule::LoopTimer {
  int32_t id;
  double step;
  bool reportAtPause;
  std::function<void(int32_t)> onTick;
  bool running;
  bool scaled;
  double sinceTick = 0;
  double total = 0;
  bool live = true;

  // The count restarts before the callback, so an onTick that throws does not get the same
  // interval again.
  void Tick(int32_t seconds) {
    sinceTick = 0;
    if (onTick) onTick(seconds);
  }
};

namespace {

int64_t NowUs() {
  return std::llround(engine::Clock::SteadySeconds() * 1e6);
}

template <class Call>
void Guarded(Call call) {
  try {
    call();
  } catch (...) {
    LogCallbackException();
  }
}

// Ends the timer of that id: it is not called again, not even in the walk that runs now.
template <class Timers>
bool End(Timers& timers, int32_t id) {
  const auto found =
      std::find_if(timers.begin(), timers.end(), [id](const auto& timer) { return timer->id == id; });
  if (found == timers.end()) return false;
  (*found)->live = false;
  // A walk in progress holds its own shared_ptr, so the timer outlives its removal here.
  timers.erase(found);
  return true;
}

}  // namespace

TimeModule::TimeModule() = default;
TimeModule::~TimeModule() = default;

void TimeModule::Initialize() {
  pause_ = Msg::GamePause.Listen([this](bool isPaused) {
    isPaused_ = isPaused;
    if (isPaused_) ReportPause();
  });
  FinishInitialize();
}

void TimeModule::Shutdown() {
  pause_.End();
  isPaused_ = false;
  countdowns_.clear();
  frameTimers_.clear();
  loopTimers_.clear();
  GameFrameModule::Shutdown();
}

void TimeModule::OnUpdate(float elapseSeconds, float realElapseSeconds) {
  // Time away from the game and time in front of a video are no playing time.
  const bool isAway = isPaused_ || realElapseSeconds > 1 || GlobalData::IsLookVideo;
  // Only real time is held back; scaled time passes through as given. Countdowns get neither, as
  // they read the clock themselves and run on through a pause.
  const double real = isAway ? 0 : realElapseSeconds;
  UpdateCountdowns();
  UpdateFrameTimers(elapseSeconds, real);
  UpdateLoopTimers(elapseSeconds, real);
}

int32_t TimeModule::AddFrameTimer(float seconds, bool scaled, std::function<void()> onEnd,
                                  std::function<void(float)> onProgress, std::function<void()> onSecond) {
  frameTimers_.push_back(std::make_shared<FrameTimer>(
      FrameTimer{++lastId_, seconds, scaled, std::move(onEnd), std::move(onProgress), std::move(onSecond)}));
  return lastId_;
}

int32_t TimeModule::SetCountDownByMillisecond(int64_t ms, CompleteHandler completeHandler,
                                              EveryHandle everyHandle) {
  // Nothing is created without a completion handler, and -1 tells the caller so.
  if (!completeHandler) return -1;
  countdowns_.push_back(std::make_shared<Countdown>(
      Countdown{++lastId_, NowUs() + ms * 1000, std::move(completeHandler), std::move(everyHandle)}));
  return lastId_;
}

// All timers draw their ids from one counter, so an id found among the countdowns need not be
// sought further. Loop timers are not searched; they go through RemoveLoopTimer.
void TimeModule::RemoveTime(int32_t id) {
  if (!End(countdowns_, id)) End(frameTimers_, id);
}

void TimeModule::UpdateCountdowns() {
  const int64_t now = NowUs();
  const auto walked = countdowns_;
  for (const auto& countdown : walked) {
    if (!countdown->live || now < countdown->deadlineUs) continue;
    // Removed before the call, so the countdown cannot fire again even if its handler throws.
    End(countdowns_, countdown->id);
    Guarded([&] { countdown->onComplete(countdown->id); });
  }
  // A second pass, so that the due countdowns complete before the others report. Those ended above
  // are no longer live and are passed over.
  for (const auto& countdown : walked) {
    // Rounded up to whole milliseconds: 1 microsecond left gives 1 and 1001 give 2, so a report
    // never says 0. An unchanged number is not reported twice.
    const int64_t remaining = (countdown->deadlineUs - now + 999) / 1000;
    if (!countdown->live || !countdown->onEvery || remaining == countdown->lastRemaining) continue;
    countdown->lastRemaining = remaining;
    Guarded([&] { countdown->onEvery(countdown->id, remaining); });
  }
}

void TimeModule::UpdateFrameTimers(double scaled, double real) {
  const auto walked = frameTimers_;
  for (const auto& timer : walked) {
    if (!timer->live) continue;
    timer->elapsed += timer->scaled ? scaled : real;
    if (timer->onProgress) Guarded([&] { timer->onProgress(static_cast<float>(timer->elapsed)); });
    // A long frame can cross several seconds, and each gets its call: going from 0.9 to 3.2 with a
    // length of 3 makes three. The live flag is tested each time because onSecond may remove the
    // timer.
    while (timer->live && timer->onSecond &&
           timer->wholeSeconds + 1 <= std::min(timer->elapsed, timer->seconds)) {
      ++timer->wholeSeconds;
      Guarded(timer->onSecond);
    }
    // Reached after onSecond, so the last whole second is reported before onEnd.
    if (!timer->live || timer->elapsed < timer->seconds) continue;
    End(frameTimers_, timer->id);
    if (timer->onEnd) Guarded(timer->onEnd);
  }
}

// With startNow false the timer gathers no time until PlayLoopTimer.
int32_t TimeModule::AddLoopTimer(int32_t stepSeconds, bool reportAtPause, std::function<void(int32_t)> onTick,
                                 bool startNow, bool scaled) {
  loopTimers_.push_back(std::make_shared<LoopTimer>(LoopTimer{
      ++lastId_, static_cast<double>(stepSeconds), reportAtPause, std::move(onTick), startNow, scaled}));
  return lastId_;
}

void TimeModule::UpdateLoopTimers(double scaled, double real) {
  const auto walked = loopTimers_;
  for (const auto& timer : walked) {
    if (!timer->live || !timer->running) continue;
    const double passed = timer->scaled ? scaled : real;
    timer->sinceTick += passed;
    timer->total += passed;
    // At most one tick a walk, and what exceeds the step is not carried over: with a step of 1,
    // two frames of 0.7 tick once at 1.4 and start again from 0, while total keeps the 1.4.
    if (timer->sinceTick >= timer->step) Guarded([&] { timer->Tick(static_cast<int32_t>(timer->step)); });
  }
}

// Reports the whole seconds gathered since the last tick and restarts the count: 7.8 seconds into
// a step of 10 gives 7.
void TimeModule::ReportPause() {
  const auto walked = loopTimers_;
  for (const auto& timer : walked) {
    if (!timer->live || !timer->reportAtPause) continue;
    Guarded([&] { timer->Tick(static_cast<int32_t>(timer->sinceTick)); });
  }
}

// Hands out shared ownership, so RemoveLoopTimer can still read the timer after taking it off the
// list.
std::shared_ptr<TimeModule::LoopTimer> TimeModule::FindLoop(int32_t id) const {
  const auto found = std::find_if(loopTimers_.begin(), loopTimers_.end(),
                                  [id](const auto& timer) { return timer->id == id; });
  return found == loopTimers_.end() ? nullptr : *found;
}

void TimeModule::RemoveLoopTimer(int32_t id, const std::function<void(int32_t)>& onRest) {
  const auto timer = FindLoop(id);
  if (!timer) return;
  End(loopTimers_, id);
  // A stopped timer reports no rest. This call is not wrapped in Guarded, so an exception from
  // onRest reaches the caller, with the timer already removed.
  if (timer->running && onRest) onRest(static_cast<int32_t>(timer->sinceTick));
}

// Whole seconds over all ticks, fraction cut off. An unknown id logs an error and gives 0, the
// same as a timer that has just begun.
int32_t TimeModule::GetLoopTimerValue(int32_t id) const {
  if (const auto timer = FindLoop(id)) return static_cast<int32_t>(timer->total);
  CLog::Error(Utility::Text::Format("GetLoopTimerValue，未找到对应ID[{0}]的数据类", id));
  return 0;
}

// Leaves sinceTick and total as they are, so PlayLoopTimer continues the step instead of starting
// a new one.
void TimeModule::PauseLoopTimer(int32_t id) {
  if (const auto timer = FindLoop(id)) {
    timer->running = false;
  } else {
    CLog::Error(Utility::Text::Format("PauseLoopTimer，未找到对应ID[{0}]的数据类", id));
  }
}

void TimeModule::PlayLoopTimer(int32_t id) {
  if (const auto timer = FindLoop(id)) {
    timer->running = true;
  } else {
    CLog::Error(Utility::Text::Format("PlayLoopTimer错误，未找到对应ID[{0}]的数据类", id));
  }
}

}  // namespace GameFrame
