#include "app/workshop.h"

#include <vector>

#include "app/script/actions.h"
#include "app/script/commands.h"
#include "app/script/script.h"
#include "debugger/debug_costom_control.h"
#include "debugger/debugger_system.h"

namespace app {

using debugger::DebuggerSystem;

namespace {

void ShowPage(Script& script, const Words& words) {
  DebuggerSystem* const system = DebuggerSystem::I();
  if (!system || !system->ActiveWindow()) Fail("the device does not report a debug version");
  const std::string path = words.Text(1, "");
  system->ShowFullWindow = path != "close";
  if (system->ShowFullWindow && !path.empty() && !system->SelectDebuggerWindow(path))
    Fail("there is no such page");
  script.Frames(3);
}

// "level: play it as from the song list": the name and what it does, without the words that may follow.
std::string CaptionOf(const Action& action) {
  if (!action.caption.empty()) return action.caption;
  const size_t about = action.help.find("  ");
  return action.Name() + ":" +
         action.help.substr(about + 1, action.help.find_first_of(";\n", about) - about - 1);
}

// What the field holds follows the action's name, as in a script.
void Offer(const Action& action) {
  static auto& offered = *new std::vector<engine::Subscription>;  // as long as the program runs
  const auto call = [name = action.Name(), run = action.run](const std::string& text) {
    engine::StartRoutine(nullptr, run(Words(name + ' ' + text)));
  };
  offered.push_back(debugger::DebugCostomControl::AddFunction({CaptionOf(action), call, action.choices}));
}

}  // namespace

void AddWorkshopCommands() {
  Script::AddCommand(
      "debugger", "debugger [PAGE]  open it, on a page such as Information/System\ndebugger close", ShowPage);
  for (const Action& action : Actions::All()) Offer(action);
}

void OpenWorkshop() {
  DebuggerSystem::Create();
}

}  // namespace app
