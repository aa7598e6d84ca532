#pragma once
// What drawable components draw with. It gathers triangles; texture, clip and camera changes alone cost draw
// calls.
#include <cstdint>
#include <span>

#include "engine/base/math.h"
#include "engine/render/texture.h"

namespace engine {

class TextLayout;

struct Vertex {
  Vec3 position{0};
  Vec2 uv{0};  // 0 to 1 within the sprite that it is drawn with
  Color color;
};

// How colours reach the screen. Named floats of the game's materials map onto these.
struct Paint {
  Color tint;
  bool additive = false;
  float grey = 0;    // 1: without colour
  float bright = 0;  // added light, 0 to 1
};

class Painter {
 public:
  virtual ~Painter() = default;

  // Holds for what follows; local coordinates of the object that draws.
  virtual void SetMatrix(const Mat4& world) = 0;
  virtual void SetGroupAlpha(float alpha) = 0;
  // Only what lies within the box (of the current matrix) is drawn; nested clips cut each other.
  virtual void PushClip(const Box& box) = 0;
  virtual void PopClip() = 0;

  // A sprite stretched over a box, or as nine-slice when it has borders (overreach included). `part` cuts the
  // picture, 0 to 1 from the upper left; the box is then the place of that part alone.
  virtual void Image(const Sprite& sprite, const Box& box, const Paint& paint,
                     const Box& part = {0, 0, 1, 1}) = 0;
  // Triangles in local space.
  virtual void Triangles(const Sprite& sprite, std::span<const Vertex> vertices,
                         std::span<const uint16_t> indices, const Paint& paint) = 0;
  // `offset`: the upper left corner of the text's box. `shown`: only so many letters; -1: all.
  virtual void Text(const TextLayout& layout, Vec2 offset, const Paint& paint, int shown = -1) = 0;
};

}  // namespace engine
