#pragma once

namespace engine {
class Image;
}

namespace Proj_Pvlo::UI {

// The button for all sound, of the title and of the hub, and its icon.
void SwitchSound();
void ShowSoundSwitch(engine::Image* icon);

}  // namespace Proj_Pvlo::UI
