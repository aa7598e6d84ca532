#pragma once

#include <functional>
#include <map>
#include <vector>

#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "game/play/audio/fall/note_types.h"

namespace engine {
class Camera;
}

namespace Proj_Pvlo::Level {

// The word for the last judgement, with the combo below it, over the far half of the field, where it hides
// nothing that must be hit next.
class JudgementPopup : public engine::Mortal {
 public:
  ~JudgementPopup() override;
  void Load(std::function<void()> loaded);
  void Show(Touch::TouchDetectType type, int combo, const engine::Camera& camera);

 private:
  engine::Handle<engine::SceneObject> holder_;
  std::map<Touch::TouchDetectType, engine::Handle<engine::SceneObject>> words_;
  engine::Tween motion_;
};

}  // namespace Proj_Pvlo::Level
