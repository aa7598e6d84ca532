/*
 * Runs one frame without needing a window, in an order that its steps rely on. Hooks go through a
 * guard that logs their exceptions, while the engine's own steps are called directly.
 */
#include <exception>
#include <string>

#include "engine/app/loop.h"
#include "engine/base/log.h"
#include "engine/base/posted_jobs.h"
#include "engine/base/reset.h"
#include "engine/input/input.h"
#include "engine/routine/routine.h"
#include "engine/scene/scenes.h"
#include "engine/time/game_time.h"
#include "engine/tween/tween.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointer.h"

// Apart from the loop, so that programs without a window need none of it.
namespace engine {
namespace {

const OnReset reset(ResetStep::Memory, [] { Loop::Hooks() = {}; });

// An empty hook is skipped. What a hook throws must derive from std::exception to be logged here.
template <class... Args>
void Call(const char* name, const std::function<void(Args...)>& hook, Args... args) {
  if (!hook) return;
  try {
    hook(args...);
  } catch (const std::exception& error) {
    Log::Write(LogKind::Exception, std::string("The frame's ") + name + " failed: " + error.what());
  }
}

void FixedSteps(const FrameHooks& hooks) {
  // Runs as often as the game time asks, perhaps not at all in a frame; each round completes
  // scene, hook and routines before the next.
  while (GameTime().NextFixedStep()) {
    Scenes::FixedStep();
    Call("fixed step", hooks.fixedStep);
    RoutineScheduler::Step(RoutineState::When::FixedStep);
  }
}

}  // namespace

FrameHooks& Loop::Hooks() {
  static FrameHooks hooks;
  return hooks;
}

void Loop::Step(double clockSeconds, const FrameHooks& hooks, const FrameWindow& window) {
  GameTime().Begin(clockSeconds);
  // Read after Begin, which sets the time of this frame.
  const float scaled = GameTime().Delta(), real = GameTime().UnscaledDelta();
  RunPostedJobs();
  Call("messages", hooks.messages);
  if (window.takeEvents) window.takeEvents();
  Input::BeginFrame();
  PointerInput::Frame();

  Scenes::StartNewComponents();
  FixedSteps(hooks);
  Call("modules", hooks.modules, scaled, real);
  Scenes::Frame(scaled);
  Call("update handles", hooks.handles, scaled, real);
  RoutineScheduler::Step(RoutineState::When::Frame);
  Tweens::Step(scaled, real);
  // What was made in this frame is complete before it is first seen.
  Scenes::StartNewComponents();
  // Comes after tweens and routines, so that late steps and drawing find places that take their
  // changes into account.
  Layout::Frame();
  Scenes::LateFrame();
  Call("late step", hooks.late);
  if (window.draw) window.draw();
  RoutineScheduler::Step(RoutineState::When::FrameEnd);
  // Last, so that marked objects still exist while the frame is drawn.
  Scenes::DestroyMarked();
}

}  // namespace engine
