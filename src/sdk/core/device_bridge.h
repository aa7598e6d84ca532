#pragma once

#include <array>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/handle.h"
#include "sdk/port/call_table.h"
#include "sdk/port/sdk_port.h"

namespace KRMSDK {

// The one way between the game and its device. Main thread, but for the messages that the device sends.
class DeviceBridge {
 public:
  // The device for the rest of the run; none takes it away.
  static void Connect(std::unique_ptr<sdk::SdkPort> port);
  static sdk::SdkPort* Port();

  // Makes the call and writes its log lines. While the device is switched off, or when it answers with
  // another kind of value, the answer is false, 0 or "".
  static sdk::SdkValue Call(const sdk::CallInfo& info, std::span<const sdk::SdkValue> arguments);

  // Messages of the device with this method name go to the handler as long as the owner lives. Several may
  // listen.
  using Handler = std::function<void(const std::string& text)>;
  static void OnMessage(engine::Mortal* owner, std::string method, Handler handler);
  // At the start of every frame: gives the device its time and hands out the messages that had arrived.
  static void StartFrame();
};

namespace detail {

template <class T>
sdk::SdkValue ToValue(const T& value) {
  if constexpr (std::is_same_v<T, std::string_view>) {
    return std::string(value);
  } else {
    return value;
  }
}

template <class... Arguments>
std::array<sdk::SdkValue, sizeof...(Arguments)> Pack(const Arguments&... arguments) {
  return {ToValue(arguments)...};
}

template <class Result>
Result Call(const sdk::CallInfo& info, std::span<const sdk::SdkValue> arguments) {
  if constexpr (std::is_void_v<Result>) {
    DeviceBridge::Call(info, arguments);
  } else {
    return std::get<Result>(DeviceBridge::Call(info, arguments));
  }
}

}  // namespace detail
}  // namespace KRMSDK

// The operations of a manager out of its rows in the call list: SDK_TOOL_CALLS(SDK_DECLARE_CALL) in the
// class, and SDK_TOOL_CALLS(SDK_DEFINE_CALL) in its source, where SDK_CALL_OWNER names the class.
#define SDK_DECLARE_CALL(cls, flags, Result, Operation, parameters, names) Result Operation parameters;
#define SDK_DEFINE_CALL(cls, flags, Result, Operation, parameters, names)                                  \
  Result SDK_CALL_OWNER::Operation parameters {                                                            \
    static constexpr sdk::CallInfo info = SDK_CALL_INFO(cls, flags, Result, Operation, parameters, names); \
    return detail::Call<Result>(info, detail::Pack names);                                                 \
  }
