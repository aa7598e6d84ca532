/*
 * Gives the game the device's small services: the call list produces a body for each plain call,
 * and the _Override forms put a condition or a callback in front of some of them. Awake reads the
 * debug state that Start then uses. A photo or camera request stores its callback, and the
 * device's answer comes back as a message that calls it.
 */
#include "sdk/core/sdk_tool_manager.h"

#include <utility>

#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/text/clog.h"
#include "sdk/core/krm_sdk_manager.h"
#include "sdk/core/util.h"

namespace KRMSDK {

using GameFrame::CLog;

#define SDK_CALL_OWNER SDKToolManager
// Each row becomes a method that packs its arguments and goes through DeviceBridge::Call;
// SDK_CALL_OWNER has to be defined before the rows are expanded.
SDK_TOOL_CALLS(SDK_DEFINE_CALL)

void SDKToolManager::Awake() {
  SdkManager::Awake();
  IsDebugVer = IsDebugVersion();
  DeviceBridge::OnMessage(this, "showPhotoCameraAuthorizationCallback",
                          [this](const std::string& data) { showPhotoCameraAuthorizationCallback(data); });
}

void SDKToolManager::Start() {
  if (!GameFrame::AppSetting::IsVersionPackage && IsDebugVer) ShowToast("请注意，这个包是测试包！！！！");
}

void SDKToolManager::VibrateStatic_Override(int64_t milliseconds, int32_t shakeLevel) {
  if (GameFrame::GlobalData::Vibration) VibrateStatic(milliseconds, shakeLevel);
}

void SDKToolManager::CreateUserNotificationInfoStatic_Override(std::string_view title,
                                                               std::string_view content,
                                                               std::string_view dateStr, int32_t type) {
  if (IsAllowedUserNotificationStatic() != 0) CreateUserNotificationInfoStatic(title, content, dateStr, type);
}

void SDKToolManager::CreateBadgeNumberNotificationInfoStatic_Override(std::string_view dateStr) {
  if (IsAllowedUserNotificationStatic() != 0) CreateBadgeNumberNotificationInfoStatic(dateStr);
}

void SDKToolManager::CheckAllowedUserNotification() {
  const int32_t allowed = IsAllowedUserNotificationStatic();
  CLog::LogCode("检查APP是否拥有消息权限结果=" + std::to_string(allowed));
  if (allowed != 0) return;
  CLog::LogCode("请求开启通知权限");
  ShowAllowedUserNotificationStatic();
}

std::string SDKToolManager::CheckSensitiveWord_M(std::string_view content) {
  const auto& isChinaPhone = KRMSDKManager::Host().isChinaPhone;
  if (isChinaPhone && isChinaPhone()) return CheckSensitiveWord(content);
  CLog::LogCode("目前手机为非简体环境不需要检测敏感词");
  return {};
}

void SDKToolManager::ShowPhotoCameraAuthorizationStatic_Override(
    int32_t type, std::function<void(int32_t, int32_t)> Result) {
  // Stored before the call, so that an answer arriving at once finds it. There is room for one: a
  // second request replaces the callback of the first.
  photoCameraCallback_ = std::move(Result);
  ShowPhotoCameraAuthorizationStatic(type);
}

void SDKToolManager::showPhotoCameraAuthorizationCallback(const std::string& data) {
  const auto answer = Util::DataParse(data);
  CLog::Log("解析相机/相册权限申请回调：videoFlag[" + Util::TextOf(answer, "type") + "] result[" +
            Util::TextOf(answer, "result") + "] ");
  // The copy lets the callback make a new request, which replaces photoCameraCallback_ while the
  // old one still runs.
  if (const auto call = photoCameraCallback_)
    call(Util::IntOf(answer, "type"), Util::IntOf(answer, "result"));
}

}  // namespace KRMSDK
