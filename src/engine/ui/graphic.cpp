/*
 * Gives graphics their defaults: size and hit area come from the object's rectangle, and without
 * one they are zero and never hit.
 */
#include "engine/ui/graphic.h"

#include "engine/scene/attributes.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"

namespace engine {

Vec2 Graphic::Size() const {
  return Object()->Rect() ? Object()->Rect()->Size() : Vec2(0);
}

bool Graphic::IsHit(Vec2 point) const {
  return Object()->Rect() && Object()->Rect()->LocalBox().Contains(point);
}

void Graphic::Load(const Attributes& attributes) {
  paint.tint = attributes.Colour("color", paint.tint);
  // Read after the colour, so that it replaces the alpha given there.
  if (attributes.Has("alpha")) paint.tint.a = attributes.Number("alpha", 1);
  paint.additive = attributes.Flag("additive", paint.additive);
  // Needs additive to be read already: light lets touches pass unless the template says otherwise.
  takesTouches = attributes.Flag("touch", takesTouches && !paint.additive);
}

}  // namespace engine
