/*
 * Gives pictures a shape other than their box: one takes hits only inside a polygon, the other
 * paints only where the masks above it would have cut it off. For the latter, the masks are
 * gathered by walking up the parents and their boxes are intersected into a hole in the object's
 * own space. The picture is then drawn in up to four bands around that hole, and the painter's
 * clips are put back for whatever is drawn next.
 */
#include "framework/ui/mask_images.h"

#include <algorithm>

#include "engine/scene/attributes.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"

namespace GameFrame {

namespace {

using engine::Box;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;

bool CutsOff(const SceneObject& object) {
  const auto& components = object.Components();
  return object.Rect() && std::any_of(components.begin(), components.end(), [](const auto& component) {
           return component->Enabled() && component->GetRole() == engine::Component::Role::Mask;
         });
}

// From the innermost out.
std::vector<const SceneObject*> MasksAround(const SceneObject* object) {
  std::vector<const SceneObject*> masks;
  for (; object; object = object->Parent())
    if (CutsOff(*object)) masks.push_back(object);
  return masks;
}

// The mask's box in the object's own units. Two opposite corners are enough only because neither
// is turned against the other.
Box SeenFrom(const SceneObject& object, const SceneObject& mask) {
  const Box box = mask.Rect()->LocalBox();
  const Vec2 low(object.ToLocal(mask.ToWorld({box.x, box.y, 0})));
  const Vec2 high(object.ToLocal(mask.ToWorld({box.Right(), box.Top(), 0})));
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Boxes that don't meet give a width or height of 0, not a negative one.
Box Common(const Box& a, const Box& b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(std::min(a.Right(), b.Right()) - x, 0.f),
          std::max(std::min(a.Top(), b.Top()) - y, 0.f)};
}

}  // namespace

void UIPolygonImage::Load(const engine::Attributes& attributes) {
  Graphic::Load(attributes);
  const std::vector<float> shares = attributes.Numbers("area");
  // A last number without a partner is dropped.
  for (size_t i = 0; i + 1 < shares.size(); i += 2) corners_.push_back({shares[i], shares[i + 1]});
}

// A line to the right crosses the outline an odd number of times.
bool UIPolygonImage::IsHit(Vec2 point) const {
  if (!Graphic::IsHit(point)) return false;
  const Box box = Object()->Rect()->LocalBox();
  // In shares of the box, with y counted down from the top edge like the corners.
  const Vec2 at((point.x - box.x) / box.width, (box.Top() - point.y) / box.height);
  bool inside = false;
  for (size_t i = 0; i < corners_.size(); ++i) {
    const Vec2 a = corners_[i], b = corners_[(i + 1) % corners_.size()];
    // Only an edge with its ends on different sides of the point's height counts. So a corner
    // shared by two edges isn't counted twice, and a level edge never leads to a division by zero.
    if ((a.y > at.y) != (b.y > at.y) && at.x < a.x + (b.x - a.x) * (at.y - a.y) / (b.y - a.y))
      inside = !inside;
  }
  return inside;
}

// Drawn in the bands around the hole, without the clips of the masks.
void ReverseMark::Draw(engine::Painter& painter) {
  const auto masks = MasksAround(Object());
  if (masks.empty()) return Image::Draw(painter);
  const Box box = Object()->Rect()->LocalBox();
  Box hole = box;
  // Pops one clip for each mask, which relies on the painter having pushed exactly one for each.
  for (const SceneObject* mask : masks) {
    hole = Common(hole, SeenFrom(*Object(), *mask));
    painter.PopClip();
  }
  painter.SetMatrix(Object()->WorldMatrix());
  // The side bands take the full height, the lower and upper ones only the hole's width, so that
  // no spot is painted twice: a 20 by 20 hole in the middle of 100 by 100 leaves two bands of 40
  // by 100 and two of 20 by 40.
  for (const Box& band : {Box{box.x, box.y, hole.x - box.x, box.height},
                          Box{hole.Right(), box.y, box.Right() - hole.Right(), box.height},
                          Box{hole.x, box.y, hole.width, hole.y - box.y},
                          Box{hole.x, hole.Top(), hole.width, box.Top() - hole.Top()}}) {
    painter.PushClip(band);
    Image::Draw(painter);
    painter.PopClip();
  }
  // Outermost first, each under its own mask's matrix, so that later pops meet the clips in the
  // order they expect.
  for (auto mask = masks.rbegin(); mask != masks.rend(); ++mask) {
    painter.SetMatrix((*mask)->WorldMatrix());
    painter.PushClip((*mask)->Rect()->LocalBox());
  }
  painter.SetMatrix(Object()->WorldMatrix());
}

}  // namespace GameFrame
