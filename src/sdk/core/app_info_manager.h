#pragma once

#include <functional>
#include <string>

#include "sdk/core/device_bridge.h"
#include "sdk/core/sdk_manager.h"

namespace KRMSDK {

// What the device knows about the installed game and about itself, and the online parameters. Nothing is kept
// here: values may change between two questions.
class AppInfoManager : public SdkManager<AppInfoManager> {
 public:
  SDK_APP_INFO_CALLS(SDK_DECLARE_CALL)

  // Belongs to another kind of device and never leaves the game.
  std::string GetIDFA();

  // The answer comes on a later frame.
  void GetOnlineOsCountryCode_Override(std::function<void(const std::string& code)> CallBack);

  void Awake() override;

 private:
  void OnlineIsoCountryCodeCallback(const std::string& data);
  std::function<void(const std::string&)> osCountryCodeCallBack_;
};

}  // namespace KRMSDK
