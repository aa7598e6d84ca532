#include "engine/app/loop.h"

#include <chrono>
#include <thread>

#include "engine/app/frame.h"
#include "engine/app/window.h"
#include "engine/audio/audio_device.h"
#include "engine/scene/screen.h"

namespace engine {
namespace {

bool quitting = false;

void TakeEvents() {
  Window::PollEvents();
  Screen::SetSize(Window::Size());
}

void Draw() {
  if (Window::WantsFrames()) Frame::Draw();
}

}  // namespace

void Loop::Frame() {
  AudioDevice& sound = AudioDevice::Main();
  const double now = sound.PlayedSeconds();
  sound.Update();
  Step(now, Hooks(), {&TakeEvents, &Draw});
  Window::Present();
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
