/*
 * Scales an object with the beat, measured from its size at rest.
 */
#include "game/play/level/scene/beat_pulse.h"

#include "engine/scene/attributes.h"
#include "engine/scene/scene_object.h"

namespace Proj_Pvlo::Level {

void BeatPulse::Load(const engine::Attributes& attributes) {
  grow_ = attributes.Pair("grow", grow_);
}

void BeatPulse::Show(float strength) {
  // Taken once: read again while swollen, the size would keep growing. Depth stays unchanged,
  // since grow_ has no third part.
  if (usual_ == engine::Vec3(0)) usual_ = Object()->LocalScale();
  Object()->SetLocalScale(usual_ * (engine::Vec3(1) + strength * engine::Vec3(grow_, 0)));
}

}  // namespace Proj_Pvlo::Level
