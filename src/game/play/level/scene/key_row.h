#pragma once

#include <string_view>
#include <vector>

#include "engine/render/drawable.h"
#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"

namespace Proj_Pvlo::Level {

// What the row of keys shows beside its notes: a light that runs along it when a song begins and ends, and
// the letters of the keyboard until the player has found them.
class KeyRow : public engine::Mortal {
 public:
  // From left to right. The light is the key's own and shines only when it runs along.
  void Add(const engine::SceneObject& key, engine::SceneObject* light, std::string_view letter);
  void Clear() { lights_.clear(), letters_.clear(); }
  void RunLight();
  void HideLetters();

  static constexpr float kStepSeconds = 0.1f;  // from one key to the next

 private:
  struct Lamp {
    engine::Handle<engine::Drawable> drawable;
    float alpha;
  };
  std::vector<std::vector<Lamp>> lights_;
  std::vector<engine::Handle<engine::Drawable>> letters_;
  engine::Tween run_, fade_;
};

}  // namespace Proj_Pvlo::Level
