#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/base/date_time.h"

namespace app {

// What the command line asks for.
struct Options {
  std::string command;                 // "", "script", "judge", "sdk-probe"
  std::vector<std::string> arguments;  // of the command
  std::string userFolder, contentFolder;
  std::string resources;   // address of the server for new songs; empty: none is asked
  std::string dataServer;  // address that keeps the player's progress, too; "" for none
  int width = 1280, height = 720;
  bool fullscreen = false, drawing = true, sound = true, device = true, help = false;
  bool log = false;                      // print the whole log, not only what went wrong
  std::optional<engine::DateTime> date;  // on which a script begins; the present one when not told
  bool demo = false;                     // the page of all controls instead of the game

  // Throws std::runtime_error naming what it does not know.
  static Options Parse(int count, char** texts);
  static const char* HelpText();  // of the command line itself
};

}  // namespace app
