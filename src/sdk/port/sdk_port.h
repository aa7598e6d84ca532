#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "sdk/port/sdk_value.h"

namespace sdk {

// The device under the game: a phone's own services, or the stand-in that plays them.
class SdkPort {
 public:
  virtual ~SdkPort() = default;
  // Calls a static method of one of the device's classes. Main thread; returns at once, whatever it sets off.
  virtual SdkValue Call(std::string_view javaClass, std::string_view method,
                        std::span<const SdkValue> arguments) = 0;
  // Once a frame on the main thread, for devices that live in the game's own process.
  virtual void Update(float realSeconds) {}
  virtual void FocusChanged(bool focused) {}
  virtual void ScreenSizeChanged(int width, int height) {}

  // The device's way back: a message with a method name and its text, from any thread. Set by the bridge.
  std::function<void(std::string method, std::optional<std::string> text)> Send;
};

}  // namespace sdk
