/*
 * Drives frames in the window: a step takes its time from the sound device and hands Loop::Step
 * the window's two functions. Run decides whether a step also draws and sleeps in Window::Wait
 * between steps, while Calm leaves out pictures when nothing has moved for a while.
 */
#include "engine/app/loop.h"

#include <algorithm>
#include <utility>

#include "engine/app/frame.h"
#include "engine/app/window.h"
#include "engine/audio/audio_device.h"
#include "engine/base/clock.h"
#include "engine/input/input.h"
#include "engine/render/device.h"
#include "engine/scene/screen.h"
#include "engine/time/game_time.h"
#include "engine/tween/tween.h"

namespace engine {
namespace {

bool quitting = false;

void TakeEvents() {
  Window::PollEvents();
  Screen::SetSize(Window::Size());
}

void Show() {
  if (Window::WantsFrames()) Frame::Show();
}

void Step(void (*draw)()) {
  AudioDevice& sound = AudioDevice::Main();
  const double now = sound.PlayedSeconds();
  sound.Update();
  Loop::Step(now, Loop::Hooks(), {&TakeEvents, draw});
  Device::Get().Tidy(GameTime().UnscaledTime());
}

// While nothing moves, only a few pictures are made, to see whether something does.
class Calm {
 public:
  static void End() { movedAt_ = Clock::SteadySeconds(); }
  static void Show() {
    const double now = Clock::SteadySeconds();
    // The exchange compares the count of tweens at the last look with the present one, so a newly
    // begun tween ends the calm.
    if (!Input::Touches().empty() || std::exchange(tweens_, Tweens::Begun()) != Tweens::Begun())
      movedAt_ = now;
    // After half a second without movement, about ten pictures a second are tried; one that
    // differs brings back the full rate.
    if (now - movedAt_ > kCalmAfter && now - lookedAt_ < kLook) return;
    lookedAt_ = now;
    if (Window::WantsFrames() && Frame::Show()) movedAt_ = now;
  }

 private:
  static constexpr double kCalmAfter = 0.5, kLook = 0.1;
  static inline double movedAt_ = 0, lookedAt_ = 0;
  static inline int tweens_ = 0;
};

}  // namespace

void Loop::Frame() {
  engine::Step(&Show);
}

void Loop::Run() {
  constexpr double kLater = 0.002, kSoon = 0.001;
  quitting = false;
  double due = Clock::SteadySeconds();
  while (!quitting && !Window::ShouldClose()) {
    // A picture that would have to wait for the one before it had better show what is to come.
    const bool isDue = Clock::SteadySeconds() >= due, isFree = !Device::Get().IsBusy();
    engine::Step(isDue && isFree ? &Calm::Show : nullptr);
    const double now = Clock::SteadySeconds();
    // At 60 frames a second this adds 1/60 s. After a long stall the maximum applies, so missed
    // pictures aren't made up in a burst.
    if (isDue && isFree) due = std::max(due + 1 / Window::FramesPerSecond(), now);
    const double rest = isDue && !isFree ? kLater : due - now;
    if (!Input::HasMore() && Window::Wait(isLoading ? std::min(rest, kSoon) : rest)) Calm::End();
  }
}

void Loop::Quit() {
  quitting = true;
}

}  // namespace engine
