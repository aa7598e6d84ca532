#pragma once

#include "engine/render/drawable.h"
#include "engine/tween/tween.h"

namespace Proj_Pvlo::Level {

// The answer of a thing that is struck: for a moment it turns or grows from its rest to its pressed pose.
// Attributes: rest="x y z" and pressed="x y z" (degrees, or scales with scale="true"), time, and
// hidden="true" for what shows only then.
class DrumSetToneKey_ClickAnima : public engine::ComponentOf<DrumSetToneKey_ClickAnima> {
 public:
  void Load(const engine::Attributes& attributes) override;
  void Awake() override;
  void Click();
  void ClickOver();

 private:
  void Pose(engine::Vec3 pose);

  engine::Vec3 rest_{0}, pressed_{0};
  float seconds_ = 0.1f;
  bool isScale_ = false, isHidden_ = false;
  engine::Tween animaTweener_;
};

// The round side of a drum below its head, as a mesh beside it. Attributes: radius, depth.
class DrumShell : public engine::ComponentOf<DrumShell> {
 public:
  void Load(const engine::Attributes& attributes) override;
  void Awake() override;

 private:
  float radius_ = 1, depth_ = 1;
};

}  // namespace Proj_Pvlo::Level
