/*
 * Passes questions about the app and the device on to the device, and brings the online country
 * code, which arrives as a message, to the callback stored with the request.
 */
#include "sdk/core/app_info_manager.h"

#include <utility>

#include "framework/core/text/clog.h"
#include "sdk/core/util.h"

namespace KRMSDK {

using GameFrame::CLog;

#define SDK_CALL_OWNER AppInfoManager
SDK_APP_INFO_CALLS(SDK_DEFINE_CALL)

void AppInfoManager::Awake() {
  SdkManager::Awake();
  DeviceBridge::OnMessage(this, "OnlineIsoCountryCodeCallback",
                          [this](const std::string& data) { OnlineIsoCountryCodeCallback(data); });
}

std::string AppInfoManager::GetIDFA() {
  CLog::LogCode("调用代理层getIDFA: 结果为:[]");
  return {};
}

void AppInfoManager::GetOnlineOsCountryCode_Override(std::function<void(const std::string&)> CallBack) {
  // Stored before asking, so that the answer finds it. A second request replaces the callback of
  // the first.
  osCountryCodeCallBack_ = std::move(CallBack);
  GetOnlineOsCountryCode();
}

void AppInfoManager::OnlineIsoCountryCodeCallback(const std::string& data) {
  CLog::Log("AppInfo:收到设备地区回调：" + data);
  std::string code = Util::TextOf(Util::DataParse(data), "result");
  if (code.empty()) {
    CLog::Log("AppInfo:通过在线参数获取的设备地区为null，调用本地的：");
    code = GetOsCountryCode();
  }
  // The callback stays stored, so a further message calls it again.
  if (const auto call = osCountryCodeCallBack_) call(code);
}

}  // namespace KRMSDK
