#pragma once
#include <functional>

#include "engine/base/math.h"

namespace engine {

class Painter;

// Draws one picture of everything: what the cameras see, by their depth, then the canvases.
class Frame {
 public:
  static void Draw();
  // The same for the screen, unless it shows this already. Whether there is a new picture.
  static bool Show();
  // Paints after everything else, in canvas units round the middle (debugger window).
  static std::function<void(Painter&)> overlay;

  struct Counts {
    int drawCalls = 0, vertices = 0;
  };
  static Counts LastCounts();
  // For programs that draw without a scene.
  static void Draw(Vec2 cameraSize, const std::function<void(Painter&)>& paint);
};

}  // namespace engine
