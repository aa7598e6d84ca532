#pragma once
#include <optional>

#include "engine/base/math.h"
#include "engine/scene/component.h"

namespace engine {

// Attributes: center="x y z", size="x y z".
class BoxCollider : public ComponentOf<BoxCollider> {
 public:
  Vec3 center{0}, size{1};
  void Load(const Attributes& attributes) override;
  void OnEnable() override;
  void OnDisable() override;
};

struct RayHit {
  SceneObject* object;
  Vec3 point;
  float distance;
};
// The nearest live collider on the ray, however far.
std::optional<RayHit> CastRay(Vec3 origin, Vec3 direction);

}  // namespace engine
