#include <optional>
#include <string>
#include <vector>

#include "app/script/actions.h"
#include "app/script/commands.h"
#include "engine/base/numbers.h"
#include "sdk/core/device_bridge.h"
#include "sdk/standin/stand_in_device.h"

namespace app {

namespace {

// Text passes unchanged, and "12" becomes the number 12 for an Int. A word that is no whole number
// fails the line, as does any kind but these two.
sdk::SdkValue ValueOf(const std::string& word, sdk::ValueKind kind) {
  if (kind == sdk::ValueKind::Text) return word;
  const auto number = engine::ToNumber<int32_t>(word);
  if (kind != sdk::ValueKind::Int || !number) Fail("'" + word + "' does not fit");
  return *number;
}

void Call(const Words& words) {
  // The command and the method's name don't count: "device METHOD 5" has three words, so one
  // argument. The count takes part in the lookup, which is why arguments[i] fits below.
  const size_t count = words.Count() - 2;
  const sdk::CallInfo* call = sdk::FindCall(words.Text(1), count);
  if (!call) Fail("the device has no method " + words.Text(1) + " with so many words");
  std::vector<sdk::SdkValue> arguments;
  for (size_t i = 0; i < count; ++i) arguments.push_back(ValueOf(words.Text(i + 2), call->arguments[i]));
  KRMSDK::DeviceBridge::Call(*call, arguments);
}

engine::Routine TellDevice(Words words) {
  auto* device = dynamic_cast<sdk::StandInDevice*>(KRMSDK::DeviceBridge::Port());
  if (!device) Fail("there is no device that listens to scripts");
  // A bare "send" has too few words and is looked up as a method instead. Without a fourth word
  // the message carries no text at all, which differs from an empty one.
  if (words.Text(1) == "send" && words.Count() >= 3)
    device->Send(words.Text(2), words.Count() > 3 ? std::optional(words.Text(3)) : std::nullopt);
  else if (!words.Text(1).starts_with('{'))
    Call(words);
  else if (!device->ReadScript(words.Text(1)))
    Fail("the device can't read this");
  // The script's next line waits for this too, as the command ends only with the routine.
  co_await engine::RealSeconds(0.5);
}

std::vector<std::string> DeviceAnswers() {
  return {R"({"ads": {"ready": true, "next": ["watched"]}})",
          R"({"ads": {"ready": true, "next": ["skipped"]}})",
          R"({"ads": {"ready": false}})",
          R"({"store": {"next": ["paid"]}})",
          R"({"store": {"next": ["refused"]}})",
          R"({"store": {"next": ["cancelled"]}})",
          R"({"store": {"next": ["late"]}})",
          R"({"store": {"next": ["left-open"]}})",
          R"({"store": {"next": ["fixed"]}})",
          R"({"store": {"next": ["twice"]}})",
          R"({"store": {"renews": false}})",
          R"({"store": {"owned": ["com.keylight.month"]}})",
          R"({"login": {"offered": true}})",
          R"({"device": {"online": 0, "network": "none"}})",
          R"({"device": {"online": 1, "network": "wifi"}})",
          R"({"device": {"designMode": 1}})",
          "showExitDialog",
          "showPreferences",
          "send onBackPressedCallback"};
}

}  // namespace

void AddDeviceCommands() {
  Actions::Add(
      {"device METHOD …  ask the device around the game, such as: device showExitDialog\n"
       "device {…}  change how it answers, see above\n"
       "device send METHOD [TEXT]  a message of the device to the game",
       TellDevice, DeviceAnswers});
}

}  // namespace app
