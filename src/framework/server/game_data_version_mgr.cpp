#include "framework/server/game_data_version_mgr.h"

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <random>
#include <utility>

#include "engine/base/clock.h"
#include "engine/base/reset.h"
#include "engine/files/files.h"
#include "framework/core/data/json.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/storage/user_data_prefs.h"
#include "framework/core/text/clog.h"
#include "framework/server/http_manager.h"

namespace GameFrame {
namespace {

using Tools::Json;

// A device that has been silent for longer may have been overtaken by another one.
constexpr int64_t kSureMs = 60'000;

// The key of the marks among the player's records, here and on the server.
const std::string kMarkKey = "GameDataVer";

std::unique_ptr<GameDataVersionMgr>& Single() {
  static std::unique_ptr<GameDataVersionMgr> manager;
  return manager;
}

const engine::OnReset reset(engine::ResetStep::Modules, [] {
  GameDataVersionMgr::Dispose();
  GameDataVersionMgr::mayReplace = nullptr;
});

DataManagerPool& Pool() {
  return DataManagerPool::Instance();
}

std::vector<std::string> Keys() {
  std::vector<std::string> keys{kMarkKey};
  for (const DataManagerBase* manager : Pool().Managers())
    if (manager->IsAutoSyn()) keys.push_back(manager->DataKey());
  return keys;
}

int32_t VersionOf(const DataVersions& versions, const std::string& key) {
  const auto found = versions.find(key);
  return found == versions.end() ? 0 : found->second;
}

int64_t Now() {
  return engine::Clock::UnixMilliseconds();
}

// Not from the game's luck: scripts begin that alike on every device.
std::string DrawDevice() {
  std::random_device random;
  return TextValue(uint64_t{random()} << 32 | random()).ToString("x16");
}

}  // namespace

GameDataVersionMgr& GameDataVersionMgr::Instance() {
  if (!Single()) Single() = std::make_unique<GameDataVersionMgr>();
  return *Single();
}
void GameDataVersionMgr::Dispose() {
  if (Single()) Single()->Leave();
  Single().reset();
}

GameDataVersionMgr::GameDataVersionMgr()
    : failures_(Msg::HttpFailed.Listen([this](int32_t protocol, int32_t) {
        using Type = HttpProtocolType;
        if (protocol != Type::Version && protocol != Type::GetPlayerData &&
            protocol != Type::UpLoadPlayerData)
          return;
        isAsking_ = false;
        isDue_ = true;
      })) {}

void GameDataVersionMgr::Leave() {
  DataManagerPool::Server().upload = nullptr;
  waiting_ = nullptr;
  isAsking_ = isDue_ = false;
}

void GameDataVersionMgr::UserLogin(int64_t uid) {
  Leave();
  uid_ = std::to_string(uid);
  known_ = {};
  if (GlobalData::LoginUserID.Get() == uid_)
    known_ = Json::ToObject<Known>(DataManagerPool::ReadText(kMarkKey)).value_or(Known());
  if (known_.mark.device.empty()) known_.mark.device = DrawDevice();
  Synchronize();
}

void GameDataVersionMgr::Synchronize() {
  if (std::exchange(isAsking_, true)) return;
  HttpManager::Instance().Send(HttpProtocolType::Version, RequestList{Keys()});
}

int64_t GameDataVersionMgr::Rise(const DataVersions& versions, const std::string& key) const {
  return int64_t{VersionOf(versions, key)} - VersionOf(known_.version, key);
}

void GameDataVersionMgr::ReceiveServerVersions(const DataVersions& versions) {
  const auto keys = Keys();
  const auto any = [&keys](auto isTrue) { return std::any_of(keys.begin(), keys.end(), isTrue); };
  if (any([&](const std::string& key) { return Rise(versions, key) > 0; })) {
    DataManagerPool::Server().upload = nullptr;  // it must not be lost under ours
    HttpManager::Instance().Send(HttpProtocolType::GetPlayerData, RequestList{keys});
  } else if (any([&](const std::string& key) { return VersionOf(versions, key) > 0; })) {
    known_.version = versions;
    Follow();
  } else {
    BeginAnew();
  }
}

// The server has nothing of this player yet.
void GameDataVersionMgr::BeginAnew() {
  const std::string last = GlobalData::LoginUserID;
  if (last == uid_) return Follow();
  if (!last.empty()) return Replace({});  // somebody else's progress stays theirs
  Pool().SaveData();
  MoveIn(Pool().StoredTexts());
  Follow();
}

void GameDataVersionMgr::ReceivePlayerData(const PlayerDataInfo& answer) {
  DataTexts texts;
  for (const std::string& key : Keys()) {
    if (VersionOf(answer.version, key) <= 0) continue;
    const auto text = answer.data.find(key);
    if (text == answer.data.end() || !DataManagerPool::IsRecord(text->second))
      return HttpManager::Refuse(HttpProtocolType::GetPlayerData, "it lacks a good " + key);
    if (key != kMarkKey) texts.insert(*text);
  }
  const auto text = answer.data.find(kMarkKey);
  const auto mark = text == answer.data.end() ? std::nullopt : Json::ToObject<Mark>(text->second);
  if (!mark || texts.size() < std::max(mark->records, 1u))
    return HttpManager::Refuse(HttpProtocolType::GetPlayerData, "it is no whole state");
  const bool isOurs = IsOurs(*mark, answer.version);
  known_.version = answer.version;
  isOurs ? Follow() : Replace(std::move(texts));
}

// This device has stored it, and nobody has changed a part of it since.
bool GameDataVersionMgr::IsOurs(const Mark& mark, const DataVersions& versions) const {
  if (mark.device != known_.mark.device || mark.save > known_.mark.save) return false;
  return std::all_of(versions.begin(), versions.end(), [&](const auto& entry) {
    return Rise(versions, entry.first) == Rise(versions, kMarkKey);
  });
}

void GameDataVersionMgr::Replace(DataTexts texts) {
  waiting_ = [this, texts = std::move(texts)] {
    MoveIn(texts);
    Pool().ReadAgain();
    Follow();
  };
  if (!mayReplace || mayReplace()) TakeOver();
}

void GameDataVersionMgr::TakeOver() {
  if (const auto change = std::exchange(waiting_, nullptr)) change();
}

// The records are on the disk before anything says that they are this player's: whenever the game is killed,
// it has one whole state.
void GameDataVersionMgr::MoveIn(DataTexts texts) {
  GlobalData::LoginUserID = uid_;
  GamePath::Instance().RefreshMineGamePath();
  GamePath::Instance().CreateUserFolder(uid_);
  texts[kMarkKey] = Json::ToJson(known_);
  DataManagerPool::WriteTexts(texts);
  engine::files::Flush();
  UserDataPrefs::OnSave();
}

void GameDataVersionMgr::KeepKnown() {
  DataManagerPool::WriteTexts({{kMarkKey, Json::ToJson(known_)}});
}

void GameDataVersionMgr::Follow() {
  isAsking_ = isDue_ = false;
  lastContact_ = Now();
  KeepKnown();
  DataManagerPool::Server().upload = [this](const DataTexts& texts) { Upload(texts); };
  Msg::GF_LoginSynDataOver.Send();
  Pool().SaveData();
}

void GameDataVersionMgr::Upload(const DataTexts& texts) {
  if (std::abs(Now() - lastContact_) > kSureMs) return Synchronize();  // saves once more, if it may
  ++known_.mark.save;
  known_.mark.records = static_cast<uint32_t>(texts.size());
  KeepKnown();
  auto& server = HttpManager::Instance();
  for (const auto& [key, text] : texts) server.RequestUploadGameData(key, text);
  server.RequestUploadGameData(kMarkKey, Json::ToJson(known_.mark));
}

void GameDataVersionMgr::ApplyUploadedVersions(const DataVersions& versions) {
  if (!DataManagerPool::Server().upload) return;
  isDue_ = false;
  lastContact_ = Now();
  for (const std::string& key : Keys())
    if (const int32_t version = VersionOf(versions, key)) known_.version[key] = version;
  KeepKnown();
}

}  // namespace GameFrame
