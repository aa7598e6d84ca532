#pragma once
// Vectors, colours and rectangles of the whole program. y points up, in the world and on the canvas alike.
#include <cstdint>
#include <string_view>

#include <glm/ext/quaternion_float.hpp>
#include <glm/mat4x4.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

namespace engine {

using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  // "RRGGBB" or "RRGGBBAA", with or without "#"; anything else gives white.
  static Color Hex(std::string_view text);
  Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  bool operator==(const Color&) const = default;
};
Color operator*(const Color& x, const Color& y);
Color Mix(const Color& from, const Color& to, float t);

// A rectangle by its lower left corner.
struct Box {
  float x = 0, y = 0, width = 0, height = 0;

  float Right() const { return x + width; }
  float Top() const { return y + height; }
  Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  bool Contains(Vec2 p) const { return p.x >= x && p.x < Right() && p.y >= y && p.y < Top(); }
  bool operator==(const Box&) const = default;
};

// Euler angles in degrees: x tilts down, +90 about y turns +z to +x.
Quat FromEuler(Vec3 degrees);
Vec3 ToEuler(const Quat& rotation);
// The shortest turn from one direction to another; any length.
Quat Turn(Vec3 from, Vec3 to);

}  // namespace engine
