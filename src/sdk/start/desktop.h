#pragma once

#include <string>

namespace sdk {

class StandInDevice;

// Puts a stand-in device under the game that uses this computer's window, clipboard and browser. Its memory,
// the reports and, if the player wants one, its script "script.json" lie in the folder "device" below the
// user's. Another script takes that one's place. The device lives until the bridge gets another.
StandInDevice& ConnectStandIn(const std::string& scriptPath = {});

}  // namespace sdk
