#pragma once

#include <cstdint>

namespace KRMSDK::Permission {

enum class PermissionType : int32_t { Push = 0, IDFA = 1 };

// Asks the player for permissions of the device, one at a time, once the game has been seen often and long
// enough.
class PermissionMgr {
 public:
  // The request reads its thresholds from the online parameters at once.
  static void DefineRequestPermission(PermissionType type);
  // On the player's own wish.
  static void ActivelyRequestPermission(PermissionType type);
  // At every entry into the home screen: raises the due request of the highest priority.
  static void CheckRequestPermission(int32_t OpenHomeUITimes, float GameTimes);
  static void ClearPermissions();
  static bool IDFAPermission();
  static bool UserNotificationPermission();
};

}  // namespace KRMSDK::Permission
