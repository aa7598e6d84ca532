#pragma once

#include <optional>
#include <string>
#include <vector>

#include "framework/core/data/json_value.h"
#include "framework/core/data/ordered_map.h"

namespace GameFrame::Login {
struct LoginUserData;
}
namespace KRMSDK::Iap {
struct Commodity;
}

namespace KRMSDK {

// Reads the texts that the device sends, and keeps the two files of the account.
class Util {
 public:
  using Data = GameFrame::Tools::JsonValue::Map;

  // A JSON object; none for anything else. The second form writes no log line, for texts that tell of the
  // player.
  static std::optional<Data> DataParse(const std::string& data);
  static std::optional<Data> DataParseSilently(const std::string& data);
  // One entry for each element of a JSON array, none where it is no object. Empty for anything else.
  static std::vector<std::optional<Data>> DataParses(const std::string& data);
  // The value as text whatever its kind: 1 and "1" are equal. "" when the key or the data is missing.
  static std::string TextOf(const std::optional<Data>& data, std::string_view key);
  static int32_t IntOf(const std::optional<Data>& data, std::string_view key);  // 0 when it is no number

  // "{userId=12,nickName=Ann}": the first of equal keys wins.
  static GameFrame::OrderedMap<std::string, std::string> DataParseUserInfo(const std::string& data);
  static std::optional<GameFrame::Login::LoginUserData> ResolveUserInfo(const std::string& userStr);

  // The last account on this device; none when there is none or the file is damaged, which is then set aside.
  static std::optional<GameFrame::Login::LoginUserData> ReadLoginUserInfo();
  static void SaveLoginUserInfo(const GameFrame::Login::LoginUserData& user);
  static void DeleteLoginInfo();

  // What was bought in the current game.
  static std::vector<Iap::Commodity> ReadCommodityInfo();
  static void SaveCommodityInfo(const std::vector<Iap::Commodity>& commodities);
  static void DeleteCommodityInfo();
  static void DeleteSDKCashInfo();
};

}  // namespace KRMSDK
