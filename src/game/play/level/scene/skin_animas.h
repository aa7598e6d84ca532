#pragma once

#include "engine/render/drawable.h"
#include "engine/scene/component.h"
#include "game/play/level/scene/scene_anima.h"

namespace Proj_Pvlo::Level {

// The concert hall: pillars with footlights pass on the beat.
class LevelPlay_SceneAnima_Skin1 : public LevelPlay_SceneAnimaBase {};

// Lets what passes by appear in the distance and fade out before it reaches the player. It acts on everything
// drawn by its object and below. Attributes: appear="from to" and vanish="from to", places on the way in
// world z.
class LevelPlay_Skin1_FlowAlpha : public engine::ComponentOf<LevelPlay_Skin1_FlowAlpha> {
 public:
  void Load(const engine::Attributes& attributes) override;
  void Start() override;
  void OnLateFrame() override;
  unsigned Steps() const override { return kLate; }

 private:
  engine::Vec2 appear_{41, 27}, vanish_{9, 4};
  struct Part {
    engine::Handle<engine::Drawable> drawable;
    float alpha;
  };
  std::vector<Part> parts_;
};

}  // namespace Proj_Pvlo::Level
