/*
 * Two behaviours that run each frame: one adds to a stored angle and writes it back as a rotation,
 * the other compares the object under each new touch with its own.
 */
#include "framework/ui/model_components.h"

#include "engine/input/input.h"
#include "engine/scene/attributes.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/pointer.h"

namespace GameFrame {

void Rotate::Start() {
  // Kept as angles from here on, since a rotation turned back into angles may give different
  // numbers for the same pose.
  angle_ = engine::ToEuler(Object()->Rotation());
}

void Rotate::OnFrame(float seconds) {
  constexpr float kDegreesPerSecond = 100;
  angle_.y += kDegreesPerSecond * seconds;
  Object()->SetRotation(engine::FromEuler(angle_));
}

void ModelClick::Load(const engine::Attributes& attributes) {
  needCheck = attributes.Flag("needCheck", needCheck);
}

void ModelClick::OnFrame(float) {
  const engine::Handle<ModelClick> self = this;
  const std::vector<engine::Touch> touches = engine::Input::Touches();  // listeners may clear them
  for (const engine::Touch& touch : touches) {
    if (touch.phase != engine::TouchPhase::Began || (needCheck && touch.overUi)) continue;
    if (engine::PointerInput::InWorld(touch.position) == Object()) clickEvent.Raise();
    // A listener may have ended this component, and the next round would read its fields.
    if (!self) return;
  }
}

}  // namespace GameFrame
