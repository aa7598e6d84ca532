#pragma once

#include "sdk/core/device_bridge.h"
#include "sdk/core/sdk_manager.h"

namespace KRMSDK {

// The store's calls.
class IapManager : public SdkManager<IapManager> {
 public:
  SDK_IAP_CALLS(SDK_DECLARE_CALL)
};

}  // namespace KRMSDK
