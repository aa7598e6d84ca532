/*
 * Runs a text file as a series of commands against the game. Run reads the lines, and Do splits
 * each one and looks its first word up in a shared list that AddCommand fills beforehand. Commands
 * get the Script itself and let time pass through Wait, WaitFor or Frames; the first two rest on
 * Frames, which alone moves the clock on. Errors travel as exceptions up to Run, which stops at
 * the first.
 */
#include "app/script/script.h"

#include <algorithm>
#include <fstream>
#include <iostream>
#include <sstream>
#include <stdexcept>
#include <utility>
#include <vector>

#include "engine/app/loop.h"
#include "engine/audio/offline_device.h"
#include "engine/base/clock.h"
#include "engine/base/workers.h"
#include "engine/net/net.h"

namespace app {

namespace {

struct Known {
  std::string name, help;
  Script::Command command;
};

std::vector<Known>& Commands() {
  static std::vector<Known> commands;
  return commands;
}

// "shot FILE.png  take a picture": the explanations of all commands stand below each other.
std::string Aligned(const std::string& line) {
  constexpr size_t kColumn = 43;
  const size_t gap = line.find("  ");
  const std::string form = line.substr(0, gap);
  if (gap == std::string::npos) return form;
  // Counts characters, not bytes, by passing over the continuation bytes of UTF-8: "open SCREEN
  // [NUMBER …]" is 22 wide in 24 bytes and gets 21 blanks. A line that begins with two blanks has
  // an empty form, so its text lands in the column of explanations.
  const size_t width = std::count_if(form.begin(), form.end(), [](char c) { return (c & 0xC0) != 0x80; });
  return form + std::string(width < kColumn ? kColumn - width : 1, ' ') + line.substr(gap + 2);
}

}  // namespace

void Script::AddCommand(const std::string& name, const std::string& help, Command command) {
  Commands().push_back({name, help, std::move(command)});
}

std::string Script::HelpText() {
  std::string text =
      "Commands of a script, one a line; '#' begins a comment. Seconds are those of the game's clock.\n";
  for (const Known& known : Commands()) {
    std::istringstream lines(known.help);
    for (std::string line; std::getline(lines, line);) text += "  " + Aligned(line) + '\n';
  }
  return text + "A failed expectation names its line and what was there; the exit code is then 1.\n";
}

// Time starts where the sound device already stands, so PlayUntil is not asked for a moment before
// that.
Script::Script(engine::OfflineAudioDevice& sound, double framesPerSecond)
    : sound_(sound), frameSeconds_(1 / framesPerSecond), now_(sound.PlayedSeconds()) {}

int Script::Run(const std::string& file) {
  std::ifstream input(file);
  if (!input) {
    std::cerr << file << ": can't be read\n";
    return 1;
  }
  std::string line;
  // Quit takes effect here, after the present command has ended.
  for (int number = 1; !quit_ && std::getline(input, line); ++number) {
    try {
      Do(line);
    } catch (const std::exception& error) {
      std::cerr << file << ':' << number << ": " << line << "\n  " << error.what() << '\n';
      return 1;
    }
  }
  return 0;
}

void Script::Do(const std::string& line) {
  const Words words(line);
  if (words.Count() == 0) return;
  const auto& known = Commands();
  const auto command =
      std::find_if(known.begin(), known.end(), [&](const Known& k) { return k.name == words.Text(0); });
  if (command == known.end()) Fail("'" + words.Text(0) + "' is no command; see --help");
  command->command(*this, words);
}

void Script::Frames(int count) {
  for (; count > 0; --count) {
    // Clock, sound and loaders are brought up to the new time first, so the game's frame at the
    // end already finds them there.
    now_ += frameSeconds_;
    engine::Clock::Advance(frameSeconds_);
    sound_.PlayUntil(now_);
    engine::Workers::Finish();  // loading takes the same time in every run
    engine::Net::KeepPace(frameSeconds_);
    engine::Loop::Frame();
  }
}

void Script::Wait(double seconds) {
  // Half a frame less keeps rounding from adding a frame: 0.05 seconds at 60 a second are 3
  // frames. Even a wait of 0 runs one.
  const double end = now_ + seconds - frameSeconds_ / 2;
  do Frames();
  while (now_ < end);
}

bool Script::WaitFor(const std::function<bool()>& condition, double seconds) {
  const double end = now_ + seconds;
  // The condition is asked before the time, so one that already holds costs no frame, and one met
  // in the last frame still counts.
  while (!condition()) {
    if (now_ >= end) return false;
    Frames();
  }
  return true;
}

}  // namespace app
