#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "sdk/core/device_bridge.h"
#include "sdk/core/sdk_manager.h"

namespace KRMSDK {

// The device's small services: notices, links, clipboard, network, notifications, permissions, short sounds.
class SDKToolManager : public SdkManager<SDKToolManager> {
 public:
  SDK_TOOL_CALLS(SDK_DECLARE_CALL)

  bool IsDebugVer = false;  // asked once at the start
  bool IsGameHomeVantuEngine() { return GetGameHomePageEngineStatic() == 1; }
  void VntGameStart_Override() { VntGameStart(); }
  // Only when the player likes it.
  void VibrateStatic_Override(int64_t milliseconds, int32_t shakeLevel);
  // Only when the player has allowed notifications.
  void CreateUserNotificationInfoStatic_Override(std::string_view title, std::string_view content,
                                                 std::string_view dateStr, int32_t type);
  void CreateBadgeNumberNotificationInfoStatic_Override(std::string_view dateStr);
  void CheckAllowedUserNotification();
  // The bad words that the device finds in a text; "" for none. It looks on simplified-Chinese devices only.
  std::string CheckSensitiveWord_M(std::string_view content);
  void ShowPhotoCameraAuthorizationStatic_Override(int32_t type,
                                                   std::function<void(int32_t type, int32_t result)> Result);

  void Awake() override;
  void Start() override;

 private:
  void showPhotoCameraAuthorizationCallback(const std::string& data);
  std::function<void(int32_t, int32_t)> photoCameraCallback_;
};

}  // namespace KRMSDK
