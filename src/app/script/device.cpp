#include <optional>
#include <string>
#include <vector>

#include "app/script/commands.h"
#include "app/script/script.h"
#include "engine/base/numbers.h"
#include "sdk/core/device_bridge.h"
#include "sdk/standin/stand_in_device.h"

namespace app {

namespace {

sdk::SdkValue ValueOf(const std::string& word, sdk::ValueKind kind) {
  if (kind == sdk::ValueKind::Text) return word;
  const auto number = engine::ToNumber<int32_t>(word);
  if (kind != sdk::ValueKind::Int || !number) Fail("'" + word + "' does not fit");
  return *number;
}

void Call(const Words& words) {
  const size_t count = words.Count() - 2;
  const sdk::CallInfo* call = sdk::FindCall(words.Text(1), count);
  if (!call) Fail("the device has no method " + words.Text(1) + " with so many words");
  std::vector<sdk::SdkValue> arguments;
  for (size_t i = 0; i < count; ++i) arguments.push_back(ValueOf(words.Text(i + 2), call->arguments[i]));
  KRMSDK::DeviceBridge::Call(*call, arguments);
}

void TellDevice(Script& script, const Words& words) {
  auto* device = dynamic_cast<sdk::StandInDevice*>(KRMSDK::DeviceBridge::Port());
  if (!device) Fail("there is no device that listens to scripts");
  if (words.Text(1) == "send" && words.Count() >= 3)
    device->Send(words.Text(2), words.Count() > 3 ? std::optional(words.Text(3)) : std::nullopt);
  else if (!words.Text(1).starts_with('{'))
    Call(words);
  else if (!device->ReadScript(words.Text(1)))
    Fail("the device can't read this");
  script.Wait(0.5);
}

}  // namespace

void AddDeviceCommands() {
  Script::AddCommand("device",
                     "device METHOD …  ask the device around the game, such as: device showExitDialog\n"
                     "device \"{…}\"  change how it answers, with the text of a device script\n"
                     "device send METHOD [TEXT]  a message of the device to the game",
                     TellDevice);
}

}  // namespace app
