/*
 * Commands for time and the run itself. "date" and "zone" are actions, so that they can also be
 * chosen from a list; the others are plain script commands. TimeSpan turns their word into
 * milliseconds for the clock.
 */
#include <chrono>
#include <iostream>

#include "app/script/actions.h"
#include "app/script/commands.h"
#include "app/script/script.h"
#include "engine/base/clock.h"
#include "engine/base/numbers.h"

namespace app {

namespace {

// "+3d", "-5h", "+20m"
std::chrono::milliseconds TimeSpan(const std::string& text) {
  // Only a plus is cut off; a minus stays as part of the number. "+3d" leaves "3", which makes 3 *
  // 24 * 3600000 = 259200000 ms, and "-5h" leaves "-5", which makes -18000000 ms.
  const size_t sign = text.starts_with('+') ? 1 : 0;
  const auto count = engine::ToNumber<double>(text.substr(sign, text.size() - 1 - sign));
  // Has to precede back(), which needs a text that is not empty.
  if (text.size() < 2 || !count) Fail("'" + text + "' is no time such as +3d");
  // 0 marks an unknown unit.
  const double hours = text.back() == 'd' ? 24 : text.back() == 'h' ? 1 : text.back() == 'm' ? 1 / 60.0 : 0;
  if (hours == 0) Fail("'" + text + "' ends neither in d, h nor m");
  return std::chrono::milliseconds(static_cast<int64_t>(*count * hours * 3600000));
}

engine::Routine ShiftDate(Words words) {
  engine::Clock::ShiftDate(TimeSpan(words.Text(1)));
  co_return;
}

engine::Routine ShiftZone(Words words) {
  engine::Clock::ShiftZone(TimeSpan(words.Text(1)));
  co_return;
}

std::vector<std::string> TimeSpans() {
  return {"+10m", "+1h", "+8h", "+1d", "+7d", "+30d", "-1h", "-1d"};
}

}  // namespace

void AddFlowCommands() {
  Script::AddCommand("wait", "wait SECONDS",
                     [](Script& script, const Words& words) { script.Wait(words.Number(1)); });
  Actions::Add({"date +3d | -5h | +20m  set the calendar forward or back", ShiftDate, TimeSpans});
  Actions::Add(
      {"zone +1h | -5h  travel to another time zone, or change to summer time", ShiftZone, TimeSpans});
  // endl flushes, so the line is out even if the run breaks off after it.
  Script::AddCommand("log", "log TEXT  print it",
                     [](Script&, const Words& words) { std::cout << words.Text(1) << std::endl; });
  Script::AddCommand("quit", "quit", [](Script& script, const Words&) { script.Quit(); });
}

}  // namespace app
