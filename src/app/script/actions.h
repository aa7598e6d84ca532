#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/script/words.h"
#include "engine/routine/routine.h"

namespace app {

// Something to try in the running game: a command for scripts, a button of the debugger for people.
struct Action {
  std::string help;  // as for Script::AddCommand; the first word is the action's name
  // A script goes on once it has ended.
  engine::Routine (*run)(Words words);
  // What may follow the name, for a list to choose from. None: it is typed.
  std::vector<std::string> (*choices)() = nullptr;
  std::string caption = {};  // of the button; none: the help

  std::string Name() const { return help.substr(0, help.find(' ')); }
};

class Actions {
 public:
  static void Add(Action action);
  static const std::vector<Action>& All();
};

// For actions: goes on when the condition holds, at once if it does already, or when the seconds are over.
//
//   co_await Reached(isLoaded, 30);
//   if (!isLoaded()) Fail("it does not load");
struct Reached : engine::Wait {
  Reached(const std::function<bool()>& condition, double seconds);
  bool await_ready() const { return ready(); }
};

}  // namespace app
