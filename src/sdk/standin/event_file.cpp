/*
 * Appends each report call as a JSON line with its time, method and named arguments. Write first
 * asks IsFirst, which drops repeats of "OnlyOnce" calls by means of a set that is loaded from a
 * text file at the start and extended with each new key.
 */
#include "sdk/standin/event_file.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "framework/core/data/json.h"
#include "sdk/port/call_table.h"

namespace sdk {
namespace {

using GameFrame::Tools::Json;

// Numbers stay numbers, and properties are JSON already.
std::string Member(std::string_view name, const SdkValue& value) {
  const std::string text = ToText(value);
  if (name == "jsonProperties")
    return ",\"properties\":" + (text.starts_with('{') ? text : Json::ToJson(text));
  const bool isNumber = KindOf(value) == ValueKind::Int;
  return ",\"" + std::string(name) + "\":" + (isNumber ? text : Json::ToJson(text));
}

}  // namespace

EventFile::EventFile(const std::string& folder, int64_t mostBytes)
    : file_(folder + "/events.jsonl", mostBytes) {
  const std::string oncePath = folder + "/events.once.txt";
  std::ifstream known(oncePath);
  // On a first run the file does not exist, so the loop reads nothing and the set stays empty.
  for (std::string line; std::getline(known, line);) once_.insert(line);
  onceFile_.open(oncePath, std::ios::app);
}

bool EventFile::IsFirst(std::string_view method, std::span<const SdkValue> arguments) {
  if (!method.ends_with("OnlyOnce")) return true;
  std::string key = ToText(arguments[0]);
  // Methods starting with "onNew" count by event alone; for others the label joins the key after a
  // tab.
  if (!method.starts_with("onNew") && arguments.size() > 1) key += '\t' + ToText(arguments[1]);
  // The file holds one key a line, so a line break inside a key would load as two.
  std::replace(key.begin(), key.end(), '\n', ' ');
  if (!once_.insert(key).second) return false;
  onceFile_ << key << std::endl;
  return true;
}

void EventFile::Write(std::string_view method, std::span<const SdkValue> arguments) {
  if (!arguments.empty() && !IsFirst(method, arguments)) return;
  std::string line = "{\"time\":" + std::to_string(engine::Clock::UnixMilliseconds()) + ",\"call\":\"" +
                     std::string(method) + '"';
  // For a call that is not in the table, only time and method are written.
  const CallInfo* call = FindCall(method, arguments.size());
  for (size_t i = 0; call && i < arguments.size(); ++i) {
    const bool isEvent = i == 0 && KindOf(arguments[0]) == ValueKind::Text;
    line += Member(isEvent ? "event" : call->ArgumentName(i), arguments[i]);
  }
  file_.Write(line + '}');
}

}  // namespace sdk
