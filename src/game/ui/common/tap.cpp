/*
 * Attaches an action to a tap on an object, through the button that it belongs to or, failing
 * that, through a pointer relay on the object itself.
 */
#include "game/ui/common/tap.h"

#include "engine/scene/scene_object.h"
#include "engine/ui/controls.h"

namespace Proj_Pvlo::UI {

void AddTap(engine::SceneObject* object, engine::Mortal* owner, std::function<void()> action) {
  if (!object) return;
  if (auto* button = object->GetAbove<engine::Button>()) {
    button->clicked.Add(owner, std::move(action));
  } else {
    // A relay that is already there is used again, so several actions can share it.
    object->GetOrAdd<engine::PointerRelay>()->click.Add(
        owner, [action = std::move(action)](const engine::PointerEvent&) { action(); });
  }
}

}  // namespace Proj_Pvlo::UI
