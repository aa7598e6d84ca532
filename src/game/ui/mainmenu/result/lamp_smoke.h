#pragma once

namespace engine {
class SceneObject;
}

namespace Proj_Pvlo::UI {

class ShownEffect;

// The ember and the smoke of the lamp that went out; `top` is the upper edge that the lamp hangs from.
void ShowLampSmoke(ShownEffect& effect, engine::SceneObject* top);

}  // namespace Proj_Pvlo::UI
