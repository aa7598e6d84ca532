/*
 * Adds the game's own rules to the device calls around login, sharing and notices. Answers to a
 * login arrive as a bridge message and go first to the login procedure, then to the callback of
 * whoever asked. Errors of the game server arrive through a message of their own; an invalid token
 * marks the login as lost, which IsUseServer takes into account.
 */
#include "sdk/user/app_user_manager.h"

#include <utility>

#include "framework/core/storage/app_setting.h"
#include "framework/core/text/clog.h"
#include "framework/server/http_protocol.h"
#include "sdk/core/app_info_manager.h"
#include "sdk/core/krm_sdk_manager.h"
#include "sdk/core/util.h"
#include "sdk/user/login_procedure.h"

namespace KRMSDK {

using GameFrame::AppSetting;
using GameFrame::Login::AccountType;
using GameFrame::Login::ILoginProcedure;

#define SDK_CALL_OWNER AppUserManager
// The list that declares these calls in the class also defines them here, so the two cannot drift
// apart when a call is added.
SDK_USER_CALLS(SDK_DEFINE_CALL)

void AppUserManager::Awake() {
  SdkManager::Awake();
  DeviceBridge::OnMessage(this, "loginCallback", [this](const std::string& data) { loginCallback(data); });
  // These messages get a handler that does nothing: the device may send them, and their content is
  // dropped.
  for (const char* unused :
       {"loginAppServerCallback", "loginUploadUserDataCallback", "loginGetUserDataCallback"}) {
    DeviceBridge::OnMessage(this, unused, [](const std::string&) {});
  }
  serverErrors_ = GameFrame::Msg::GF_HttpServerErrorCode.Listen(
      [this](int32_t code, const std::string&) { HttpServerErrorCode(code); });
}

bool AppUserManager::ShowLogin_Override() {
  return !AppSetting::IsVersionPackage && ShowLogin();
}
bool AppUserManager::IsShowShare_Override() {
  return !AppSetting::IsVersionPackage && IsShowShare();
}

// The callback is stored before the device is asked, so an answer that arrives during the call
// finds it. A new call replaces the callback of the previous one, and the callback stays after an
// answer, so further answers reach it too.
void AppUserManager::LoginComStatic_Override(int32_t inOrOut,
                                             std::function<void(int32_t, const std::string&)> LoginCallBack) {
  loginCallBack_ = std::move(LoginCallBack);
  LoginComStatic(inOrOut);
}

void AppUserManager::loginCallback(const std::string& data) {
  GameFrame::CLog::Log("Login:收到登陆回调");
  const auto answer = Util::DataParseSilently(data);
  const int32_t code = Util::IntOf(answer, "code");
  const std::string user = Util::TextOf(answer, "userInfo");
  if (LoginProcedure) LoginProcedure->loginCallback(code, user);
  // Calls a copy, because the callback may start another login and so replace loginCallBack_ while
  // it is still running.
  if (const auto call = loginCallBack_) call(code, user);
}

void AppUserManager::HttpServerErrorCode(int32_t code) {
  if (code != GameFrame::HttpErrorCode::TOKEN_INVALID) return;
  // Set before the procedure is told, so that IsUseServer already answers false inside
  // LoginInvalid.
  ILoginProcedure::IsLoginInvalid = true;
  if (LoginProcedure) LoginProcedure->LoginInvalid();
}

// Tourist (11) and Account (12) use the server until their login turns invalid; None (10) and
// below do not.
bool AppUserManager::IsUseServer() {
  return ILoginProcedure::accountType >= AccountType::Tourist && !ILoginProcedure::IsLoginInvalid;
}

// The second parameter is ignored: the address comes from the device. The online text "EnShare"
// replaces the title when it is not empty, and the address follows without a space, so a text that
// needs one must end with it.
void AppUserManager::ShowShare(const std::string& DefaultTitle, const std::string&) {
  const std::string online = AppInfoManager::Instance().GetOnlineConfigParams("EnShare");
  const std::string url = GetShareUrl();
  const std::string text = (online.empty() ? DefaultTitle : online) + url;
  ShareText(text, text, url);
}

// The form without a picture: passes an empty picture path on to the next one.
void AppUserManager::ShowShareApp(int32_t ShareType, const std::string& Title,
                                  const std::string& DefaulContent, const std::vector<std::string>& Args) {
  ShowShareApp(ShareType, Title, DefaulContent, "", Args);
}

void AppUserManager::ShowShareApp(int32_t ShareType, const std::string& Title,
                                  const std::string& DefaulContent, const std::string& ShareImg,
                                  const std::vector<std::string>& Args) {
  ShareApp(ShareType, Title, DefaulContent, ShareImg, Args, 0);
}

void AppUserManager::ShowAntiAddiction(bool IsTop, float OffsetY, const std::string& ContentCorlor,
                                       const std::string& txtContent) {
  // Without a notice set by the game, nothing happens. Otherwise the position is given before the
  // notice is shown.
  if (!antiAddiction) return;
  antiAddiction->InitAntiAddiction(IsTop, OffsetY);
  antiAddiction->ShowAntiAddiction(ContentCorlor, txtContent);
}

void AppUserManager::CloseAntiAddiction() {
  if (antiAddiction) antiAddiction->CloseAntiAddiction();
}

// True when the SDK is ignored, or when the online parameter is exactly "0"; an empty or different
// value gives false.
bool AppUserManager::IsShowGameCollection() {
  return KRMSDKManager::IsIgnoreSDK() ||
         AppInfoManager::Instance().GetOnlineConfigParams("ShowMoreGame") == "0";
}

}  // namespace KRMSDK
