#pragma once
// One frame of the program, in its fixed order: messages from other threads, input, fixed steps, modules,
// component steps, update handles, routines and tweens, layout, late steps, drawing, destruction.
#include <functional>

namespace engine {

// What upper rooms put into the frame; set once at start. An error in one of them is logged, and the frame
// goes on.
struct FrameHooks {
  std::function<void()> messages;
  std::function<void()> fixedStep;
  std::function<void(float scaled, float real)> modules;
  std::function<void(float scaled, float real)> handles;
  std::function<void()> late;
};

// The window's share of a frame.
struct FrameWindow {
  void (*takeEvents)() = nullptr;
  void (*draw)() = nullptr;
};

class Loop {
 public:
  static FrameHooks& Hooks();
  // One frame on the caller's clock, without a window unless one is given. Hooks of the caller's own stand in
  // for those of the program: what they leave out is left out.
  static void Step(double clockSeconds, const FrameHooks& hooks = Hooks(), const FrameWindow& window = {});
  // One frame in the window, with time from the sound device's clock.
  static void Frame();
  // Frames until the window closes or Quit is called: as many as the display shows, and one more, without a
  // picture, whenever a finger or a key comes down or up, or another thread has brought something.
  static void Run();
  static void Quit();
  // While the game loads, steps follow each other closely: whatever comes from files and servers is dealt
  // with at once, not with the next picture.
  static inline bool isLoading = false;
};

}  // namespace engine
