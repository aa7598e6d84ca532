#pragma once

namespace app {

// Offers in the debugger what scripts can do, and lets scripts open its pages. After AddCommands.
void AddWorkshopCommands();
// The debugger collects the log from here on. It shows itself only where the device asks for it.
void OpenWorkshop();

}  // namespace app
