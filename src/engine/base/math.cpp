/*
 * Parses and blends colours, and builds rotations from Euler angles or from two directions.
 * FromEuler and ToEuler must agree on one order, about z first, then x, then y: ToEuler reads its
 * angles from the matrix which that order produces.
 */
#include "engine/base/math.h"

#include <cmath>

#include <glm/geometric.hpp>
#include <glm/gtc/quaternion.hpp>
#include <glm/trigonometric.hpp>

namespace engine {
namespace {

int HexDigit(char c) {
  if (c >= '0' && c <= '9') return c - '0';
  if (c >= 'a' && c <= 'f') return c - 'a' + 10;
  if (c >= 'A' && c <= 'F') return c - 'A' + 10;
  return -1;
}

}  // namespace

Color Color::Hex(std::string_view text) {
  if (text.starts_with('#')) text.remove_prefix(1);
  if (text.size() != 6 && text.size() != 8) return {};
  float parts[4] = {1, 1, 1, 1};
  for (size_t i = 0; i + 1 < text.size(); i += 2) {
    // Two digits make one channel: "80" is 128, or about 0.502. Without a fourth pair alpha stays
    // 1.
    int high = HexDigit(text[i]), low = HexDigit(text[i + 1]);
    if (high < 0 || low < 0) return {};
    parts[i / 2] = static_cast<float>(high * 16 + low) / 255.f;
  }
  return {parts[0], parts[1], parts[2], parts[3]};
}

Color operator*(const Color& x, const Color& y) {
  return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a};
}

// Does not clamp t; values outside 0 to 1 go beyond the two colours.
Color Mix(const Color& from, const Color& to, float t) {
  return {from.r + (to.r - from.r) * t, from.g + (to.g - from.g) * t, from.b + (to.b - from.b) * t,
          from.a + (to.a - from.a) * t};
}

Quat FromEuler(Vec3 degrees) {
  Vec3 angle = glm::radians(degrees);
  return glm::angleAxis(angle.y, Vec3(0, 1, 0)) * glm::angleAxis(angle.x, Vec3(1, 0, 0)) *
         glm::angleAxis(angle.z, Vec3(0, 0, 1));
}

Vec3 ToEuler(const Quat& rotation) {
  const glm::mat3 m = glm::mat3_cast(rotation);
  // The third column is where +z ends up, and its y is minus the sine of x. hypot is never
  // negative, so x stays within -90 to 90 degrees.
  const float x = std::atan2(-m[2].y, std::hypot(m[2].x, m[2].z));
  // Straight up or down, turns about y and z are the same: all of it counts as y.
  if (std::abs(m[2].y) > 0.99999f) return glm::degrees(Vec3(x, std::atan2(-m[0].z, m[0].x), 0));
  return glm::degrees(Vec3(x, std::atan2(m[2].x, m[2].z), std::atan2(m[0].y, m[1].y)));
}

Quat Turn(Vec3 from, Vec3 to) {
  const float length = std::sqrt(glm::dot(from, from) * glm::dot(to, to));
  if (length == 0) return Quat(1, 0, 0, 0);
  const float with = length + glm::dot(from, to);
  // Adding the length to the dot product halves the angle: from +x to +y gives (1, 0, 0, 1),
  // normalized a quarter turn about z.
  if (with > length * 1e-6f) return glm::normalize(Quat(with, glm::cross(from, to)));
  // Opposite ones: half a turn about anything that stands upright on them.
  const Vec3 side = std::abs(from.x) > std::abs(from.z) ? Vec3(-from.y, from.x, 0) : Vec3(0, -from.z, from.y);
  // The choice of side above keeps it from being zero, which normalize could not handle.
  return glm::normalize(Quat(0, side));
}

}  // namespace engine
