#pragma once

#include "engine/scene/scene_object.h"

namespace GameFrame {

class ExtensionMethods {
 public:
  // By scale: a hidden object is neither drawn nor hit, but its listeners and routines go on. None is
  // allowed.
  static void SetVisible(engine::SceneObject* object, bool visible) {
    if (!object) return;
    if (!object->ActiveSelf()) object->SetActive(true);
    object->SetLocalScale(visible ? 1.f : 0.f);
  }
};

}  // namespace GameFrame
