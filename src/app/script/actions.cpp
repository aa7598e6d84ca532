/*
 * Keeps the list of actions and gives each a script command of the same name, which holds the
 * script until the action's routine has ended.
 */
#include "app/script/actions.h"

#include <exception>

#include "app/script/script.h"
#include "engine/time/game_time.h"

namespace app {

namespace {

constexpr double kPatience = 1000;

std::vector<Action>& Known() {
  static std::vector<Action> actions;
  return actions;
}

void RunToItsEnd(Script& script, engine::Routine action) {
  const engine::RoutineRef running = engine::StartRoutine(nullptr, std::move(action));
  // The error is rethrown below, once the wait is over, so that it fails the script's own line.
  running.State()->errorTaken = true;
  script.WaitFor([&] { return !running.Running(); }, kPatience);
  if (running.State()->error) std::rethrow_exception(running.State()->error);
}

}  // namespace

void Actions::Add(Action action) {
  Script::AddCommand(action.Name(), action.help, [run = action.run](Script& script, const Words& words) {
    RunToItsEnd(script, run(words));
  });
  // Moved only now, since the command above still reads the name, the help and run.
  Known().push_back(std::move(action));
}

const std::vector<Action>& Actions::All() {
  return Known();
}

Reached::Reached(const std::function<bool()>& condition, double seconds)
    : Wait([condition, end = engine::GameTime().UnscaledTime() + seconds] {
        return condition() || engine::GameTime().UnscaledTime() >= end;
      }) {}

}  // namespace app
