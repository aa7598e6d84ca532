/*
 * Flattens the trees below all scene roots into one list of items and cuts it into runs of equal
 * sorting layer and order. Only the runs are sorted; the items stay in tree order. What parents
 * hand down travels by value in Above, so a change reaches the subtree but not the siblings. Visit
 * decides whether an object starts a run of its own, and VisitCanvas records its items and goes on
 * to the children.
 */
#include "engine/ui/canvas_walk.h"

#include <algorithm>

#include "engine/render/drawable.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"

namespace engine {

using Role = Component::Role;

const CanvasWalk& CanvasWalk::Take() {
  static CanvasWalk& walk = *new CanvasWalk;
  walk.items_.clear();
  walk.runs_.clear();
  walk.masks_.clear();
  walk.Open({});
  for (SceneObject* root : Scenes::Roots()) walk.Visit(root, {});
  walk.Close();
  std::sort(walk.runs_.begin(), walk.runs_.end(), [](const Run& a, const Run& b) {
    if (a.layer != b.layer) return a.layer < b.layer;
    // std::sort may swap equals, so the start index decides. It is unique because Close drops
    // empty runs.
    return a.order != b.order ? a.order < b.order : a.first < b.first;
  });
  return walk;
}

void CanvasWalk::Open(const Above& above) {
  const int first = static_cast<int>(items_.size());
  runs_.push_back({above.layer, above.order, first, first});
}

void CanvasWalk::Close() {
  runs_.back().end = static_cast<int>(items_.size());
  if (runs_.back().end == runs_.back().first) runs_.pop_back();
}

void CanvasWalk::Visit(SceneObject* object, Above above) {
  if (!object->IsActive()) return;
  const Vec3 scale = object->LocalScale();
  if (scale.x == 0 || scale.y == 0) return;
  if (!object->Has(Role::Canvas)) {
    VisitCanvas(object, above);
    return;
  }
  const auto* canvas = object->Get<Canvas>();
  if (!canvas->Enabled()) return;
  // A canvas is a root when no rectangle lies directly above it; a nested one without
  // overrideSorting stays in the run around it.
  const bool isRoot = !object->Parent() || !object->Parent()->Rect();
  if (!canvas->overrideSorting && !isRoot) {
    VisitCanvas(object, above);
    return;
  }
  Above inner = above;
  if (!canvas->sortingLayer.empty()) inner.layer = SortingLayerIndex(canvas->sortingLayer);
  inner.order = canvas->sortingOrder;
  // Splits the run around the canvas. With three items before it, one inside and two after, the
  // runs are 0 to 3, 3 to 4 and 4 to 6, and the last is sorted like the first again.
  Close();
  Open(inner);
  VisitCanvas(object, inner);
  Close();
  Open(above);
}

void CanvasWalk::VisitCanvas(SceneObject* object, Above above) {
  if (object->Rect()) {
    bool drawn = false;
    Component* control = nullptr;
    // Runs before the items are recorded, so that groups, masks and controls also affect graphics
    // that precede them on the same object.
    for (const auto& component : object->Components()) {
      if (!component->Enabled()) continue;
      switch (component->GetRole()) {
        case Role::Group: {
          const auto& group = static_cast<const CanvasGroup&>(*component);
          // Alphas multiply: 0.5 inside 0.5 gives 0.25, but 0.5 if the inner group stands alone.
          // Touches that were let pass further up stay so even then.
          above.alpha = (group.standsAlone ? 1 : above.alpha) * group.alpha;
          above.touchable &= group.blocksTouches;
          break;
        }
        case Role::Mask:
          masks_.push_back({object, above.mask});
          // An outer mask has the smaller index, which Clips relies on when it climbs the chain.
          above.mask = static_cast<int>(masks_.size()) - 1;
          break;
        case Role::Control:
          above.control = static_cast<const Selectable*>(component.get());
          above.alpha *= above.control->Alpha();
          control = component.get();
          break;
        case Role::Touch:
          control = component.get();
          break;
        default:
          break;
      }
    }
    for (const auto& component : object->Components()) {
      const Role role = component->GetRole();
      if (!component->Enabled() || (role != Role::Graphic && role != Role::Drawable)) continue;
      items_.push_back({object, component.get(), above.alpha, above.mask, above.touchable, above.control});
      drawn |= role == Role::Graphic;
    }
    // A control without a graphic still needs an item to be found by touches; a Drawable does not
    // count as one.
    if (control && !drawn)
      items_.push_back({object, control, above.alpha, above.mask, above.touchable, above.control});
  }
  for (const auto& child : object->Children()) Visit(child.get(), above);
}

}  // namespace engine
