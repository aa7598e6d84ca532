#include "engine/app/frame.h"

#include <glm/ext/matrix_transform.hpp>

#include "engine/app/window.h"
#include "engine/render/batch_painter.h"
#include "engine/render/glyphs.h"
#include "engine/render/world.h"
#include "engine/scene/screen.h"
#include "engine/ui/canvas_draw.h"

namespace engine {

std::function<void()> Frame::overlay;

namespace {

BatchPainter& ThePainter() {
  static BatchPainter painter;
  return painter;
}

// From units round the middle; z counts for nothing, so that nothing of a canvas can leave the picture by it.
Mat4 Flat(Vec2 size) {
  return glm::scale(Mat4(1), Vec3(2 / size.x, 2 / size.y, 0));
}

}  // namespace

void Frame::Draw() {
  if (!Device::Get().Draws()) return;
  Glyphs::Tidy();
  BatchPainter& painter = ThePainter();
  painter.Begin(Window::Size());
  World::Draw(painter);
  painter.SetCamera(Flat(Screen::CanvasSize()));
  DrawCanvases(painter);
  painter.Finish();
  if (overlay) overlay();
}

void Frame::Draw(Vec2 cameraSize, const std::function<void(Painter&)>& paint) {
  if (!Device::Get().Draws()) return;
  Glyphs::Tidy();
  BatchPainter& painter = ThePainter();
  painter.Begin(Window::Size());
  Device::Get().Begin({0, 0, 0, 1});
  painter.SetCamera(Flat(cameraSize));
  paint(painter);
  painter.Finish();
}

Frame::Counts Frame::LastCounts() {
  return {ThePainter().DrawCalls(), ThePainter().VertexCount()};
}

}  // namespace engine
