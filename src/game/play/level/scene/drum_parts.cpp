#include "game/play/level/scene/drum_parts.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/assets/template.h"
#include "engine/scene/scene_object.h"

namespace Proj_Pvlo::Level {

using engine::Vec3;

void DrumSetToneKey_ClickAnima::Load(const engine::Attributes& attributes) {
  isScale_ = attributes.Flag("scale");
  isHidden_ = attributes.Flag("hidden");
  seconds_ = attributes.Number("time", seconds_);
  rest_ = attributes.Triple("rest", isScale_ ? Vec3(1) : Vec3(0));
  pressed_ = attributes.Triple("pressed", rest_);
}

void DrumSetToneKey_ClickAnima::Awake() {
  Pose(rest_);
}

void DrumSetToneKey_ClickAnima::Pose(Vec3 pose) {
  if (isScale_)
    Object()->SetLocalScale(pose);
  else
    Object()->SetLocalEuler(pose);
}

void DrumSetToneKey_ClickAnima::Click() {
  animaTweener_.Kill();
  Pose(rest_);
  Object()->SetActive(true);
  animaTweener_ =
      engine::AnimateValue<Vec3>(this, rest_, pressed_, seconds_, [this](Vec3 pose) { Pose(pose); });
  animaTweener_.OnDone([this] { ClickOver(); });
}

void DrumSetToneKey_ClickAnima::ClickOver() {
  Pose(rest_);
  if (isHidden_) Object()->SetActive(false);
}

void DrumShell::Load(const engine::Attributes& attributes) {
  radius_ = attributes.Number("radius", radius_);
  depth_ = attributes.Number("depth", depth_);
}

// Upright strips round the side that faces the player, lit from the left.
void DrumShell::Awake() {
  auto* const mesh = Object()->Get<engine::MeshRenderer>();
  if (!mesh) return;
  constexpr int kStrips = 32;
  constexpr float kPi = std::numbers::pi_v<float>, kFrom = -1.1f * kPi, kAngle = 1.2f * kPi / kStrips;
  mesh->vertices.clear();
  mesh->indices.clear();
  for (int i = 0; i < kStrips; ++i) {
    const float from = kFrom + kAngle * static_cast<float>(i), middle = from + kAngle / 2;
    const float light = std::clamp(0.34f - 0.5f * std::sin(middle) - 0.25f * std::cos(middle), 0.3f, 1.f);
    const auto first = static_cast<uint16_t>(mesh->vertices.size());
    for (const bool isRight : {false, true})
      for (const bool isLow : {false, true}) {
        const float angle = from + (isRight ? kAngle : 0);
        mesh->vertices.push_back({{radius_ * std::cos(angle), isLow ? -depth_ : 0, radius_ * std::sin(angle)},
                                  {isRight ? 0.9f : 0.1f, isLow ? 1.f : 0.f},
                                  {light, light, light, 1}});
      }
    for (const int corner : {0, 2, 3, 0, 3, 1})
      mesh->indices.push_back(static_cast<uint16_t>(first + corner));
  }
}

}  // namespace Proj_Pvlo::Level
