#pragma once
// Work that goes on over several frames, as C++20 coroutines on the frame scheduler.
//
//   engine::Routine FadeLater(engine::Handle<SceneObject> object) {
//     co_await engine::Seconds(2);
//     if (object) object->SetActive(false);
//   }
//   engine::StartRoutine(this, FadeLater(panel));
//
// A routine runs at once up to its first wait, belongs to an owner and ends with it. An error that leaves it
// is logged, or raised again in the routine that waits for it.
//
// g++ 12 asks for care: take parameters by value; no captures in coroutine lambdas; no co_await inside a
// larger expression; and no lambda with captures inside a co_await expression, for its captures would be
// destroyed twice. Name it first:
//
//   const auto arrived = [object] { return object->LocalPosition().y < 0; };
//   co_await engine::Until(arrived);
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/handle.h"

namespace engine {

class RoutineScheduler;

// One running routine as the scheduler sees it.
struct RoutineState {
  std::coroutine_handle<> handle;  // none once it has ended
  bool resuming = false;
  Handle<Mortal> owner;
  bool owned = false;
  bool done = false;
  bool stopped = false;
  std::exception_ptr error;
  bool errorTaken = false;
  // What it waits for: true when it may go on. Asked once a frame at the point named by `when`.
  enum class When { Frame, FrameEnd, FixedStep } when = When::Frame;
  std::function<bool()> ready;
  RoutineState() = default;
  RoutineState(const RoutineState&) = delete;
  ~RoutineState() {
    if (handle) handle.destroy();
  }
};

class Routine {
 public:
  struct promise_type {
    RoutineState* state = nullptr;  // it owns this coroutine
    Routine get_return_object() {
      auto owner = std::make_shared<RoutineState>();
      state = owner.get();
      state->handle = std::coroutine_handle<promise_type>::from_promise(*this);
      return Routine(std::move(owner));
    }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() { state->done = true; }
    void unhandled_exception() {
      state->error = std::current_exception();
      state->done = true;
    }
  };

  explicit Routine(std::shared_ptr<RoutineState> state) : state_(std::move(state)) {}
  const std::shared_ptr<RoutineState>& State() const { return state_; }

 private:
  std::shared_ptr<RoutineState> state_;
};

// A started routine: ask, stop or wait for it.
class RoutineRef {
 public:
  RoutineRef() = default;
  explicit RoutineRef(std::shared_ptr<RoutineState> state) : state_(std::move(state)) {}
  bool Running() const { return state_ && !state_->done && !state_->stopped; }
  void Stop();
  const std::shared_ptr<RoutineState>& State() const { return state_; }

 private:
  std::shared_ptr<RoutineState> state_;
};

// Without an owner it runs until it ends or is stopped.
RoutineRef StartRoutine(Mortal* owner, Routine routine);

// Suspends until `ready` answers true; asked first at the next point of the kind.
struct Wait {
  explicit Wait(std::function<bool()> ready, RoutineState::When when = RoutineState::When::Frame)
      : ready(std::move(ready)), when(when) {}
  std::function<bool()> ready;
  RoutineState::When when;
  bool await_ready() const noexcept { return false; }
  void await_suspend(std::coroutine_handle<Routine::promise_type> handle) {
    handle.promise().state->when = when;
    handle.promise().state->ready = std::move(ready);
  }
  void await_resume() const noexcept {}
};

Wait NextFrame();
Wait FrameEnd();
Wait NextFixedStep();
Wait Seconds(double scaled);
Wait RealSeconds(double seconds);
template <class Condition>
Wait Until(Condition&& condition) {
  static_assert(std::is_lvalue_reference_v<Condition> || std::is_trivially_destructible_v<Condition>,
                "Name the condition first; see the top of this file");
  return Wait(std::function<bool()>(std::forward<Condition>(condition)));
}

// Waits for another routine; its error is raised again here.
struct WaitFor {
  explicit WaitFor(RoutineRef other) : other(std::move(other)) {}
  RoutineRef other;
  bool await_ready() const noexcept { return !other.Running(); }
  void await_suspend(std::coroutine_handle<Routine::promise_type> handle) {
    handle.promise().state->when = RoutineState::When::Frame;
    handle.promise().state->ready = [other = other] { return !other.Running(); };
    if (other.State()) other.State()->errorTaken = true;
  }
  void await_resume() const {
    if (!other.State() || !other.State()->error) return;
    other.State()->errorTaken = true;
    std::rethrow_exception(other.State()->error);
  }
};
// Starts it under the waiting routine's owner: co_await Run(this, Other());
inline WaitFor Run(Mortal* owner, Routine routine) {
  return WaitFor(StartRoutine(owner, std::move(routine)));
}

// A value that arrives later: hand out a copy, call Set once, co_await it or ask for it.
template <class T>
class Later {
 public:
  void Set(T value) const {
    if (slot_->value) return;
    slot_->value = std::move(value);
    const auto slot = slot_;
    for (const auto& then : std::exchange(slot->then, {})) then(*slot->value);
  }
  bool Arrived() const { return slot_->value.has_value(); }
  const T& Value() const { return *slot_->value; }
  // Called when it arrives, or at once.
  void Then(std::function<void(const T&)> then) const {
    if (slot_->value)
      then(*slot_->value);
    else
      slot_->then.push_back(std::move(then));
  }

  bool await_ready() const noexcept { return Arrived(); }
  void await_suspend(std::coroutine_handle<Routine::promise_type> handle) const {
    handle.promise().state->when = RoutineState::When::Frame;
    handle.promise().state->ready = [slot = slot_] { return slot->value.has_value(); };
  }
  T await_resume() const { return *slot_->value; }

 private:
  struct Slot {
    std::optional<T> value;
    std::vector<std::function<void(const T&)>> then;
  };
  std::shared_ptr<Slot> slot_ = std::make_shared<Slot>();
};

// Called by the frame loop.
class RoutineScheduler {
 public:
  static void Step(RoutineState::When point);
  static void Clear();
};

}  // namespace engine
