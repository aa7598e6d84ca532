#pragma once

#include <vector>

#include "engine/ui/graphic.h"

namespace GameFrame {

// Unseen, and touched only within an outline: for buttons that aren't rectangles. Attributes: area="x y x y
// …", its corners in shares of the box, from the upper left.
class UIPolygonImage : public engine::ComponentOf<UIPolygonImage, engine::Graphic> {
 public:
  void Load(const engine::Attributes& attributes) override;
  void Draw(engine::Painter&) override {}
  bool IsHit(engine::Vec2 point) const override;

 private:
  std::vector<engine::Vec2> corners_;
};

// A picture that shows only outside of the masks around it, which must stand upright like it: a veil with a
// hole. Attributes are those of an Image.
class ReverseMark : public engine::ComponentOf<ReverseMark, engine::Image> {
 public:
  void Draw(engine::Painter& painter) override;
};

}  // namespace GameFrame
