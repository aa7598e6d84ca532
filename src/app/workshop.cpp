#include "app/workshop.h"

#include "app/script/script.h"
#include "debugger/debugger_system.h"

namespace app {

using debugger::DebuggerSystem;

namespace {

void ShowPage(Script& script, const Words& words) {
  DebuggerSystem* const system = DebuggerSystem::I();
  if (!system || !system->ActiveWindow()) Fail("the device does not report a debug version");
  const std::string path = words.Text(1, "");
  system->ShowFullWindow = path != "close";
  if (words.Count() > 1 && path != "close" && !system->SelectDebuggerWindow(path))
    Fail("there is no such page");
  script.Frames(3);
}

}  // namespace

void OpenWorkshop() {
  DebuggerSystem::Create();
  Script::AddCommand(
      "debugger", "debugger [PAGE]  open it, on a page such as Information/System\ndebugger close", ShowPage);
}

}  // namespace app
