#pragma once

namespace app {

// The debugger, with everything in it that scripts can do, and the script's own way to open its pages. It
// shows itself only where the device asks for it.
void OpenWorkshop();

}  // namespace app
