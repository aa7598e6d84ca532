#pragma once

#include <vector>

#include "engine/render/drawable.h"
#include "engine/scene/component.h"

namespace Proj_Pvlo::Level {

// Lets what comes near along the tracks appear gently in the distance, and fade out again if it is told to.
// It acts on everything drawn by its object and below, each where it stands. Attributes: appear="from to" and
// vanish="from to", places on the way in world z.
class DistanceFade : public engine::ComponentOf<DistanceFade> {
 public:
  void Load(const engine::Attributes& attributes) override;
  void Start() override;
  void OnLateFrame() override;
  unsigned Steps() const override { return kLate; }

 private:
  engine::Vec2 appear_{26, 23}, vanish_{-1000, -1001};
  struct Part {
    engine::Handle<engine::Drawable> drawable;
    float alpha;
  };
  std::vector<Part> parts_;
};

}  // namespace Proj_Pvlo::Level
