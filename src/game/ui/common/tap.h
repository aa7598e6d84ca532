#pragma once

#include <functional>

#include "engine/base/handle.h"
#include "framework/audio/ui_audio_manager.h"

namespace engine {
class SceneObject;
}

namespace Proj_Pvlo::UI {

using GameFrame::PlaySound;

// Calls when the object is tapped: the object itself or the button that it is a part of. None is allowed.
void AddTap(engine::SceneObject* object, engine::Mortal* owner, std::function<void()> action);

}  // namespace Proj_Pvlo::UI
