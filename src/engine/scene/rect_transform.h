#pragma once
#include "engine/base/math.h"

namespace engine {

class SceneObject;

// The place of an object on a canvas: anchors in the parent (0 to 1 from its lower left), offsets from them,
// pivot. The object's local position is where its pivot stands, counted from the parent's pivot. Without a
// rectangle above it the window's canvas takes the parent's part.
class RectTransform {
 public:
  explicit RectTransform(SceneObject* object) : object_(object) {}

  Vec2 AnchorMin() const { return anchorMin_; }
  Vec2 AnchorMax() const { return anchorMax_; }
  Vec2 Pivot() const { return pivot_; }
  Vec2 AnchoredPosition() const {
    return anchored_;
  }  // of the pivot, from the anchors' middle as the pivot divides it
  Vec2 SizeDelta() const { return sizeDelta_; }  // size minus the distance of the anchors
  Vec2 OffsetMin() const;                        // lower left corner from the lower left anchor
  Vec2 OffsetMax() const;
  void SetAnchors(Vec2 low, Vec2 high);
  void SetPivot(Vec2 pivot);  // the drawing moves, not the anchored position
  void SetAnchoredPosition(Vec2 position);
  void SetSizeDelta(Vec2 delta);
  void SetOffsets(Vec2 low, Vec2 high);
  void Stretch() { SetAnchors({0, 0}, {1, 1}), SetOffsets({0, 0}, {0, 0}); }

  enum class Edge { Left, Right, Top, Bottom };
  void SetInsetFromEdge(Edge edge, float inset, float size);
  void SetSize(Vec2 size);  // keeps the anchors
  void SetWidth(float width) { SetSize({width, Size().y}); }
  void SetHeight(float height) { SetSize({Size().x, height}); }

  Vec2 Size() const;
  // In the object's own coordinates: the pivot is at 0, 0.
  Box LocalBox() const;
  // Corners on the canvas, in canvas units from its middle.
  Box CanvasBox() const;

 private:
  friend class SceneObject;
  const RectTransform* Above() const;
  Vec2 Space() const;   // size of the parent
  bool MarkOutdated();  // false: it was already
  void Update() const;  // size and local position from the parent's
  void Place() const;
  void Resized();

  SceneObject* object_;
  Vec2 anchorMin_{0.5f}, anchorMax_{0.5f}, pivot_{0.5f}, anchored_{0}, sizeDelta_{100};
  mutable Vec2 size_{0};
  mutable bool outdated_ = true;
};

}  // namespace engine
