#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/base/math.h"
#include "engine/render/texture.h"

namespace engine {

struct WindowOptions {
  std::string title = "Keylight";
  int width = 1280, height = 720;
  bool hidden = false;  // draws into memory only (no display needed)
  bool drawing = true;  // false: no graphics device at all; everything but pixels works
  bool fullscreen = false;
  // Hidden windows draw for screenshots alone, unless the cost of drawing is of interest.
  bool everyFrame = false;
  double framesPerSecond = 0;  // 0: as many as the display shows
};

// The one window. Size changes, focus and closing come as signals on the main thread.
class Window {
 public:
  // A clear message in `error` and false when there is no display or no OpenGL ES 3.
  static bool Open(const WindowOptions& options, std::string& error);
  static void Close();
  static Vec2 Size();  // pixels
  static void Resize(int width, int height);
  static float DotsPerInch();
  // The part of the screen that no notch covers, in pixels from the lower left.
  static Box SafeArea();
  static void SetSafeArea(Box area);
  static void PollEvents();  // feeds Input
  // Sleeps for so long. A finger or a key that comes down or up ends it at once; whether one has. So does a
  // job that another thread has for this one.
  static bool Wait(double seconds);
  static double FramesPerSecond();
  // False while nobody would see what is drawn.
  static bool WantsFrames();
  // Keys can be pressed without one on the screen.
  static bool HasKeyboard();
  // Whether the system has lost the last picture since the last call: it must be drawn again.
  static bool TakeExposed();
  // Draws a frame and answers with it; empty without drawing.
  static Pixels Screenshot();
  static bool ShouldClose();
  static void SetClipboard(const std::string& text);
  static std::string Clipboard();

  static std::function<void(bool focused)> onFocus;
  static std::function<void()> onResize;

  // For a tool that draws over the game: the SDL window (none without drawing), and every SDL event before
  // the game sees it; true when the tool keeps it.
  static void* Native();
  static std::function<bool(const void* event)> onNativeEvent;
};

}  // namespace engine
