#pragma once

#include <functional>
#include <span>
#include <string_view>

#include "sdk/standin/stand_in_device.h"

namespace sdk {

// One act or answer for every method of the call list.
struct StandInDevice::Acts {
  using Arguments = std::span<const SdkValue>;
  using Act = std::function<SdkValue(StandInDevice& device, Arguments arguments)>;
  static const Act* Find(std::string_view method);
};

}  // namespace sdk
