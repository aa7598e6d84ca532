#pragma once
#include <string>
#include <vector>

#include "engine/base/math.h"
#include "engine/scene/component.h"
#include "engine/scene/screen.h"

namespace engine {

class Painter;

// The root canvas covers the window; its units are those of a 1920 x 1080 screen, more of them where the
// window is wider or higher. A canvas further down can override the sorting of what lies below it.
// Attributes: overrideSorting, layer="UIWindow", order.
class Canvas : public ComponentOf<Canvas> {
 public:
  bool overrideSorting = false;
  std::string sortingLayer = "Default";
  int sortingOrder = 0;

  void Load(const Attributes& attributes) override;

  Canvas() { role_ = Role::Canvas; }
  // Pixels from the lower left → units from the canvas's middle, and back.
  static Vec2 ScreenToCanvas(Vec2 pixels);
  static Vec2 CanvasToScreen(Vec2 units);
  // A screen point in the coordinates of an object.
  static Vec2 ScreenToLocal(const SceneObject* object, Vec2 pixels);
  static std::vector<Canvas*> Roots();
};

// Alpha and touch for everything below. One that stands alone leaves the alpha of the groups above it out.
// Attributes: alpha, interactable, blocksTouches, standsAlone.
class CanvasGroup : public ComponentOf<CanvasGroup> {
 public:
  CanvasGroup() { role_ = Role::Group; }
  float alpha = 1;
  bool interactable = true, blocksTouches = true, standsAlone = false;
  void Load(const Attributes& attributes) override;
  // False below a group that is not interactable.
  static bool LetsInteract(const SceneObject* object);
};

// Draws nothing outside of its rectangle. Scroll views bring their own.
class Mask : public ComponentOf<Mask> {
 public:
  Mask() { role_ = Role::Mask; }
};

}  // namespace engine
