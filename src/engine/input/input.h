#pragma once
// Touches, keys and typed text of the current frame. Backends and scripts push events from the main thread;
// they count from the start of the next frame. A tap shorter than a frame still shows for one frame.
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/math.h"

namespace engine {

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

struct Touch {
  int id = 0;
  TouchPhase phase = TouchPhase::Began;
  Vec2 position{0};  // pixels, origin at the lower left
  Vec2 delta{0};
  float pressure = 1, maximumPressure = 1;
  double time = 0;      // steady seconds at which it happened, for what must be exact within a frame
  bool overUi = false;  // it began on something of a canvas that takes touches
};

struct KeyEvent {
  std::string key;  // "Escape", "Space", "Return", "Back", letters in upper case: "D"
  bool down = false, repeat = false;
  double time = 0;  // as with touches
};

class Input {
 public:
  static constexpr int kMostTouches = 5;

  // Up to five; the mouse (left button) is one touch with id 0.
  static const std::vector<Touch>& Touches();
  static bool PressureSupported();
  static Vec2 Pointer();   // where the mouse is, or the first touch
  static bool HasMouse();  // a pointer that moves without touching
  static float Wheel();
  static const std::vector<KeyEvent>& Keys();
  static bool KeyWentDown(std::string_view key);
  static bool KeyHeld(std::string_view key);
  static const std::string& Typed();  // UTF-8
  static const std::string&
  Composed();  // what an input method is still putting together, such as "ni" for 你

  // For backends, scripts, and keys that stand for touches.
  static void PushTouch(int id, TouchPhase phase, Vec2 position, float pressure = 1);
  static void PushPointerMove(Vec2 position);
  static void PushWheel(float lines);
  static void PushKey(std::string_view key, bool down, bool repeat = false);
  static void PushTyped(std::string_view text);
  static void PushComposed(std::string_view text);  // all of it; empty when it is typed or given up

  // Fields tell here when they want typed text; the window listens.
  static std::function<void(bool wanted)> onTextWanted;
  // Where it is written, in pixels: what an input method offers must not hide it.
  static std::function<void(const Box& place)> onTextPlace;

  // For a tool that lies over the game: gets every touch first, and keeps those for which it answers true.
  static std::function<bool(int id, TouchPhase phase, Vec2 position)> onTouch;

  // Called by the frame loop.
  static void BeginFrame();
  // A frame shows a finger coming or going, not both: the rest waits for the next one.
  static bool HasMore();
  static void MarkOverUi(int id);  // by the canvases, when the touch begins on them
  static void Clear();
};

}  // namespace engine
