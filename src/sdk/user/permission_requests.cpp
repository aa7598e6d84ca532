/*
 * Sets when the push and tracking questions may appear. Each constructor decides whether its
 * request is needed and reads the thresholds from an online parameter; CanRequest later compares
 * them with the home screen entries and the seconds played, and Request puts the question to the
 * device. The push request falls back on kept or fixed thresholds and remembers that it has asked,
 * while the tracking request relies on the state that the device reports.
 */
#include "sdk/user/permission_requests.h"

#include <string>

#include "framework/core/storage/global_data.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "sdk/core/app_info_manager.h"
#include "sdk/core/sdk_extension.h"
#include "sdk/core/sdk_tool_manager.h"

namespace KRMSDK::Permission {

using GameFrame::CLog;
using GameFrame::GlobalData;
using GameFrame::Utility::Text;

namespace {

// The store does not review the game at the moment.
bool IsDesignModeOpen() {
  return SDKExtension::IsOpen(SDKOpenFunction::DesignMode);
}

}  // namespace

PushPermissionRequest::PushPermissionRequest() {
  // No request is needed while DesignMode is closed, when notifications are already allowed, or
  // once the question has been put.
  if (!IsDesignModeOpen() || SDKToolManager::Instance().IsAllowedUserNotificationStatic() == 1 ||
      GlobalData::NoticeCount != 0) {
    return;
  }
  isNeedRequestPermission = true;
  const std::string online = AppInfoManager::Instance().GetOnlineConfigParams("Notice_touchtime");
  // A readable online value wins and is kept for a time when there is none; next comes the value
  // kept earlier.
  if (!online.empty() && ParsingParams(online)) {
    GlobalData::NoticeTouchtime = online;
    return;
  }
  const std::string kept = GlobalData::NoticeTouchtime;
  if (!kept.empty() && ParsingParams(kept)) return;
  // With neither value readable, the kept one is emptied and both thresholds are set, which
  // overrides anything a failed parse left behind. The request is then due from the first home
  // screen entry, with no playing time needed.
  GlobalData::NoticeTouchtime = "";
  needOpenUICount = 1;
  needGameTimes = 0;
}

bool PushPermissionRequest::CanRequest(int32_t homeEntries, float playSeconds) {
  return isNeedRequestPermission && homeEntries >= needOpenUICount && playSeconds >= needGameTimes;
}

// The note and the flag are set before the device is called. CanRequest is false from then on, and
// a player's own wish goes to the settings instead.
void PushPermissionRequest::Request() {
  GlobalData::NoticeCount = 1;
  isNeedRequestPermission = false;
  SDKToolManager::Instance().ShowAllowedUserNotificationStatic();
}

void PushPermissionRequest::ActivelyRequestPermission() {
  if (!IsDesignModeOpen()) {
    CLog::LogCode("审核开，不进行推送权限申请！！！！");
  } else if (GlobalData::NoticeCount != 0) {
    AppInfoManager::Instance().JumpToAppSetting();
  } else {
    CLog::LogCode("系统申请还没有弹出，调用系统申请");
    Request();
  }
}

IdfaPermissionRequest::IdfaPermissionRequest() {
  // With DesignMode closed the online parameter is not read: the request is needed, and the
  // thresholds keep their initial values.
  if (!IsDesignModeOpen()) {
    isNeedRequestPermission = true;
    return;
  }
  const std::string online = AppInfoManager::Instance().GetOnlineConfigParams("IDFA_touchtime");
  // Unlike push there is no fallback: an empty or unreadable parameter means no request at all.
  isNeedRequestPermission = !online.empty() && ParsingParams(online);
  if (isNeedRequestPermission) GlobalData::IDFATouchtime = online;
}

bool IdfaPermissionRequest::CanRequest(int32_t homeEntries, float playSeconds) {
  CLog::LogCode(
      Text::Format("IDFA:触发检查权限OpenHomeUITimes=[{0}] GameTimes=[{1}] isNeedRequestPermission=[{2}]",
                   homeEntries, playSeconds, isNeedRequestPermission));
  if (!isNeedRequestPermission) return false;
  // With DesignMode closed the device is not asked and the state counts as undecided (-1).
  // Otherwise an answer already given, such as 1, stops the request however high the counts are.
  const int32_t state = IsDesignModeOpen() ? AppInfoManager::Instance().GetATTrackStateStatic() : -1;
  CLog::LogCode(Text::Format("IDFA:当前IDFA的状态{0}", state));
  CLog::LogCode(Text::Format("IDFA:needOpenUICount={0} OpenUICount={1} needGameTimes={2} GameTimes={3} ",
                             needOpenUICount, homeEntries, needGameTimes, playSeconds));
  return state == -1 && homeEntries >= needOpenUICount && playSeconds >= needGameTimes;
}

// Leaves isNeedRequestPermission as it is: with DesignMode open, the device's state ends the
// requests once it is no longer -1.
void IdfaPermissionRequest::Request() {
  CLog::LogCode("IDFA:申请IDFA权限");
  AppInfoManager::Instance().ShowAllowedUserATTrackStatic();
}

}  // namespace KRMSDK::Permission
