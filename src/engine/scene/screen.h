#pragma once
#include "engine/base/math.h"

namespace engine {

// The window in pixels, and the canvas in units that covers it: those of a 1920 x 1080 screen, more of them
// where the window is wider or higher.
class Screen {
 public:
  static constexpr Vec2 kReference{1920, 1080};

  // The frame loop keeps it up to date. 1920 x 1080 at start.
  static void SetSize(Vec2 pixels);
  static Vec2 Size();
  static Vec2 CanvasSize();
  static float PixelsPerUnit();
};

}  // namespace engine
