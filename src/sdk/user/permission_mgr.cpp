/*
 * Holds the permission requests that the game has defined and chooses which of them to raise.
 * Requests have to be defined first; a check then asks each whether it is due and raises at most
 * one, while a player's own wish goes straight to the request of that type. The requests judge
 * their thresholds themselves, and here only their priorities are compared.
 */
#include "sdk/user/permission_mgr.h"

#include <memory>

#include "framework/core/data/ordered_map.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "sdk/core/app_info_manager.h"
#include "sdk/core/sdk_tool_manager.h"
#include "sdk/user/permission_requests.h"

namespace KRMSDK::Permission {
namespace {

using GameFrame::CLog;
using GameFrame::PermissionRequestBase;
using GameFrame::Utility::Text;

// Built at first use, so it is ready however early a request is defined. The map owns the
// requests.
GameFrame::OrderedMap<PermissionType, std::unique_ptr<PermissionRequestBase>>& Defined() {
  static GameFrame::OrderedMap<PermissionType, std::unique_ptr<PermissionRequestBase>> defined;
  return defined;
}

const char* NameOf(PermissionType type) {
  return type == PermissionType::Push ? "Push" : "IDFA";
}

}  // namespace

void PermissionMgr::DefineRequestPermission(PermissionType type) {
  // A second definition is logged and the first request stays, with the thresholds it read and
  // whatever it has already noted.
  if (Defined().ContainsKey(type)) {
    CLog::LogCode(Text::Format("权限申请错误---重复的权限申请=[{0}]", NameOf(type)));
  } else if (type == PermissionType::IDFA) {
    Defined().Add(type, std::make_unique<IdfaPermissionRequest>());
  } else if (type == PermissionType::Push) {
    Defined().Add(type, std::make_unique<PushPermissionRequest>());
  }
}

void PermissionMgr::ActivelyRequestPermission(PermissionType type) {
  if (const auto* request = Defined().Find(type)) {
    (*request)->ActivelyRequestPermission();
  } else {
    CLog::LogCode(Text::Format("没有定义[{0}]权限", NameOf(type)));
  }
}

void PermissionMgr::CheckRequestPermission(int32_t OpenHomeUITimes, float GameTimes) {
  CLog::LogCode(
      Text::Format("IDFA:触发申请权限OpenHomeUITimes=[{0}] GameTimes=[{1}]", OpenHomeUITimes, GameTimes));
  if (Defined().empty()) return;
  CLog::LogCode("IDFA:寻找定义的权限");
  // Borrowed from the map, and null as long as nothing is due.
  PermissionRequestBase* due = nullptr;
  for (const auto& [type, request] : Defined()) {
    if (!request->CanRequest(OpenHomeUITimes, GameTimes)) continue;
    // Strictly greater, so among equal priorities the request that the map visits first wins. With
    // priorities 1, 2 and 2, all due, the second is raised.
    if (!due || request->Priority() > due->Priority()) due = request.get();
  }
  if (due) due->Request();
}

// Destroys the requests. A type can be defined again afterwards, and its new request then reads
// the parameters afresh.
void PermissionMgr::ClearPermissions() {
  Defined().Clear();
}

bool PermissionMgr::IDFAPermission() {
  return AppInfoManager::Instance().GetATTrackStateStatic() == 1;
}
bool PermissionMgr::UserNotificationPermission() {
  // The device answers with a number, and only 1 counts as allowed.
  return SDKToolManager::Instance().IsAllowedUserNotificationStatic() == 1;
}

}  // namespace KRMSDK::Permission
