/*
 * Sets the opacity of all drawables below its object by their depth, frame by frame.
 */
#include "game/play/level/scene/distance_fade.h"

#include <algorithm>

#include "engine/assets/template.h"
#include "engine/scene/scene_object.h"

namespace Proj_Pvlo::Level {

void DistanceFade::Load(const engine::Attributes& attributes) {
  appear_ = attributes.Pair("appear", appear_);
  vanish_ = attributes.Pair("vanish", vanish_);
}

void DistanceFade::Start() {
  parts_.clear();
  std::vector<engine::Drawable*> drawn;
  Object()->CollectBelow(drawn, true);
  // The alpha at the start is kept because each frame multiplies it anew; multiplying the faded
  // value would soon leave nothing.
  for (engine::Drawable* drawable : drawn) parts_.push_back({drawable, drawable->paint.tint.a});
}

void DistanceFade::OnLateFrame() {
  // Gives 0 at way.x and 1 at way.y: from 40 to 30, a z of 35 gives 0.5.
  const auto share = [](engine::Vec2 way, float z) {
    return std::clamp((way.x - z) / (way.x - way.y), 0.f, 1.f);
  };
  for (const Part& part : parts_) {
    if (!part.drawable) continue;
    const float z = part.drawable->Object()->Position().z;
    part.drawable->paint.tint.a = part.alpha * std::min(share(appear_, z), 1 - share(vanish_, z));
  }
}

}  // namespace Proj_Pvlo::Level
