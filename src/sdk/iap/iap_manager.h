#pragma once

#include <string>

#include "engine/base/handle.h"
#include "sdk/core/device_bridge.h"
#include "sdk/core/sdk_manager.h"
#include "sdk/iap/i_iap.h"

namespace KRMSDK {

// The store's calls, and its messages for the one procedure that buys.
class IapManager : public SdkManager<IapManager> {
 public:
  SDK_IAP_CALLS(SDK_DECLARE_CALL)

  engine::Handle<Iap::IIap> IapProcedure;
  void CloseIapProcedure() { IapProcedure = nullptr; }

  void Awake() override;
  unsigned Steps() const override { return kFrame; }
  void OnFrame(float seconds) override;

 private:
  // A message that tells of one order: logged, and passed on when somebody buys.
  template <class Take>
  void OnOrder(const char* message, Take take);
  template <class Take>
  void OnOrders(const char* message, Take take);
};

}  // namespace KRMSDK
