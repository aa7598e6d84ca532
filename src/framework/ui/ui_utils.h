#pragma once

#include "engine/routine/routine.h"
#include "framework/ui/base_ui.h"

namespace GameFrame {

class UIUtils {
 public:
  // Starts the usual fade or growth of an object and waits its seconds of game time.
  static engine::Routine ObjectAnim(engine::Handle<engine::SceneObject> target, EUIAnim anim, float seconds);
};

}  // namespace GameFrame
