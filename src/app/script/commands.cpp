/*
 * Registers the commands subject by subject; the order of calls is the order --help shows.
 */
#include "app/script/commands.h"

namespace app {

void AddCommands() {
  AddFlowCommands();
  AddTouchCommands();
  AddExpectCommands();
  AddWindowCommands();
  AddScreenCommands();
  AddLevelCommands();
  AddPlayerCommands();
  AddDeviceCommands();
  AddWanderCommand();
}

}  // namespace app
