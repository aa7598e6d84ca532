/*
 * Connects the game to one device port in both directions. Calls go out at once through
 * DeviceBridge::Call, which returns a value of the declared kind even when there is no port or the
 * device fails. Messages come in through the port's Send, wait in a queue and reach the listeners
 * when StartFrame empties it. The port, the listeners and the time of the last frame live in one
 * shared Link.
 */
#include "sdk/core/device_bridge.h"

#include <algorithm>
#include <exception>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/reset.h"
#include "framework/core/events/event.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/text/clog.h"
#include "sdk/port/message_queue.h"

namespace KRMSDK {
namespace {

using GameFrame::CLog;
using sdk::CallInfo;
using sdk::SdkValue;

struct Listener {
  std::string method;
  // Turns false when the owner is gone. Deliver then drops the entry, so owners need not sign off.
  engine::Handle<engine::Mortal> owner;
  DeviceBridge::Handler handler;
};

struct Link {
  std::unique_ptr<sdk::SdkPort> port;
  std::vector<Listener> listeners;
  double lastFrame = 0;
};

Link& TheLink() {
  static Link link;
  return link;
}

// Outlives every device: its threads may still send while the program ends.
const std::shared_ptr<sdk::MessageQueue>& Messages() {
  static const auto messages = std::make_shared<sdk::MessageQueue>();
  return messages;
}

std::string Shown(const CallInfo& info, const SdkValue& value) {
  const std::string text = sdk::ToText(value);
  // A masked value that is empty stays visible as empty, so the log still tells that nothing was
  // there.
  return (info.flags & sdk::Secret) && !text.empty() ? "***" : text;
}

// "path[a.ogg]isLoop[False]"
std::string ArgumentText(const CallInfo& info, std::span<const SdkValue> arguments) {
  std::string text;
  for (size_t i = 0; i < arguments.size(); ++i) {
    text += std::string(info.ArgumentName(i)) + "[" + Shown(info, arguments[i]) + "]";
  }
  return text;
}

void LogCall(const CallInfo& info, std::span<const SdkValue> arguments, const SdkValue& answer) {
  const bool asks = info.result != sdk::ValueKind::None;
  CLog::LogCode("调用安卓" + info.Method() + (asks ? ":: " : ": ") + ArgumentText(info, arguments) +
                (asks ? " 返回值为：[" + Shown(info, answer) + "]" : ""));
}

void LogManagerLine(const CallInfo& info, std::span<const SdkValue> arguments, const SdkValue& answer) {
  const bool asks = info.result != sdk::ValueKind::None;
  CLog::LogCode("调用代理层" + info.Method() + ":" + ArgumentText(info, arguments) +
                (asks ? " 结果为:[" + Shown(info, answer) + "]" : ""));
}

SdkValue Ask(sdk::SdkPort& port, const CallInfo& info, std::span<const SdkValue> arguments) {
  SdkValue answer;
  try {
    answer = port.Call(info.deviceClass, info.Method(), arguments);
  } catch (const std::exception& error) {
    CLog::Error("The device failed in " + info.Method() + ": " + error.what());
  }
  // Callers rely on the declared kind. If a number is declared and text comes, they get the
  // neutral number and the log a warning; no answer at all is replaced without one.
  if (sdk::KindOf(answer) == info.result) return answer;
  const bool isNothing = std::holds_alternative<std::monostate>(answer);
  if (!isNothing) CLog::Warning("The device answered " + info.Method() + " with another kind of value.");
  return sdk::Neutral(info.result);
}

void Deliver(const std::string& method, const std::optional<std::string>& text) {
  auto& listeners = TheLink().listeners;
  std::erase_if(listeners, [](const Listener& listener) { return !listener.owner; });
  const std::vector<Listener> now = listeners;  // handlers may add and end listeners
  bool taken = false;
  for (const Listener& listener : now) {
    // The owner is checked again, because a handler earlier in this loop may have destroyed it.
    if (listener.method != method || !listener.owner) continue;
    taken = true;
    // Caught for each listener, so that one failing handler does not keep the message from the
    // next.
    try {
      // A message without text arrives as an empty one; handlers can't tell the two apart.
      listener.handler(text.value_or(""));
    } catch (...) {
      GameFrame::LogCallbackException();
    }
  }
  if (!taken) CLog::Warning("Nobody takes the device's message " + method);
}

// A reset removes the port and the waiting messages, while the listeners stay for as long as their
// owners live.
const engine::OnReset reset(engine::ResetStep::Memory, [] { DeviceBridge::Connect(nullptr); });

}  // namespace

void DeviceBridge::Connect(std::unique_ptr<sdk::SdkPort> port) {
  Messages()->Clear();
  // Counting starts anew here, so the new port's first Update does not get the time before it was
  // connected.
  TheLink().lastFrame = engine::Clock::SteadySeconds();
  TheLink().port = std::move(port);
  if (!Port()) return;
  Port()->Send = [messages = Messages()](std::string method, std::optional<std::string> text) {
    messages->Post(std::move(method), std::move(text));
  };
}

sdk::SdkPort* DeviceBridge::Port() {
  return TheLink().port.get();
}

SdkValue DeviceBridge::Call(const CallInfo& info, std::span<const SdkValue> arguments) {
  // Stands as the answer when there is no port or the SDK is ignored.
  SdkValue answer = sdk::Neutral(info.result);
  if (Port() && !GameFrame::AppSetting::IsIgnoreSDK) {
    answer = Ask(*Port(), info, arguments);
    if (!(info.flags & sdk::Quiet) && CLog::IsShowLog()) LogCall(info, arguments, answer);
  }
  // Written even when no device was asked, and then shows the neutral answer.
  if ((info.flags & sdk::ManagerLine) && CLog::IsShowLog()) LogManagerLine(info, arguments, answer);
  return answer;
}

void DeviceBridge::OnMessage(engine::Mortal* owner, std::string method, Handler handler) {
  // Nothing looks for duplicates: an owner that registers twice for a method is called twice.
  TheLink().listeners.push_back({std::move(method), owner, std::move(handler)});
}

void DeviceBridge::StartFrame() {
  const double now = engine::Clock::SteadySeconds();
  // Reads the last time and stores the new one in one step: frames at 10.00 and 10.02 give 0.02
  // seconds.
  const auto passed = static_cast<float>(now - std::exchange(TheLink().lastFrame, now));
  // Runs before the delivery, so that what the port sends during its Update can still arrive in
  // this frame.
  if (Port()) Port()->Update(passed);
  Messages()->Deliver(Deliver);
}

}  // namespace KRMSDK
