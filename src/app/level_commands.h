#pragma once

namespace app {

// Commands of scripts that play a level: "level" and "autoplay".
void AddLevelCommands();

}  // namespace app
