/*
 * Finds the topmost canvases, converts between window pixels and canvas units, and answers whether
 * groups let an object be used. The conversions take the window's size from Screen at each call,
 * so results from before a resize no longer fit.
 */
#include "engine/ui/canvas.h"

#include <algorithm>

#include "engine/scene/attributes.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/scenes.h"
#include "engine/scene/screen.h"

namespace engine {
namespace {

// Stops at the first canvas on each branch, so nested ones are not listed. Inactive branches are
// left out whole.
void CollectRoots(SceneObject* object, std::vector<Canvas*>& found) {
  if (!object->IsActive()) return;
  if (object->Has(Component::Role::Canvas)) {
    found.push_back(object->Get<Canvas>());
    return;
  }
  for (auto& child : object->Children()) CollectRoots(child.get(), found);
}

}  // namespace

void Canvas::Load(const Attributes& attributes) {
  overrideSorting = attributes.Flag("overrideSorting", overrideSorting);
  sortingLayer = attributes.Text("layer", sortingLayer);
  sortingOrder = attributes.Whole("order", sortingOrder);
}

Vec2 Canvas::ScreenToCanvas(Vec2 pixels) {
  // In a 960 x 540 window a unit is half a pixel, so the upper right corner (960, 540) becomes
  // (960, 540) units from the middle.
  return (pixels - Screen::Size() * 0.5f) / Screen::PixelsPerUnit();
}

Vec2 Canvas::CanvasToScreen(Vec2 units) {
  return units * Screen::PixelsPerUnit() + Screen::Size() * 0.5f;
}

Vec2 Canvas::ScreenToLocal(const SceneObject* object, Vec2 pixels) {
  const Vec2 point = ScreenToCanvas(pixels);
  // Canvas units serve as world coordinates here, with the object's own depth.
  return Vec2(object->ToLocal(Vec3(point, object->Position().z)));
}

std::vector<Canvas*> Canvas::Roots() {
  std::vector<Canvas*> found;
  for (SceneObject* root : Scenes::Roots()) CollectRoots(root, found);
  return found;
}

// The object's own group counts too. One that stands alone does not end the walk, as that concerns
// alpha only.
bool CanvasGroup::LetsInteract(const SceneObject* object) {
  for (; object; object = object->Parent())
    if (object->Has(Role::Group) && !object->Get<CanvasGroup>()->interactable) return false;
  return true;
}

void CanvasGroup::Load(const Attributes& attributes) {
  alpha = attributes.Number("alpha", alpha);
  interactable = attributes.Flag("interactable", interactable);
  blocksTouches = attributes.Flag("blocksTouches", blocksTouches);
  standsAlone = attributes.Flag("standsAlone", standsAlone);
}

}  // namespace engine
