/*
 * Finds the nearest box a ray hits. Enabled colliders enter a shared list and leave it when
 * disabled, and CastRay tests each listed box in that box's own space, where its sides lie along
 * the axes.
 */
#include "engine/scene/collider.h"

#include <algorithm>
#include <limits>
#include <vector>

#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

#include "engine/scene/attributes.h"
#include "engine/scene/scene_object.h"

namespace engine {
namespace {

std::vector<BoxCollider*>& Live() {
  static auto& live = *new std::vector<BoxCollider*>;
  return live;
}

// Where the ray enters the box, as a multiple of the direction; none when it misses or lies behind.
std::optional<float> Enter(const BoxCollider& box, Vec3 origin, Vec3 direction) {
  const Mat4& world = box.Object()->WorldMatrix();
  // A matrix flattened to zero volume has no inverse.
  if (glm::determinant(world) == 0) return std::nullopt;
  const Mat4 toLocal = glm::inverse(world);
  const Vec3 start = Vec3(toLocal * Vec4(origin, 1)) - box.center;
  // The 0 keeps the translation out. The result isn't normalized again, so multiples of it remain
  // world distances.
  const Vec3 way = Vec3(toLocal * Vec4(direction, 0));
  // Starting at 0 drops what lies behind; a ray that begins inside the box enters at 0.
  float enter = 0, leave = std::numeric_limits<float>::max();
  for (int axis = 0; axis < 3; ++axis) {
    const float half = box.size[axis] / 2;
    // Parallel to these two sides: it misses unless it starts between them, and dividing by 0 is
    // avoided.
    if (way[axis] == 0) {
      if (std::abs(start[axis]) > half) return std::nullopt;
      continue;
    }
    // With size 2, start -5 and way 1 this gives 4 and 6: the ray is between the sides from 4 to
    // 6.
    const float a = (-half - start[axis]) / way[axis], b = (half - start[axis]) / way[axis];
    enter = std::max(enter, std::min(a, b));
    leave = std::min(leave, std::max(a, b));
  }
  if (enter > leave) return std::nullopt;
  return enter;
}

}  // namespace

void BoxCollider::Load(const Attributes& attributes) {
  center = attributes.Triple("center", center);
  size = attributes.Triple("size", size);
}

void BoxCollider::OnEnable() {
  Live().push_back(this);
}
void BoxCollider::OnDisable() {
  std::erase(Live(), this);
}

std::optional<RayHit> CastRay(Vec3 origin, Vec3 direction) {
  // Must not be zero; unit length makes the multiple a distance.
  direction = glm::normalize(direction);
  std::optional<RayHit> nearest;
  for (const BoxCollider* box : Live()) {
    const auto distance = Enter(*box, origin, direction);
    if (distance && (!nearest || *distance < nearest->distance))
      nearest = RayHit{box->Object(), origin + direction * *distance, *distance};
  }
  return nearest;
}

}  // namespace engine
