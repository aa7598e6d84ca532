/*
 * Turns the device's texts into data and keeps two encrypted files, the login and the current
 * game's purchases. Callback texts are read as JSON, and TextOf and IntOf take single values out
 * of the result; the user text has its own key=value form, which ResolveUserInfo turns into an
 * account. Both files are locked with one key, kept in a third file with a short check. Saving
 * makes that key when there is none, reading does not, and deleting the two files leaves the key
 * in place.
 */
#include "sdk/core/util.h"

#include <exception>
#include <random>

#include "engine/base/numbers.h"
#include "engine/files/files.h"
#include "framework/core/data/json.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/file_manager.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/storage/md5_utils.h"
#include "framework/core/storage/xxtea_helper.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "sdk/core/commodity.h"
#include "sdk/core/login_user_data.h"

namespace KRMSDK {
namespace {

using engine::files::Backup;
using GameFrame::AppSetting;
using GameFrame::CLog;
using GameFrame::FileManager;
using GameFrame::GamePath;
using GameFrame::TextValue;
using GameFrame::XXTEAHelper;
using GameFrame::Login::LoginUserData;
using GameFrame::Tools::Json;
using GameFrame::Tools::JsonValue;

constexpr size_t kKeyLetters = 8, kCheckLetters = 4;

std::string LoginPath() {
  return GamePath::Instance().UserDataPath() + "LoginUserInfo.txt";
}
std::string CommodityPath() {
  // The game's name in the file name keeps the lists of two games apart.
  return GamePath::Instance().UserDataPath() + AppSetting::MineGameName() + "IapCommodity.txt";
}

std::string KeyPath() {
  return engine::files::UserFolder() + "/account.key";
}
// A damaged key would cost all that it locks.
std::string WithCheck(const std::string& key) {
  return key + GameFrame::MD5Utils::MD5(key).substr(0, kCheckLetters);
}

// Eight letters and the first four of their MD5 make twelve; a text of another length or with a
// wrong check is no key, and the caller gets none.
std::optional<std::string> KnownAccountKey() {
  const auto isKey = [](const std::string& text) {
    return text.size() == kKeyLetters + kCheckLetters && WithCheck(text.substr(0, kKeyLetters)) == text;
  };
  const auto known = engine::files::ReadGood(KeyPath(), isKey);
  return known ? std::optional(known->substr(0, kKeyLetters)) : std::nullopt;
}

// Every installation makes a key of its own at the first use.
std::string AccountKey() {
  if (const auto known = KnownAccountKey()) return *known;
  std::random_device random;
  std::string key;
  // Picks 'a' or 'A' and adds 0 to 25: 'A' + 2 gives 'C'.
  for (size_t i = 0; i < kKeyLetters; ++i) key += static_cast<char>("aA"[random() % 2] + random() % 26);
  // Twice, so that there is a second one beside it.
  for (int i = 0; i < 2; ++i) engine::files::ReplacePrivate(KeyPath(), WithCheck(key), Backup::KeepLast);
  return key;
}

template <class T>
std::optional<T> ReadAccountFile(const std::string& path) {
  // Without a key nothing can be decrypted, so reading stops here and does not make one.
  const auto key = KnownAccountKey();
  if (!key) return std::nullopt;
  std::optional<T> value;
  // The check itself decrypts and parses, so a file that cannot be read into a T counts as
  // damaged, and value keeps what the good one gave.
  engine::files::ReadGood(path, [&](const std::string& bytes) {
    if (const auto text = XXTEAHelper::Decrypt(bytes, *key)) value = Json::ToObject<T>(*text);
    return value.has_value();
  });
  return value;
}

template <class T>
void SaveAccountFile(const std::string& path, const T& value) {
  // Making the key is inside the try as well, so an exception from writing either file ends in a
  // log line and the caller goes on.
  try {
    engine::files::ReplacePrivate(path, XXTEAHelper::Encrypt(Json::ToJson(value), AccountKey()),
                                  Backup::KeepLast);
  } catch (const std::exception& error) {  // the login itself is good
    CLog::Error("The account is not kept on this device: " + std::string(error.what()));
  }
}

void DeleteAccountFile(const std::string& path) {
  // The backup has to go too, or the next read could bring the deleted data back.
  for (const std::string& name : {path, path + ".bak"}) FileManager::DelFile(name);
}

std::string Trimmed(const std::string& text) {
  constexpr const char* kBlanks = " \t\r\n\f\v";
  const size_t first = text.find_first_not_of(kBlanks);
  return first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(kBlanks) - first + 1);
}

std::string WithoutBraces(std::string text) {
  for (const char brace : {'{', '}'}) {
    // Takes the brace off both ends and leaves inner ones: "{a=1}" becomes "a=1}" and then "a=1".
    // A text of braces alone becomes empty.
    const size_t first = text.find_first_not_of(brace);
    text = first == std::string::npos ? "" : text.substr(first, text.find_last_not_of(brace) - first + 1);
  }
  return text;
}

}  // namespace

std::optional<Util::Data> Util::DataParse(const std::string& data) {
  CLog::Log("get callback data: " + data);
  return DataParseSilently(data);
}

std::optional<Util::Data> Util::DataParseSilently(const std::string& data) {
  const JsonValue json = Json::Deserialize(data);
  if (const auto* map = json.AsMap()) return *map;
  return std::nullopt;
}

std::vector<std::optional<Util::Data>> Util::DataParses(const std::string& data) {
  const JsonValue json = Json::Deserialize(data);
  std::vector<std::optional<Data>> entries;
  if (!json.AsList()) return entries;
  for (const JsonValue& element : *json.AsList()) {
    // An empty entry holds the place, so that positions still match the array.
    entries.push_back(element.AsMap() ? std::optional(*element.AsMap()) : std::nullopt);
  }
  return entries;
}

std::string Util::TextOf(const std::optional<Data>& data, std::string_view key) {
  const JsonValue* value = data ? data->Find(key) : nullptr;
  if (!value || value->IsNone()) return {};
  // Text comes first, to be given without quotes; what is neither text, truth nor whole number is
  // written as JSON.
  if (const auto* text = value->AsText()) return *text;
  if (const auto* truth = value->AsBool()) return TextValue(*truth).ToString();
  if (const auto* whole = value->AsInt()) return std::to_string(*whole);
  return Json::ToJson(*value);
}

int32_t Util::IntOf(const std::optional<Data>& data, std::string_view key) {
  return engine::ToNumber<int32_t>(TextOf(data, key)).value_or(0);
}

GameFrame::OrderedMap<std::string, std::string> Util::DataParseUserInfo(const std::string& data) {
  GameFrame::OrderedMap<std::string, std::string> pairs;
  const std::string list = WithoutBraces(data);
  // For "userId=12,nickName=Ann", 22 letters long, the comma at 9 ends the first piece and the
  // next starts at 10; no further comma makes end 22, and start 23 ends the loop. Splitting at the
  // first '=' lets a value contain more of them.
  for (size_t start = 0; start <= list.size();) {
    const size_t end = std::min(list.find(',', start), list.size());
    const std::string piece = list.substr(start, end - start);
    const size_t equals = piece.find('=');
    if (equals != std::string::npos) pairs.Add(Trimmed(piece.substr(0, equals)), piece.substr(equals + 1));
    start = end + 1;
  }
  return pairs;
}

std::optional<LoginUserData> Util::ResolveUserInfo(const std::string& userStr) {
  if (userStr.empty()) {
    CLog::Log("Login:用户数据解析失败，用户数据为空");
    return std::nullopt;
  }
  const auto pairs = DataParseUserInfo(userStr);
  LoginUserData user;
  user.VisitFields([&](const char* name, LoginUserData::Text& field) {
    const std::string* value = pairs.Find(name);
    // A name the device left out becomes "", not none.
    field = value ? *value : "";
  });
  return user;
}

std::optional<LoginUserData> Util::ReadLoginUserInfo() {
  return ReadAccountFile<LoginUserData>(LoginPath());
}
void Util::SaveLoginUserInfo(const LoginUserData& user) {
  SaveAccountFile(LoginPath(), user);
}
void Util::DeleteLoginInfo() {
  DeleteAccountFile(LoginPath());
}

std::vector<Iap::Commodity> Util::ReadCommodityInfo() {
  return ReadAccountFile<std::vector<Iap::Commodity>>(CommodityPath())
      .value_or(std::vector<Iap::Commodity>());
}
void Util::SaveCommodityInfo(const std::vector<Iap::Commodity>& commodities) {
  SaveAccountFile(CommodityPath(), commodities);
}
void Util::DeleteCommodityInfo() {
  DeleteAccountFile(CommodityPath());
}

void Util::DeleteSDKCashInfo() {
  DeleteCommodityInfo();
  DeleteLoginInfo();
}

}  // namespace KRMSDK
