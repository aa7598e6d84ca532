#pragma once

namespace engine {
class SceneObject;
}

namespace Proj_Pvlo::UI {

// Some coins like the picture fly from it to where the bar over the menus counts them; nothing for other
// items and without the bar.
void FlyToPurse(int itemId, const engine::SceneObject* icon);

}  // namespace Proj_Pvlo::UI
