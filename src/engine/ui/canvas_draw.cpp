/*
 * Paints the items that CanvasWalk collected, back to front, each with its own matrix, group alpha
 * and clips. DrawCanvases takes a fresh walk and hands on its graphics and drawables. Clips turns
 * the walk's chain of masks into pushes and pops, and leaves the painter alone while neighbours
 * share a mask. DrawGraphic lends a graphic the looks of its control's state for one draw.
 */
#include "engine/ui/canvas_draw.h"

#include "engine/render/drawable.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas_walk.h"
#include "engine/ui/controls.h"
#include "engine/ui/graphic.h"

namespace engine {
namespace {

// Keeps the painter's clips those of the item that is drawn.
class Clips {
 public:
  Clips(Painter& painter, const CanvasWalk& walk) : painter_(painter), walk_(walk) {}
  ~Clips() { Set(-1); }

  // Pops until the open clip encloses the wanted one, then pushes what is missing. If masks 1 and
  // 2 both lie in 0, going from 1 to 2 pops 1, keeps 0 and pushes 2.
  void Set(int mask) {
    if (mask == now_) return;
    while (now_ >= 0 && !IsWithin(mask, now_)) {
      painter_.PopClip();
      now_ = walk_.Mask(now_).above;
    }
    Push(mask);
  }

 private:
  bool IsWithin(int mask, int outer) const {
    while (mask > outer) mask = walk_.Mask(mask).above;  // outer masks were found earlier
    return mask == outer;
  }
  void Push(int mask) {
    if (mask == now_) return;
    // Outer clips go first; the recursion ends at now_, which Set has made an ancestor of the mask
    // or -1.
    Push(walk_.Mask(mask).above);
    const SceneObject* object = walk_.Mask(mask).object;
    painter_.SetMatrix(object->WorldMatrix());
    painter_.PushClip(object->Rect()->LocalBox());
    now_ = mask;
  }

  Painter& painter_;
  const CanvasWalk& walk_;
  int now_ = -1;
};

void DrawGraphic(Painter& painter, const CanvasWalk::Item& item) {
  auto& graphic = static_cast<Graphic&>(*item.component);
  if (!item.control || !item.control->IsShaded()) return graphic.Draw(painter);
  // Shading starts from the colour that code set, so it is put back afterwards; otherwise the tint
  // would add up from frame to frame.
  const Paint own = graphic.paint;
  graphic.paint = item.control->Shade(own, item.object);
  graphic.Draw(painter);
  graphic.paint = own;
}

}  // namespace

void DrawCanvases(Painter& painter) {
  const CanvasWalk& walk = CanvasWalk::Take();
  Clips clips(painter, walk);
  walk.BackToFront([&](const CanvasWalk::Item& item) {
    const auto role = item.component->GetRole();
    if (item.alpha <= 0 || (role != Component::Role::Graphic && role != Component::Role::Drawable))
      return true;
    // Comes before SetMatrix, because pushing a clip leaves the mask's matrix in the painter.
    clips.Set(item.mask);
    painter.SetMatrix(item.object->WorldMatrix());
    painter.SetGroupAlpha(item.alpha);
    if (role == Component::Role::Graphic)
      DrawGraphic(painter, item);
    else
      static_cast<Drawable*>(item.component)->Draw(painter);
    return true;
  });
  painter.SetGroupAlpha(1);
}

}  // namespace engine
