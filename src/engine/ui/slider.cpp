/*
 * Keeps a value between two limits and shows it as the width of a fill, the place of a handle, or
 * both. Pointer events go through Follow, which turns a place on the track into a value for
 * SetValue; that stores it, calls Show and raises changed. Awake must measure the fill's margins
 * before the first Show, because Show overwrites the fill's width.
 */
#include <algorithm>
#include <cmath>

#include "engine/scene/attributes.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"

namespace engine {

void Slider::Load(const Attributes& attributes) {
  Selectable::Load(attributes);
  min = attributes.Number("min", min);
  max = attributes.Number("max", max);
  whole = attributes.Flag("whole", whole);
  follows = attributes.Flag("follow", follows);
  fromRight = attributes.Text("from", fromRight ? "right" : "left") == "right";
  // The limits are read first, as the value is clamped to them. Ordering them here allows min to
  // be above max, which std::clamp itself does not.
  value_ = std::clamp(attributes.Number("value", value_), std::min(min, max), std::max(min, max));
  fillName_ = attributes.Text("fill", fillName_);
  handleName_ = attributes.Text("handle", handleName_);
  // Selectable would otherwise shrink the slider on a press; it does so only when the attribute
  // asks for it.
  if (!attributes.Has("pressScale")) pressScale = 1;
}

void Slider::Awake() {
  if (!fill_ && !fillName_.empty()) {
    fill_ = Object()->FindBelow(fillName_);
    if (fill_ && fill_->Rect() && fill_->Parent()->Rect()) {
      const Box box = fill_->Rect()->LocalBox(), room = fill_->Parent()->Rect()->LocalBox();
      const float left = box.x + fill_->LocalPosition().x;
      // The margins left and right of the fill at full width: a fill from 4 to 196 in a parent
      // from 0 to 200 gives 4 and 4.
      fillInsets_ = {left - room.x, room.Right() - left - box.width};
    }
  }
  if (!handle_ && !handleName_.empty()) handle_ = Object()->FindBelow(handleName_);
  Show();
}

void Slider::SetValue(float value, bool tell) {
  if (whole) value = std::round(value);
  value = std::clamp(value, std::min(min, max), std::max(min, max));
  // NaN passes through the clamp and equals nothing, so it needs a test of its own. An unchanged
  // value raises no signal.
  if (value == value_ || std::isnan(value)) return;
  value_ = value;
  Show();
  if (tell) changed.Raise(value);
}

void Slider::Show() {
  // Also right for reversed limits: min 10, max 0 and value 8 give 0.2.
  const float share = max == min ? 0 : (value_ - min) / (max - min);
  if (fill_ && fill_->Rect() && fill_->Parent()->Rect()) {
    RectTransform* rect = fill_->Rect();
    const float room = fill_->Parent()->Rect()->Size().x - fillInsets_.x - fillInsets_.y;
    // Round ends need the width of a circle.
    const float width = share > 0 ? std::max(room * share, std::min(rect->Size().y, room)) : 0;
    rect->SetInsetFromEdge(fromRight ? RectTransform::Edge::Right : RectTransform::Edge::Left,
                           fromRight ? fillInsets_.y : fillInsets_.x, width);
    if (auto* graphic = fill_->Get<Graphic>()) graphic->SetEnabled(width > 0);
  }
  if (handle_ && handle_->Rect()) {
    RectTransform* rect = handle_->Rect();
    const float place = fromRight ? 1 - share : share;
    rect->SetAnchors({place, rect->AnchorMin().y}, {place, rect->AnchorMax().y});
    // Puts the handle's middle on the anchor whatever its pivot: pivot 0 and width 20 give -10.
    rect->SetAnchoredPosition({(rect->Pivot().x - 0.5f) * rect->Size().x, rect->AnchoredPosition().y});
  }
}

void Slider::Follow(const PointerEvent& event) {
  if (!follows || !Interactable() || !Object()->Rect()) return;
  // The handle's anchors are shares of its parent's width, so the pointer is measured on that same
  // parent.
  const SceneObject* track = handle_ ? handle_->Parent() : fill_ ? fill_->Parent() : Object();
  const Box box = track->Rect()->LocalBox();
  const float share = (Canvas::ScreenToLocal(track, event.position).x - box.x) / std::max(box.width, 1.f);
  // A touch at 50 on a track of 200 is a share of 0.25, or 0.75 from the right; limits of 0 and 10
  // make that 2.5 or 7.5.
  SetValue(min + (max - min) * std::clamp(fromRight ? 1 - share : share, 0.f, 1.f));
}

void Slider::OnPointerDown(const PointerEvent& event) {
  Selectable::OnPointerDown(event);
  Follow(event);
}

void Slider::OnDrag(const PointerEvent& event) {
  Follow(event);
}

void Slider::Relink(const CloneMap& map) {
  fill_ = map.Of(fill_);
  handle_ = map.Of(handle_);
}

}  // namespace engine
