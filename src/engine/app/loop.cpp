#include "engine/app/loop.h"

#include <chrono>
#include <exception>
#include <string>
#include <thread>

#include "engine/app/frame.h"
#include "engine/app/window.h"
#include "engine/audio/audio_device.h"
#include "engine/base/log.h"
#include "engine/base/posted_jobs.h"
#include "engine/input/input.h"
#include "engine/routine/routine.h"
#include "engine/scene/scenes.h"
#include "engine/scene/screen.h"
#include "engine/time/game_time.h"
#include "engine/tween/tween.h"
#include "engine/ui/layout.h"
#include "engine/ui/pointer.h"

namespace engine {
namespace {

bool quitting = false;

template <class... Args>
void Call(const char* name, const std::function<void(Args...)>& hook, Args... args) {
  if (!hook) return;
  try {
    hook(args...);
  } catch (const std::exception& error) {
    Log::Write(LogKind::Exception, std::string("The frame's ") + name + " failed: " + error.what());
  }
}

void TakeInput() {
  Window::PollEvents();
  Screen::SetSize(Window::Size());
  Input::BeginFrame();
  PointerInput::Frame();
}

void FixedSteps() {
  while (GameTime().NextFixedStep()) {
    Scenes::FixedStep();
    Call("fixed step", Loop::Hooks().fixedStep);
    RoutineScheduler::Step(RoutineState::When::FixedStep);
  }
}

void Draw() {
  if (Window::WantsFrames()) Frame::Draw();
  RoutineScheduler::Step(RoutineState::When::FrameEnd);
  Window::Present();
}

}  // namespace

FrameHooks& Loop::Hooks() {
  static FrameHooks hooks;
  return hooks;
}

void Loop::Frame() {
  AudioDevice& sound = AudioDevice::Main();
  FrameTime& time = GameTime();
  time.Begin(sound.PlayedSeconds());
  sound.Update();
  RunPostedJobs();
  Call("messages", Hooks().messages);
  TakeInput();

  const float scaled = time.Delta(), real = time.UnscaledDelta();
  Scenes::StartNewComponents();
  FixedSteps();
  Call("modules", Hooks().modules, scaled, real);
  Scenes::Frame(scaled);
  Call("update handles", Hooks().handles, scaled, real);
  RoutineScheduler::Step(RoutineState::When::Frame);
  Tweens::Step(scaled, real);
  // What was made in this frame is complete before it is first seen.
  Scenes::StartNewComponents();
  Layout::Frame();
  Scenes::LateFrame();
  Call("late step", Hooks().late);
  Draw();
  Scenes::DestroyMarked();
}

void Loop::Run() {
  // The screen sets the pace; where it does not, or nothing is shown, these do.
  constexpr std::chrono::milliseconds kShortest(2), kUnseen(16);
  quitting = false;
  while (!quitting && !Window::ShouldClose()) {
    const auto start = std::chrono::steady_clock::now();
    Frame();
    std::this_thread::sleep_until(start + (Window::WantsFrames() ? kShortest : kUnseen));
  }
}

void Loop::Quit() {
  quitting = true;
}

}  // namespace engine
