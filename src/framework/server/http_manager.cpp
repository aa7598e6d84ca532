#include "framework/server/http_manager.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "engine/base/log_secrets.h"
#include "engine/base/reset.h"
#include "engine/net/net.h"
#include "framework/core/events/game_messages.h"
#include "framework/core/modules/update_manager.h"
#include "framework/core/text/clog.h"
#include "framework/server/game_data_version_mgr.h"
#include "resources/net/web_request_event_args.h"
#include "resources/net/web_request_manager.h"

namespace GameFrame {
namespace {

constexpr int32_t kUploadDelayFrames = 3;
constexpr size_t kLongestToken = 4096;

// What every answer is wrapped in. An answer without a code is none of ours.
struct Envelope {
  std::string msg;
  int32_t code = HttpErrorCode::ForeignAnswer;
  Tools::JsonValue data;
  GF_RECORD(msg, code, data)
};

std::unique_ptr<HttpManager>& Single() {
  static std::unique_ptr<HttpManager> manager;
  return manager;
}

const engine::OnReset reset(engine::ResetStep::Modules, &HttpManager::Dispose);

// A clock that is years ahead would let everything run out that lasts for some time.
bool IsPlausible(int64_t milliseconds) {
  constexpr int64_t kYear = int64_t{31'556'952} * 1000;
  return milliseconds > 56 * kYear && milliseconds < 76 * kYear;  // 2026 to 2046
}

// It becomes a header.
bool IsToken(const std::string& text) {
  return !text.empty() && text.size() <= kLongestToken &&
         std::all_of(text.begin(), text.end(), [](char c) { return c > ' ' && c < 0x7F; });
}

}  // namespace

HttpManager& HttpManager::Instance() {
  if (!Single()) Single() = std::make_unique<HttpManager>();
  return *Single();
}
void HttpManager::Dispose() {
  Single().reset();
}

void HttpManager::Init(const std::string& baseUrl) {
  if (!baseUrl_.empty()) return;
  baseUrl_ = baseUrl.substr(0, baseUrl.find_last_not_of('/') + 1);
  AddBuiltIn();
}

void HttpManager::AddBuiltIn() {
  using Type = HttpProtocolType;
  AddProtocol<ServerTimeInfo>(Type::ServerTime, "/sys/nowTime", [](const ServerTimeInfo& answer) {
    if (!IsPlausible(answer.nowTime)) return Refuse(Type::ServerTime, "its clock is wrong");
    Msg::GF_ReceiveServerTime.Send(answer.nowTime);
  });
  AddProtocol<LoginInfo>(Type::Login, "/auth/login", [this](const LoginInfo& answer) {
    if (answer.uid <= 0 || !IsToken(answer.token)) return Refuse(Type::Login, "it names no player");
    // What is pending belongs to whoever was logged in before.
    FinishUpload();
    GameDataVersionMgr::Instance().Leave();
    ++logins_;
    engine::HideInLog(answer.token);
    WebRequestManager::Instance().SetRequestHeader(baseUrl_, "token", answer.token);
    Msg::GF_ReceiveLogin.Send(answer);
  });
  AddProtocol<BindInfo>(Type::CutoverLogin, "/data/bind",
                        [](const BindInfo& answer) { Msg::GF_ServerBindOver.Send(answer); });
  AddProtocol<VersionInfo>(Type::UpLoadPlayerData, "/data/private/update", [](const VersionInfo& answer) {
    GameDataVersionMgr::Instance().ApplyUploadedVersions(answer.version);
  });
  AddProtocol<VersionInfo>(Type::Version, "/data/private/version", [](const VersionInfo& answer) {
    GameDataVersionMgr::Instance().ReceiveServerVersions(answer.version);
  });
  AddProtocol<PlayerDataInfo>(Type::GetPlayerData, "/data/private/get", [](const PlayerDataInfo& answer) {
    GameDataVersionMgr::Instance().ReceivePlayerData(answer);
  });
}

void HttpManager::Add(int32_t protocolId, const std::string& path, Receive receive) {
  protocols_[protocolId] = {baseUrl_ + path, std::move(receive)};
}

// Neither texts nor answers are logged: they hold the player's account.
void HttpManager::SendText(int32_t protocolId, std::optional<std::string> json) {
  const auto known = protocols_.find(protocolId);
  if (known == protocols_.end()) return Fail(protocolId, HttpErrorCode::NoAnswer, "has no address");
  CLog::Log("NetHttp:Send:[" + std::to_string(protocolId) + "]");
  const auto answered = [protocolId, login = logins_](int32_t code, GameFrameEventArgs& args) {
    if (protocolId == HttpProtocolType::UpLoadPlayerData && code != WebRequestManager::Started)
      Instance().isUploading_ = false;
    if (login != Instance().logins_) return;
    if (code == WebRequestManager::Succeeded)
      Instance().TakeAnswer(protocolId, static_cast<WebRequestSuccessEventArgs&>(args).webResponseBytes);
    if (code != WebRequestManager::Failed) return;
    const auto& failure = static_cast<WebRequestFailureEventArgs&>(args);
    Msg::GF_HttpWebRequestError.Send(failure.ErrorMessage, failure.WebRequestUri);
    Fail(protocolId, HttpErrorCode::NoAnswer, failure.ErrorMessage);
  };
  WebRequestManager::Instance().AddWebRequest(known->second.address, std::move(json), 0, {}, answered);
}

void HttpManager::TakeAnswer(int32_t protocolId, const std::string& text) {
  CLog::Log("NetHttp:[" + std::to_string(protocolId) + "]收到服务器响应:[" + std::to_string(text.size()) +
            "]");
  const auto answer = Tools::Json::ToObject<Envelope>(text);
  if (!answer || answer->code < 0) return Refuse(protocolId, "it is foreign");
  if (answer->code != 0) {
    Msg::GF_HttpServerErrorCode.Send(answer->code, answer->msg);
    return Fail(protocolId, answer->code, "refused with code " + std::to_string(answer->code));
  }
  const Receive receive = protocols_[protocolId].receive;
  if (!receive || !receive(answer->data)) Refuse(protocolId, "it has no data");
}

void HttpManager::Fail(int32_t protocolId, int32_t code, const std::string& why) {
  CLog::Warning("NetHttp: request " + std::to_string(protocolId) + " has failed: " + why);
  Msg::HttpFailed.Send(protocolId, code);
}
void HttpManager::Refuse(int32_t protocolId, const std::string& why) {
  Fail(protocolId, HttpErrorCode::ForeignAnswer, "the answer can't be used: " + why);
}

void HttpManager::RequestUploadGameData(const std::string& dataKey, const std::string& jsonData) {
  pendingUploads_[dataKey] = jsonData;
  if (everyFrame_) return;
  uploadDelayFrames_ = kUploadDelayFrames;
  everyFrame_ = UpdateManager::EveryFrame([this] {
    if (uploadDelayFrames_ > 0)
      --uploadDelayFrames_;
    else if (!isUploading_)  // or the older one might arrive last
      FinishUpload();
  });
}

void HttpManager::FinishUpload() {
  everyFrame_.End();
  if (pendingUploads_.empty()) return;
  isUploading_ = true;
  Send(HttpProtocolType::UpLoadPlayerData, RequestSendGameData{std::exchange(pendingUploads_, {})});
}

void HttpManager::Finish(double seconds) {
  FinishUpload();
  WebRequestManager::Instance().Tasks().Update(0, 0);  // sends what waits for the next frame
  engine::Net::KeepPace(seconds);
}

}  // namespace GameFrame
