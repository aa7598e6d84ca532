/*
 * Holds the window's size and derives the canvas from it; a new size is stored before the
 * rectangles are told to follow.
 */
#include "engine/scene/screen.h"

#include <algorithm>

#include "engine/base/reset.h"
#include "engine/scene/scenes.h"

namespace engine {
namespace {

Vec2 screenSize = Screen::kReference;

const OnReset reset(ResetStep::Memory, [] { screenSize = Screen::kReference; });

}  // namespace

void Screen::SetSize(Vec2 pixels) {
  // Both sides stay above zero, which the divisions below rely on.
  if (pixels == screenSize || pixels.x <= 0 || pixels.y <= 0) return;
  screenSize = pixels;
  Scenes::ScreenChanged();
}

Vec2 Screen::Size() {
  return screenSize;
}

float Screen::PixelsPerUnit() {
  return std::min(screenSize.x / kReference.x, screenSize.y / kReference.y);
}

// 1600 x 1200 pixels give 1920 x 1440 units, 2560 x 1080 give 2560 x 1080.
Vec2 Screen::CanvasSize() {
  const float ratio = screenSize.x / screenSize.y;
  if (ratio < kReference.x / kReference.y) return {kReference.x, kReference.x / ratio};
  return {kReference.y * ratio, kReference.y};
}

}  // namespace engine
