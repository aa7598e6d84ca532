/*
 * Moves a content rectangle under a fixed view by drag, wheel or code, and lets it glide on or
 * return to its ends. After Awake has set the pivot, the shifts made here go through Move, and
 * Missing tells how far the content is from a permitted place, zero meaning that nothing needs
 * correcting. Drag events move the content at once and add up their way in dragged_. OnFrame turns
 * that into velocity_, which Glide uses up when the drag is over, and then tells listeners of a
 * changed position.
 */
#include <algorithm>
#include <cmath>

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/scene/attributes.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/time/game_time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "engine/ui/layout.h"

namespace engine {
namespace {

constexpr float kKeptASecond = 0.135f;  // share of the speed that is left after a second
constexpr float kSlowest = 12;          // units a second; slower is at rest
constexpr float kReturnSeconds = 0.08f;
constexpr float kUnitsALine = 120;

constexpr float kBeyondEnd = 0.4f;  // share of a pull that still moves the content there

}  // namespace

void ScrollView::Load(const Attributes& attributes) {
  horizontal = attributes.Flag("horizontal", horizontal);
  vertical = attributes.Flag("vertical", vertical);
  elastic = attributes.Flag("elastic", elastic);
}

void ScrollView::Awake() {
  Object()->GetOrAdd<Mask>();
  if (!content_) content_ = Object()->FindBelow("content");
  if (!content_ || !content_->Rect()) return;
  // It grows away from its beginning.
  RectTransform* rect = content_->Rect();
  // The box is read before the pivot changes, so that the insets below can put the content back at
  // the same place and size.
  const Box box = ContentBox(), view = Object()->Rect()->LocalBox();
  rect->SetPivot({horizontal ? 0 : rect->Pivot().x, vertical ? 1 : rect->Pivot().y});
  if (horizontal) rect->SetInsetFromEdge(RectTransform::Edge::Left, box.x - view.x, box.width);
  if (vertical) rect->SetInsetFromEdge(RectTransform::Edge::Top, view.Top() - box.Top(), box.height);
}

void ScrollView::OnDisable() {
  dragging_ = false;
  velocity_ = Vec2(0);
}

Box ScrollView::ContentBox() const {
  const Box box = content_->Rect()->LocalBox();
  const Vec3 scale = content_->LocalScale(), place = content_->LocalPosition();
  return {place.x + box.x * scale.x, place.y + box.y * scale.y, box.width * scale.x, box.height * scale.y};
}

// The way that brings the content back, per axis. Content smaller than the view goes where the
// layout group aligns it, or to the upper left without one. For a view from 0 to 100 and content
// 300 wide, a low edge at 20 gives -20, and one at -230 ends at 70 and gives 30.
Vec2 ScrollView::Missing() const {
  const Box box = ContentBox(), view = Object()->Rect()->LocalBox();
  const auto* group = content_->Get<LayoutGroup>();
  const Vec2 align = group ? group->align : Vec2(0, 1);
  const auto missing = [](float low, float size, float viewLow, float viewSize, float share) {
    if (size <= viewSize) return viewLow + (viewSize - size) * share - low;
    if (low > viewLow) return viewLow - low;
    return std::max(viewLow + viewSize - low - size, 0.f);
  };
  return {horizontal ? missing(box.x, box.width, view.x, view.width, align.x) : 0,
          vertical ? missing(box.y, box.height, view.y, view.height, align.y) : 0};
}

void ScrollView::Move(Vec2 way) {
  if (way != Vec2(0)) content_->Rect()->SetAnchoredPosition(content_->Rect()->AnchoredPosition() + way);
}

// Runs from 0 at the left or bottom to 1 at the right or top. An axis without room to scroll
// reports its beginning, 0 across and 1 upwards, which also avoids a division by zero.
Vec2 ScrollView::NormalizedPosition() const {
  if (!content_) return {0, 1};
  const Box box = ContentBox(), view = Object()->Rect()->LocalBox();
  const Vec2 room(box.width - view.width, box.height - view.height);
  return {room.x > 0 ? (view.x - box.x) / room.x : 0, room.y > 0 ? (view.y - box.y) / room.y : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
  if (!content_) return;
  const Box box = ContentBox(), view = Object()->Rect()->LocalBox();
  const Vec2 room = glm::max(Vec2(box.width - view.width, box.height - view.height), Vec2(0));
  const Vec2 way = Vec2(view.x - box.x, view.y - box.y) - position * room;
  Move({horizontal && room.x > 0 ? way.x : 0, vertical && room.y > 0 ? way.y : 0});
  velocity_ = Vec2(0);
}

void ScrollView::OnPointerDown(const PointerEvent&) {
  velocity_ = Vec2(0);
}

void ScrollView::OnBeginDrag(const PointerEvent&) {
  dragging_ = true;
  dragged_ = Vec2(0);
}

void ScrollView::OnDrag(const PointerEvent& event) {
  if (!dragging_ || !content_) return;
  // Converting both points and subtracting gives the way in this object's own units, whatever the
  // canvas scale.
  Vec2 way = Canvas::ScreenToLocal(Object(), event.position) -
             Canvas::ScreenToLocal(Object(), event.position - event.delta);
  way *= Vec2(horizontal, vertical);
  // Summed before the damping below, so a flick gets the pointer's full speed.
  dragged_ += way;
  const Vec2 missing = Missing();
  // Opposite signs mean that the pull leads further away from the permitted place: 10 units then
  // move the content by 4. Pulling back is not damped.
  for (int axis = 0; axis < 2; ++axis)
    if (missing[axis] * way[axis] < 0) way[axis] *= kBeyondEnd;
  Move(way);
  if (!elastic) Move(Missing());
}

void ScrollView::OnEndDrag(const PointerEvent&) {
  dragging_ = false;
}

void ScrollView::OnScroll(float lines) {
  if (!content_) return;
  velocity_ = Vec2(0);
  Move(vertical ? Vec2(0, -lines * kUnitsALine) : Vec2(lines * kUnitsALine, 0));
  Move(Missing());
}

void ScrollView::Glide(float seconds) {
  const Vec2 missing = Missing();
  for (int axis = 0; axis < 2; ++axis) {
    Vec2 way(0);
    if (missing[axis] != 0) {
      velocity_[axis] = 0;
      // The exponential makes the return independent of the frame rate: a frame of 1/60 s covers
      // about 19% of the rest.
      const float share = elastic ? 1 - std::exp(-seconds / kReturnSeconds) : 1;
      // The last half unit is taken in one step, since a share of the rest alone would only creep
      // closer.
      way[axis] = std::abs(missing[axis]) < 0.5f ? missing[axis] : missing[axis] * share;
    } else if (velocity_[axis] != 0) {
      velocity_[axis] *= std::pow(kKeptASecond, seconds);
      if (std::abs(velocity_[axis]) < kSlowest) velocity_[axis] = 0;
      way[axis] = velocity_[axis] * seconds;
    }
    Move(way);
  }
}

void ScrollView::OnFrame(float) {
  if (!content_ || !content_->Rect()) return;
  const float seconds = GameTime().UnscaledDelta();  // lists also move while the game is paused
  if (!dragging_) {
    Glide(seconds);
  } else if (seconds > 0) {
    // The speed of the last moments is what a flick leaves.
    const float newShare = std::min(seconds * 20, 1.f);
    // At 60 frames a second a third of the new speed is mixed in, from 50 ms a frame on all of it.
    // A pointer held still adds zeros, so the speed dies away before the release.
    velocity_ = glm::mix(velocity_, dragged_ / seconds, newShare);
    dragged_ = Vec2(0);
  }
  const Vec2 position = NormalizedPosition();
  if (position == told_) return;
  told_ = position;
  scrolled.Raise(position);
}

void ScrollView::Relink(const CloneMap& map) {
  content_ = map.Of(content_);
}

}  // namespace engine
