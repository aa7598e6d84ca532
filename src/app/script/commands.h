#pragma once

namespace app {

// Everything that scripts can say, in the order in which --help lists it.
void AddCommands();

// The same by subject.
void AddFlowCommands();
void AddTouchCommands();
void AddWindowCommands();
void AddExpectCommands();
void AddScreenCommands();
void AddLevelCommands();
void AddPlayerCommands();
void AddDeviceCommands();
void AddWanderCommand();

}  // namespace app
