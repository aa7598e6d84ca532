#pragma once

#include "engine/base/math.h"
#include "engine/scene/component.h"

namespace Proj_Pvlo::Level {

// Lets its object swell on every beat of the song and shrink again until the next. The scenery drives it.
// Attribute: grow="across up", shares of the size.
class BeatPulse : public engine::ComponentOf<BeatPulse> {
 public:
  void Load(const engine::Attributes& attributes) override;
  // `strength`: 1 on the beat, 0 between two of them.
  void Show(float strength);

 private:
  engine::Vec2 grow_{0.2f, 0.2f};
  engine::Vec3 usual_{0};  // its scale at rest
};

}  // namespace Proj_Pvlo::Level
