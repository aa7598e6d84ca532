/*
 * Runs the device itself: it loads and saves its memory, takes the game's calls and sends
 * callbacks back through Send. A call is answered by the script if it can be, then written as an
 * event report, and only then looked up among the acts. Answers that need time wait in a list that
 * Update counts down, so without regular updates they never arrive. The constructor loads the
 * state and counts the start before any call can come in.
 */
#include "sdk/standin/stand_in_device.h"

#include <algorithm>
#include <exception>
#include <random>
#include <utility>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/files/files.h"
#include "framework/core/data/json.h"
#include "sdk/port/call_table.h"
#include "sdk/standin/stand_in_acts.h"

namespace sdk {
namespace {

using GameFrame::Tools::Json;
using GameFrame::Tools::JsonValue;

std::string RandomId() {
  std::random_device random;
  std::string id;
  for (int i = 0; i < 32; ++i) id += "0123456789abcdef"[random() % 16];
  return id;
}

// The value starts out as zero, false or empty, so it is never left without a defined content.
template <class T>
T Read(const JsonValue& json) {
  T value{};
  GameFrame::Tools::ReadJson(json, value);
  return value;
}

// The declared kind decides the type, not the look of the JSON: a 1 becomes an int64_t for Long
// and a float for Float.
SdkValue FromJson(const JsonValue& json, ValueKind kind) {
  switch (kind) {
    case ValueKind::Bool:
      return Read<bool>(json);
    case ValueKind::Int:
      return Read<int32_t>(json);
    case ValueKind::Long:
      return Read<int64_t>(json);
    case ValueKind::Float:
      return Read<float>(json);
    case ValueKind::Text:
      return Read<std::string>(json);
    default:
      return {};
  }
}

}  // namespace

StandInDevice::StandInDevice(std::string folder, DeviceHost host)
    : folder_(std::move(folder)),
      host_(std::move(host)),
      events_(folder_),
      startSeconds_(engine::Clock::SteadySeconds()) {
  StartState();
}

StandInDevice::~StandInDevice() = default;

void StandInDevice::StartState() {
  const auto isState = [](const std::string& text) { return Json::ToObject<DeviceState>(text).has_value(); };
  if (const auto text = engine::files::ReadGood(folder_ + "/device.json", isState)) {
    // The text has passed isState, so parsing it again yields a value. Without such a text state_
    // keeps its defaults.
    state_ = *Json::ToObject<DeviceState>(*text);
  }
  // An empty id marks the first start. These four values are set together and then kept, as the
  // count of days and the install version rely on them.
  if (state_.deviceId.empty()) {
    state_.deviceId = RandomId();
    state_.firstDay = engine::Clock::LocalNow().ToString("yyyy-MM-dd");
    state_.firstStartMs = engine::Clock::UnixMilliseconds();
    state_.installVersion = host_.version;
  }
  ++state_.starts;
  // Stores the present version and compares the one before it: the first start after going from
  // 1.0.0 to 1.1.0 gives true, the next one false. It has to happen before the save.
  newVersion_ = std::exchange(state_.lastVersion, host_.version) != host_.version;
  SaveState();
}

void StandInDevice::SaveState() {
  try {
    engine::files::ReplacePrivate(folder_ + "/device.json", Json::ToJson(state_),
                                  engine::files::Backup::KeepLast);
  } catch (const std::exception& error) {
    engine::Log::Write(engine::LogKind::Warning,
                       "The device will forget this run: " + std::string(error.what()));
  }
}

bool StandInDevice::ReadScript(std::string_view json) {
  const JsonValue values = Json::Deserialize(json);
  if (!values.AsMap() || !GameFrame::Tools::ReadJson(values, script)) {
    engine::Log::Write(engine::LogKind::Warning,
                       "The device's script is no JSON object; it keeps its answers.");
    return false;
  }
  return true;
}

bool StandInDevice::ReadScriptFile(const std::string& path) {
  const auto text = engine::files::Read(path);
  if (!text) engine::Log::Write(engine::LogKind::Warning, "The device has no script " + path);
  return text && ReadScript(*text);
}

std::optional<SdkValue> StandInDevice::ScriptedAnswer(std::string_view method, size_t argumentCount) const {
  const JsonValue* answer = script.answers.Find(method);
  const CallInfo* call = answer ? FindCall(method, argumentCount) : nullptr;
  // An answer counts only if the call table knows the method with this number of arguments and
  // gives it a result. Otherwise the normal act runs.
  if (!call || call->result == ValueKind::None) return std::nullopt;
  return FromJson(*answer, call->result);
}

SdkValue StandInDevice::Call(std::string_view, std::string_view method, std::span<const SdkValue> arguments) {
  // A scripted answer replaces the whole act, including its callbacks and changes to the state.
  if (auto answer = ScriptedAnswer(method, arguments.size())) return *answer;
  if (method.starts_with("onEvent") || method.starts_with("onNewEvent") || method == "trackVideoStatic") {
    events_.Write(method, arguments);
    return {};
  }
  if (const Acts::Act* act = Acts::Find(method)) return (*act)(*this, arguments);
  engine::Log::Write(engine::LogKind::Warning, "The device does not know the method " + std::string(method));
  return {};
}

void StandInDevice::Update(float realSeconds) {
  for (Delayed& delayed : delayed_) delayed.seconds -= realSeconds;
  const auto due =
      std::stable_partition(delayed_.begin(), delayed_.end(), [](const Delayed& d) { return d.seconds > 0; });
  // The due acts are taken out of the list before they run, because an act may call After and so
  // change the list. With 0.4 and 0.7 seconds left, Update(0.5) runs the first and leaves the
  // second 0.2.
  std::vector<Delayed> ready(std::make_move_iterator(due), std::make_move_iterator(delayed_.end()));
  delayed_.erase(due, delayed_.end());
  for (const Delayed& delayed : ready) delayed.act();
  // Reports a change once. wasReady_ starts as true, so a script without ready adverts is reported
  // by the first Update.
  if (std::exchange(wasReady_, script.ads.ready) != script.ads.ready) {
    SendJson("setVideoButtonStatus", {{"status", script.ads.ready ? "2" : "1"}});
  }
}

void StandInDevice::FocusChanged(bool focused) {
  if (!focused && Send) Send("applicationWillResignActive", std::nullopt);
}

void StandInDevice::ScreenSizeChanged(int width, int height) {
  width_ = width;
  height_ = height;
  SendJson("notifyScreenSizeChanged", {{"width", std::to_string(width)}, {"height", std::to_string(height)}});
}

void StandInDevice::SendJson(std::string method,
                             const GameFrame::OrderedMap<std::string, std::string>& values) {
  if (Send) Send(std::move(method), Json::ToJson(values));
}

void StandInDevice::After(float seconds, std::function<void()> act) {
  delayed_.push_back({seconds, std::move(act)});
}

std::string StandInDevice::NextOf(const std::vector<std::string>& list, size_t& used) {
  if (list.empty()) return {};
  // The last entry repeats for good: {"refused", "ok"} gives refused, ok, ok. An empty list gives
  // an empty text and doesn't move the counter.
  return list[std::min(used++, list.size() - 1)];
}

std::string StandInDevice::Text(const std::string& key) const {
  return host_.text ? host_.text("Device." + key) : key;
}

}  // namespace sdk
