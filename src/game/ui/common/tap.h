#pragma once

#include <functional>

#include "engine/base/handle.h"

namespace engine {
class SceneObject;
}

namespace Proj_Pvlo::UI {

// A sound of the interface, by its row in the table of sounds; several may sound at once.
void PlaySound(int audioId);

// Calls when the object is tapped: the object itself or the button that it is a part of. None is allowed.
void AddTap(engine::SceneObject* object, engine::Mortal* owner, std::function<void()> action);

}  // namespace Proj_Pvlo::UI
