#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/data/record.h"
#include "framework/core/events/message.h"

// What the game and its data server say to each other. The fields are named as in the JSON.
namespace GameFrame {

struct HttpProtocolType {
  static constexpr int32_t ServerTime = 2, Login = 3, UpLoadPlayerData = 4, GetPlayerData = 6, Version = 12,
                           CutoverLogin = 14;
};

// The server's codes: 0 is good.
struct HttpErrorCode {
  static constexpr int32_t TOKEN_INVALID = 1006;
  // Ours, for what is none of the server's.
  static constexpr int32_t NoAnswer = -1, ForeignAnswer = -2;
};

struct RequestLogin {
  using Text = std::optional<std::string>;
  Text userId, userCategory, userExt, phone, channel, env, packVersion, deviceID;
  GF_RECORD(userId, userCategory, userExt, phone, channel, env, packVersion, deviceID)
};

struct RequestSendGameData {
  std::map<std::string, std::string> Datas;  // the texts of the records by their data keys
  GF_RECORD(Datas)
};

struct RequestList {
  std::vector<std::string> keys;
  GF_RECORD(keys)
};

struct CutoverLoginData {
  std::string userId, guestUserId;
  int64_t guestUid = 0;
  GF_RECORD(userId, guestUserId, guestUid)
};

struct ServerTimeInfo {
  int64_t nowTime = 0;  // ms since 1970
  GF_RECORD(nowTime)
};

struct LoginInfo {
  int64_t uid = 0;
  bool isNewPlayer = false, isNewDevice = false;
  std::string userId, token;
  GF_RECORD(uid, isNewPlayer, isNewDevice, userId, token)
};

struct BindInfo {
  int64_t uid = 0;
  std::string userId;
  GF_RECORD(uid, userId)
};

using DataVersions = std::map<std::string, int32_t>;  // by data key; each change on the server counts one on

struct VersionInfo {
  DataVersions version;
  GF_RECORD(version)
};

struct PlayerDataInfo {
  std::map<std::string, std::string> data;
  DataVersions version;
  GF_RECORD(data, version)
};

namespace Msg {

inline constexpr Message<LoginInfo> GF_ReceiveLogin{"GF_ReceiveLogin"};
inline constexpr Message<BindInfo> GF_ServerBindOver{"GF_ServerBindOver"};
// A request has found no server, or not in time: what went wrong and the address.
inline constexpr Message<std::string, std::string> GF_HttpWebRequestError{"GF_HttpWebRequestError"};
// The server refuses a request: its code and text.
inline constexpr Message<int32_t, std::string> GF_HttpServerErrorCode{"GF_HttpServerErrorCode"};
// No good answer to a request of this protocol will come, and why: the server's code, NoAnswer or
// ForeignAnswer.
inline constexpr Message<int32_t, int32_t> HttpFailed{"HttpFailed"};

}  // namespace Msg

}  // namespace GameFrame
