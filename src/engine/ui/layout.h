#pragma once
#include <vector>

#include "engine/base/math.h"
#include "engine/scene/component.h"

namespace engine {

// Places the active children of its object in a row, a column or a grid (types Row, Column, Grid); sizes are
// final at the frame's end, also below hidden panels. Attributes: padding="left top right bottom", spacing
// (grid: "x y"), align="left|center|right top|middle|bottom", stretch (children take the whole width or
// height), fitFirst (the first child of a row or column is as long as its text wants, or as the others leave
// room for), fillFirst (it is always as long as that), cell="w h", columns.
class LayoutGroup : public ComponentOf<LayoutGroup> {
 public:
  enum class Kind { Row, Column, Grid };
  explicit LayoutGroup(Kind kind = Kind::Row) : kind(kind) { role_ = Role::Layout; }
  Kind kind;
  Vec4 padding{0};  // left, top, right, bottom
  Vec2 spacing{0};
  Vec2 align{0, 1};  // 0 to 1 from the lower left
  bool stretch = false, fitFirst = false, fillFirst = false;
  Vec2 cell{100};
  int columns = 0;  // 0: as many as fit

  void Load(const Attributes& attributes) override;
  void Place();
  Vec2 PreferredSize() const;
  int ColumnsIn(float width) const;  // of a grid

 private:
  std::vector<SceneObject*> Members() const;
  void FitFirst(SceneObject* first, Vec2 size);
  void PlaceLine(const std::vector<SceneObject*>& members, Vec2 size);
  void PlaceGrid(const std::vector<SceneObject*>& members, Vec2 size);
};

// Makes its rectangle as large as its text or layout group wants. Attributes: width, height (flags), least="w
// h", most="w h" (0: any; a text that may shrink does so then).
class ContentFitter : public ComponentOf<ContentFitter> {
 public:
  ContentFitter() { role_ = Role::Layout; }
  bool width = false, height = true;
  Vec2 least{0}, most{0};
  void Load(const Attributes& attributes) override;
  void Fit();
};

// As large as fits into the parent, or as covers it, with a fixed width ÷ height. Attributes: ratio,
// mode="inside|cover".
class AspectFitter : public ComponentOf<AspectFitter> {
 public:
  AspectFitter() { role_ = Role::Layout; }
  float ratio = 1;
  bool cover = false;
  void Load(const Attributes& attributes) override;
  void Fit();
};

class Layout {
 public:
  // All groups and fitters below, innermost first; at once.
  static void Rebuild(SceneObject* root);
  // Called by the frame loop: rebuilds what changed.
  static void Frame();
};

}  // namespace engine
