/*
 * Gives scripts a 'device' command that goes one of three ways by its second word: 'send' passes a
 * message to the device, a word beginning with a brace changes how it answers, and other words
 * name a method. A method is found by its name and number of words, and its entry tells which kind
 * each word is read as.
 */
#include "app/device_command.h"

#include <charconv>
#include <optional>
#include <string>
#include <vector>

#include "app/script.h"
#include "sdk/core/device_bridge.h"
#include "sdk/standin/stand_in_device.h"

namespace app {

namespace {

sdk::SdkValue ValueOf(const std::string& word, sdk::ValueKind kind) {
  if (kind == sdk::ValueKind::Text) return word;
  int32_t number = 0;
  const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
  // The word must be used up to its end: '12' gives 12, while '12a' fails, as does a kind that is
  // neither Text nor Int.
  if (kind != sdk::ValueKind::Int || error != std::errc() || end != word.data() + word.size())
    Script::Fail("'" + word + "' does not fit");
  return number;
}

void Call(const Script::Words& words) {
  // The caller has made sure of two words; with fewer this would wrap round to a huge count.
  const size_t count = words.size() - 2;
  const sdk::CallInfo* call = sdk::FindCall(words[1], count);
  if (!call) Script::Fail("the device has no method " + words[1] + " with so many words");
  std::vector<sdk::SdkValue> arguments;
  for (size_t i = 0; i < count; ++i) arguments.push_back(ValueOf(words[i + 2], call->arguments[i]));
  KRMSDK::DeviceBridge::Call(*call, arguments);
}

}  // namespace

void AddDeviceCommand(sdk::StandInDevice& device) {
  Script::AddCommand("device", [&device](Script& script, const Script::Words& words) {
    if (words.size() < 2) Script::Fail("'device' wants a method");
    if (words[1] == "send" && words.size() >= 3)
      device.Send(words[2], words.size() > 3 ? std::optional(words[3]) : std::nullopt);
    else if (!words[1].starts_with('{'))
      Call(words);
    else if (!device.ReadScript(words[1]))
      Script::Fail("the device can't read this");
    script.Wait(0.5);
  });
}

}  // namespace app
