#pragma once

#include <vector>

#include "sdk/core/sdk_open_function.h"

namespace engine {
class Button;
}

namespace KRMSDK {

// How screens ask for what the device offers.
class SDKExtension {
 public:
  // The last known state; with refresh the device is asked again.
  static bool IsOpen(SDKOpenFunction function, bool refresh = false);
  // The buttons show only while the function is open, and do what belongs to it.
  static void BindFunctionBtn(SDKOpenFunction function, const std::vector<engine::Button*>& buttons);
  static void BindFunctionBtn(SDKOpenFunction function, engine::Button* button) {
    BindFunctionBtn(function, std::vector{button});
  }
};

}  // namespace KRMSDK
