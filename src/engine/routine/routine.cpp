/*
 * Keeps the started routines in a list and resumes those whose condition holds, one pass for each
 * point of the frame. StartRoutine runs a routine to its first wait and lists it only if it hasn't
 * ended; Step then asks, resumes and finally removes it. Errors are held back until the following
 * frame step, so that a waiting routine can take them before they are logged.
 */
#include "engine/routine/routine.h"

#include <string>

#include "engine/base/log.h"
#include "engine/base/reset.h"
#include "engine/time/game_time.h"

namespace engine {
namespace {

using State = std::shared_ptr<RoutineState>;

struct Scheduler {
  std::vector<State> routines;
  std::vector<State> failed;  // whoever waits for them has one frame to take the error
  int stepping = 0;
};

Scheduler& Get() {
  static Scheduler& scheduler = *new Scheduler;
  return scheduler;
}

const OnReset reset(ResetStep::Running, &RoutineScheduler::Clear);

bool Ended(const RoutineState& state) {
  return state.done || state.stopped || (state.owned && !state.owner);
}

// Ends the coroutine's own objects at once, however long others hold on to the state.
void Release(RoutineState& state) {
  // A coroutine can't be destroyed while it runs. One that stops itself is only marked here, and
  // Resume releases it once it has suspended.
  if (state.resuming) return;
  state.stopped |= !state.done;
  state.ready = nullptr;
  // The handle is cleared first, as destroying the coroutine runs destructors that may come back
  // to this state.
  if (auto handle = std::exchange(state.handle, nullptr)) handle.destroy();
}

void Resume(const State& state) {
  state->ready = nullptr;
  state->resuming = true;
  state->handle.resume();
  state->resuming = false;
  if (state->error) Get().failed.push_back(state);
  if (Ended(*state)) Release(*state);
}

bool IsReady(RoutineState& state) {
  try {
    return !state.ready || state.ready();
  } catch (...) {
    // A condition that throws ends its routine like any other error in it.
    state.error = std::current_exception();
    state.stopped = true;
    return false;
  }
}

void LogFailure(const RoutineState& state) {
  if (state.errorTaken) return;
  try {
    std::rethrow_exception(state.error);
  } catch (const std::exception& error) {
    Log::Write(LogKind::Exception, std::string("A routine ended with an error: ") + error.what());
  } catch (...) {
    Log::Write(LogKind::Exception, "A routine ended with an unknown error");
  }
}

}  // namespace

void RoutineRef::Stop() {
  if (!Running()) return;
  // A copy, because Release may destroy the object that holds this reference.
  const auto state = state_;
  state->stopped = true;
  Release(*state);
}

RoutineRef StartRoutine(Mortal* owner, Routine routine) {
  const State& state = routine.State();
  state->owner = owner;
  state->owned = owner != nullptr;
  if (Ended(*state)) {
    Release(*state);
    return RoutineRef(state);
  }
  Resume(state);
  if (!Ended(*state)) Get().routines.push_back(state);
  return RoutineRef(state);
}

Wait NextFrame() {
  // The frame number is compared so that the wait can't end within the frame it began in.
  return Wait([frame = GameTime().FrameCount()] { return GameTime().FrameCount() > frame; });
}
Wait FrameEnd() {
  return Wait([] { return true; }, RoutineState::When::FrameEnd);
}
Wait NextFixedStep() {
  return Wait([] { return true; }, RoutineState::When::FixedStep);
}
Wait Seconds(double scaled) {
  return Wait([end = GameTime().Time() + scaled] { return GameTime().Time() >= end; });
}
Wait RealSeconds(double seconds) {
  return Wait([end = GameTime().UnscaledTime() + seconds] { return GameTime().UnscaledTime() >= end; });
}

void RoutineScheduler::Step(RoutineState::When point) {
  Scheduler& scheduler = Get();
  std::vector<State> failed;
  if (point == RoutineState::When::Frame) failed.swap(scheduler.failed);

  ++scheduler.stepping;
  // Routines started during this pass are appended behind `count` and wait for the next one.
  const size_t count = scheduler.routines.size();
  for (size_t i = 0; i < count; ++i) {
    // Copied, since a resumed routine may start others and make the list move in memory.
    const State state = scheduler.routines[i];
    if (Ended(*state)) {
      Release(*state);
    } else if (state->when == point) {
      if (IsReady(*state))
        Resume(state);
      else if (state->error)
        scheduler.failed.push_back(state);
    }
  }
  // A routine may call Step itself; only the outermost call removes entries, so the indices of
  // outer passes stay valid.
  if (--scheduler.stepping == 0)
    std::erase_if(scheduler.routines, [](const State& state) { return !state->handle; });

  for (const State& state : failed) LogFailure(*state);
}

void RoutineScheduler::Clear() {
  // Taken out first, so routines started by destructors during the release go into a fresh list.
  const auto routines = std::exchange(Get().routines, {});
  for (const State& state : routines) Release(*state);
  for (const State& state : std::exchange(Get().failed, {})) LogFailure(*state);
}

}  // namespace engine
