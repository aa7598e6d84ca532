#pragma once

namespace engine {
class Image;
}

namespace Proj_Pvlo::UI {

// The player's icon in its frame.
void ShowUserIcon(engine::Image* icon, engine::Image* frame);

}  // namespace Proj_Pvlo::UI
