#pragma once

namespace engine {
class SceneObject;
}
namespace GameFrame {
class UIObject;
}

namespace Proj_Pvlo::UI {

// The ember and the smoke of the lamp that went out; `top` is the upper edge that the lamp hangs from.
void ShowLampSmoke(GameFrame::UIObject& window, engine::SceneObject* top);

}  // namespace Proj_Pvlo::UI
