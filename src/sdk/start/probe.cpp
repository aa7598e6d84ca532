#include "sdk/start/probe.h"

#include <unistd.h>

#include <filesystem>
#include <ostream>
#include <vector>

#include "framework/core/storage/app_setting.h"
#include "sdk/core/device_bridge.h"
#include "sdk/standin/stand_in_device.h"

namespace sdk {
namespace {

SdkValue Sample(ValueKind kind) {
  return kind == ValueKind::Text ? SdkValue(std::string("probe")) : Neutral(kind);
}

// Puts text in quotes and masks the values of calls flagged Secret, arguments and answers alike.
// An empty text stays visible as "" even then, which shows that nothing was there to hide.
std::string Shown(const CallInfo& call, const SdkValue& value) {
  const std::string text = KindOf(value) == ValueKind::Text ? '"' + ToText(value) + '"' : ToText(value);
  return (call.flags & Secret) && text != "\"\"" ? "***" : text;
}

void PrintCall(std::ostream& out, const CallInfo& call) {
  std::vector<SdkValue> arguments;
  out << call.deviceClass << ' ' << call.Method() << '(';
  for (size_t i = 0; i < call.argumentCount; ++i) {
    // The sample is stored first and printed from the list, so the line shows exactly what the
    // call receives.
    arguments.push_back(Sample(call.arguments[i]));
    out << (i ? ", " : "") << call.ArgumentName(i) << ": " << Shown(call, arguments.back());
  }
  const SdkValue answer = KRMSDK::DeviceBridge::Call(call, arguments);
  out << ')' << (call.result == ValueKind::None ? "" : " -> " + Shown(call, answer)) << '\n';
}

}  // namespace

void Probe(std::ostream& out) {
  if (GameFrame::AppSetting::IsIgnoreSDK) {
    out << "The device is switched off: no calls.\n";
    return;
  }
  // A device of its own: the player's orders and counts stay as they are.
  const auto folder =
      std::filesystem::temp_directory_path() / ("keylight-probe-" + std::to_string(::getpid()));
  // The process number in the folder's name keeps two probes that run at once apart.
  KRMSDK::DeviceBridge::Connect(std::make_unique<StandInDevice>(folder.string()));
  for (const CallInfo& call : AllCalls()) PrintCall(out, call);
  // The link is cut before the folder is deleted, since the device that keeps its files there
  // lives until the bridge gets another.
  KRMSDK::DeviceBridge::Connect(nullptr);
  std::filesystem::remove_all(folder);
  out << AllCalls().size() << " calls\n";
}

}  // namespace sdk
