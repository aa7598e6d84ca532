/*
 * Computes a rectangle's size and its object's local position from anchors, offsets and pivot.
 * Setters store values and mark the object and what lies below it as outdated; the work is done
 * when Size or the local position is asked for. Update then asks the nearest rectangle above for
 * its size, which brings that one up to date first.
 */
#include "engine/scene/rect_transform.h"

#include <glm/common.hpp>

#include "engine/scene/layout_marks.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/screen.h"

namespace engine {

const RectTransform* RectTransform::Above() const {
  // Objects without a rectangle are passed over, so the next one higher up counts.
  for (SceneObject* object = object_->Parent(); object; object = object->Parent())
    if (object->Rect()) return object->Rect();
  return nullptr;
}

Vec2 RectTransform::Space() const {
  const RectTransform* above = Above();
  return above ? above->Size() : Screen::CanvasSize();
}

bool RectTransform::MarkOutdated() {
  // Tells MarkResized to stop here, which keeps repeated changes cheap.
  if (outdated_) return false;
  outdated_ = true;
  if (object_->Has(Component::Role::Layout)) LayoutMarks::Changed(object_);
  return true;
}

void RectTransform::Update() const {
  if (!outdated_) return;
  // Anchors 0 and 1 in a space of 800 with a delta of -20 give 780; equal anchors give the delta
  // itself.
  size_ = sizeDelta_ + (anchorMax_ - anchorMin_) * Space();
  Place();
  outdated_ = false;
}

void RectTransform::Place() const {
  const RectTransform* above = Above();
  const Vec2 space = above ? above->Size() : Screen::CanvasSize();
  const Vec2 middle = above ? above->pivot_ : Vec2(0.5f);
  const Vec2 anchor = anchorMin_ + (anchorMax_ - anchorMin_) * pivot_;
  // Counted from the pivot above: with space 800, that pivot at 0.5, anchor 0 and anchored 50 this
  // is (0 - 0.5) * 800 + 50 = -350.
  const Vec2 place = (anchor - middle) * space + anchored_;
  object_->position_.x = place.x;
  object_->position_.y = place.y;
}

void RectTransform::Resized() {
  object_->MarkResized();
  // The parent may be a layout group that must place its children anew.
  if (object_->Parent()) LayoutMarks::Changed(object_->Parent());
}

void RectTransform::SetAnchors(Vec2 low, Vec2 high) {
  if (low == anchorMin_ && high == anchorMax_) return;
  anchorMin_ = low;
  anchorMax_ = high;
  Resized();
}

void RectTransform::SetPivot(Vec2 pivot) {
  if (pivot == pivot_) return;
  pivot_ = pivot;
  Resized();
}

void RectTransform::SetAnchoredPosition(Vec2 position) {
  if (position == anchored_) return;
  anchored_ = position;
  // When outdated, the next Update places it anyway. The size doesn't change, so MarkMoved is
  // enough.
  if (!outdated_) Place();
  object_->MarkMoved();
}

void RectTransform::SetSizeDelta(Vec2 delta) {
  if (delta == sizeDelta_) return;
  sizeDelta_ = delta;
  Resized();
}

Vec2 RectTransform::OffsetMin() const {
  return anchored_ - sizeDelta_ * pivot_;
}
Vec2 RectTransform::OffsetMax() const {
  return anchored_ + sizeDelta_ * (Vec2(1) - pivot_);
}

void RectTransform::SetOffsets(Vec2 low, Vec2 high) {
  // The size goes first, as the next line reads it. Low 10, high 110 and pivot 0.5 give a delta of
  // 100 and a position of 10 + 50 = 60.
  SetSizeDelta(high - low);
  SetAnchoredPosition(low + sizeDelta_ * pivot_);
}

void RectTransform::SetInsetFromEdge(Edge edge, float inset, float size) {
  const int axis = edge == Edge::Left || edge == Edge::Right ? 0 : 1;
  const bool high = edge == Edge::Right || edge == Edge::Top;
  Vec2 low = anchorMin_, top = anchorMax_, delta = sizeDelta_, place = anchored_;
  // Both anchors go to the same edge, so the delta on this axis is the full size. The other axis
  // keeps its values.
  low[axis] = top[axis] = high ? 1.f : 0.f;
  delta[axis] = size;
  // From the right edge with inset 10, size 100 and pivot 0.5: -10 - 50 = -60. From the left edge
  // it is 60.
  place[axis] = high ? -inset - size * (1 - pivot_[axis]) : inset + size * pivot_[axis];
  SetAnchors(low, top);
  SetSizeDelta(delta);
  SetAnchoredPosition(place);
}

void RectTransform::SetSize(Vec2 size) {
  // The inverse of the sum in Update: size 780 between anchors 0 and 1 in a space of 800 needs a
  // delta of -20.
  SetSizeDelta(size - (anchorMax_ - anchorMin_) * Space());
}

Vec2 RectTransform::Size() const {
  Update();
  return size_;
}

Box RectTransform::LocalBox() const {
  const Vec2 size = Size(), low = -pivot_ * size;
  return {low.x, low.y, size.x, size.y};
}

Box RectTransform::CanvasBox() const {
  const Box box = LocalBox();
  // Starts inside out, so the first corner sets both bounds. All four corners are needed because
  // the object may be turned.
  Vec2 low(1e30f), high(-1e30f);
  for (Vec2 corner :
       {Vec2(box.x, box.y), Vec2(box.Right(), box.y), Vec2(box.x, box.Top()), Vec2(box.Right(), box.Top())}) {
    const Vec2 point(object_->ToWorld(Vec3(corner, 0)));
    low = glm::min(low, point);
    high = glm::max(high, point);
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace engine
