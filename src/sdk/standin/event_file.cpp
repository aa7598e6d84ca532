#include "sdk/standin/event_file.h"

#include <algorithm>
#include <filesystem>
#include <system_error>
#include <utility>

#include "engine/clock.h"
#include "engine/files/files.h"
#include "engine/log.h"
#include "framework/core/json.h"
#include "sdk/port/call_table.h"

namespace sdk {
namespace {

using GameFrame::Tools::Json;

// Numbers stay numbers, and properties are JSON already.
std::string Member(std::string_view name, const SdkValue& value) {
  const std::string text = ToText(value);
  if (name == "jsonProperties") return ",\"properties\":" + (text.empty() ? "null" : text);
  const bool isNumber = KindOf(value) == ValueKind::Int;
  return ",\"" + std::string(name) + "\":" + (isNumber ? text : Json::ToJson(text));
}

}  // namespace

EventFile::EventFile(std::string folder, int64_t mostBytes)
    : folder_(std::move(folder)), mostBytes_(mostBytes) {
  try {
    engine::files::MakeFolder(folder_);
  } catch (const std::system_error& error) {
    engine::Log::Write(engine::LogKind::Warning, "Reports are not kept: " + std::string(error.what()));
  }
  const std::string oncePath = folder_ + "/events.once.txt";
  std::ifstream known(oncePath);
  for (std::string line; std::getline(known, line);) once_.insert(line);
  onceFile_.open(oncePath, std::ios::app);
  Open();
}

void EventFile::Open() {
  const std::string path = folder_ + "/events.jsonl";
  bytes_ = std::max<int64_t>(0, engine::files::Size(path));
  file_.open(path, std::ios::app | std::ios::binary);
}

void EventFile::MakeRoom(size_t bytes) {
  if (bytes_ + static_cast<int64_t>(bytes) <= mostBytes_) return;
  file_.close();
  std::error_code error;
  std::filesystem::rename(folder_ + "/events.jsonl", folder_ + "/events.old.jsonl", error);
  if (error) std::filesystem::remove(folder_ + "/events.jsonl", error);
  Open();
}

bool EventFile::IsFirst(std::string_view method, std::span<const SdkValue> arguments) {
  if (!method.ends_with("OnlyOnce")) return true;
  std::string key = ToText(arguments[0]);
  if (!method.starts_with("onNew") && arguments.size() > 1) key += '\t' + ToText(arguments[1]);
  std::replace(key.begin(), key.end(), '\n', ' ');
  if (!once_.insert(key).second) return false;
  onceFile_ << key << std::endl;
  return true;
}

void EventFile::Write(std::string_view method, std::span<const SdkValue> arguments) {
  if (!arguments.empty() && !IsFirst(method, arguments)) return;
  std::string line = "{\"time\":" + std::to_string(engine::Clock::UnixMilliseconds()) + ",\"call\":\"" +
                     std::string(method) + '"';
  const CallInfo* call = FindCall(method, arguments.size());
  for (size_t i = 0; call && i < arguments.size(); ++i) {
    const bool isEvent = i == 0 && KindOf(arguments[0]) == ValueKind::Text;
    line += Member(isEvent ? "event" : call->ArgumentName(i), arguments[i]);
  }
  line += "}\n";
  MakeRoom(line.size());
  bytes_ += static_cast<int64_t>(line.size());
  file_ << line << std::flush;
}

}  // namespace sdk
