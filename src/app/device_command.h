#pragma once

namespace sdk {
class StandInDevice;
}

namespace app {

// Lets scripts ask the device for whatever the game may ask it, and change how it answers.
void AddDeviceCommand(sdk::StandInDevice& device);

}  // namespace app
