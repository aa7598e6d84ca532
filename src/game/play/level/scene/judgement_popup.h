#pragma once

#include <functional>
#include <map>

#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"
#include "game/play/audio/fall/note_types.h"

namespace Proj_Pvlo::Level {

// The word for the last judgement, with the combo below it, over the far half of the field. Notes pass before
// it, so that it never hides one.
class JudgementPopup : public engine::Mortal {
 public:
  ~JudgementPopup() override;
  void Load(std::function<void()> loaded);
  void Show(Touch::TouchDetectType type, int combo);

 private:
  engine::Handle<engine::SceneObject> holder_;
  std::map<Touch::TouchDetectType, engine::Handle<engine::SceneObject>> words_;
  engine::Tween motion_;
};

}  // namespace Proj_Pvlo::Level
