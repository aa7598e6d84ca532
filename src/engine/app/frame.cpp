/*
 * Paints a picture through one shared batch painter, opened by Begin and closed by Finish or
 * FinishIfChanged. The order of painting is the order of covering: world, canvases, overlay.
 * Without a device that draws, the drawing functions return before they touch the painter.
 */
#include "engine/app/frame.h"

#include <glm/ext/matrix_transform.hpp>

#include "engine/app/window.h"
#include "engine/render/batch_painter.h"
#include "engine/render/glyphs.h"
#include "engine/render/world.h"
#include "engine/scene/screen.h"
#include "engine/ui/canvas_draw.h"

namespace engine {

std::function<void(Painter&)> Frame::overlay;

namespace {

BatchPainter& ThePainter() {
  static BatchPainter painter;
  return painter;
}

// From units round the middle; z counts for nothing, so that nothing of a canvas can leave the picture by it.
Mat4 Flat(Vec2 size) {
  // For a size of 1280 by 720 the point (640, 360) comes to (1, 1), the upper right corner.
  return glm::scale(Mat4(1), Vec3(2 / size.x, 2 / size.y, 0));
}

void PaintAll() {
  Glyphs::Tidy();
  BatchPainter& painter = ThePainter();
  painter.Begin(Window::Size());
  World::Draw(painter);
  painter.SetCamera(Flat(Screen::CanvasSize()));
  DrawCanvases(painter);
  if (Frame::overlay) Frame::overlay(painter);
}

}  // namespace

void Frame::Draw() {
  if (!Device::Get().Draws()) return;
  PaintAll();
  ThePainter().Finish();
}

bool Frame::Show() {
  if (!Device::Get().Draws()) return false;
  PaintAll();
  // A lost picture is finished even if nothing in it has changed.
  const bool isNew = Window::TakeExposed() ? (ThePainter().Finish(), true) : ThePainter().FinishIfChanged();
  if (isNew) Device::Get().Show();
  return isNew;
}

void Frame::Draw(Vec2 cameraSize, const std::function<void(Painter&)>& paint) {
  if (!Device::Get().Draws()) return;
  Glyphs::Tidy();
  BatchPainter& painter = ThePainter();
  painter.Begin(Window::Size());
  painter.SetCamera(Flat(cameraSize));
  paint(painter);
  painter.Finish();
}

Frame::Counts Frame::LastCounts() {
  return {ThePainter().DrawCalls(), ThePainter().VertexCount()};
}

}  // namespace engine
