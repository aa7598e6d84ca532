/*
 * Plays the game's data server on top of the test web server. The seven paths share one way of
 * answering: take the state's mutex, let Carry do the work, then lay on the delay or the break
 * that a test asked for. A login makes an account and hands out a token; later requests bring that
 * token, which leads to the account, from there to its number and from the number to the records.
 * The test's own calls take the same mutex, because requests are carried out on the web server's
 * threads.
 */
#include "support/data_responder.h"

#include <mutex>
#include <set>

#include "framework/core/data/json.h"
#include "framework/server/http_protocol.h"

using GameFrame::DataVersions;
using GameFrame::Tools::Json;

namespace {

const std::string kBase = "/mini-data";
constexpr int64_t kNow = 1809252000000;  // 2027-05-03 02:00 UTC

template <class Data>
std::string Answer(const Data& data) {
  // The data goes in as finished JSON without quotes, so it stands as an object in the envelope.
  // Code 0 goes with an answer; Refuse sends another code and null.
  return R"({"msg":"","code":0,"data":)" + Json::ToJson(data) + "}";
}
std::string Refuse(int code) {
  return R"({"msg":"no","code":)" + std::to_string(code) + R"(,"data":null})";
}

struct LoginAnswer {
  int64_t uid = 0;
  bool isNewPlayer = false, isNewDevice = false;
  std::string userId, token, openId;
  int32_t lobby = 0;
  std::string lobbyHost, param;
  GF_RECORD(uid, isNewPlayer, isNewDevice, userId, token, openId, lobby, lobbyHost, param)
};

// A body that can't be read counts as a list without keys, so Versions and Get answer it with
// empty maps instead of refusing.
std::vector<std::string> KeysIn(const std::string& body) {
  return Json::ToObject<GameFrame::RequestList>(body).value_or(GameFrame::RequestList()).keys;
}

struct Nick {
  std::string nick;
  GF_RECORD(nick)
};

}  // namespace

class DataResponder::State {
 public:
  std::string Carry(const std::string& path, const WebServer::Request& request) {
    // The time and the login stand before the token check, since a game that has just begun has no
    // token yet.
    if (path == "/sys/nowTime") return Answer(GameFrame::ServerTimeInfo{kNow});
    if (path == "/auth/login") return LogIn(request.body);
    const auto header = request.headers.find("token");
    // The web server has put header names in lower case, so this finds the header however it was
    // spelled. A missing header and an unknown token both end as logins.end() and get the same
    // refusal.
    const auto login = header == request.headers.end() ? logins.end() : logins.find(header->second);
    if (login == logins.end()) return Refuse(GameFrame::HttpErrorCode::TOKEN_INVALID);
    // This is a reference into the map because Bind writes a new number through it. Tokens lead to
    // the account and not to the number, so one handed out before the binding finds the new number
    // as well.
    int64_t& uid = accounts[login->second];
    if (path == "/data/private/version") return Versions(uid, request.body);
    if (path == "/data/private/get") return Get(uid, request.body);
    if (path == "/data/private/update") return Update(uid, request.body);
    if (path == "/data/bind") return Bind(uid, request.body);
    // What is left is the nick path, as the constructor lays down no others. A nick can be taken
    // once: asking again for the same one is refused even for the player who has it.
    const auto name = Json::ToObject<Nick>(request.body);
    return name && names.insert(name->nick).second ? Answer(*name) : Refuse(1);
  }

  std::mutex mutex;
  std::map<std::string, int64_t> accounts;    // by channel and user
  std::map<std::string, std::string> logins;  // accounts by token
  std::map<int64_t, Records> records;
  std::set<std::string> names, lost;
  std::map<std::string, double> delays;

 private:
  std::string LogIn(const std::string& body) {
    const auto request = Json::ToObject<GameFrame::RequestLogin>(body);
    if (!request || !request->userId) return Refuse(2);
    const std::string account = request->channel.value_or("") + ":" + *request->userId;
    int64_t& uid = accounts[account];
    // The account is already in the map when its size is read, so the very first one gets 70001. A
    // number that isn't 0 stays, which gives a returning user the same records.
    if (uid == 0) uid = 70000 + static_cast<int64_t>(accounts.size());
    LoginAnswer answer;
    answer.uid = uid;
    answer.userId = *request->userId;
    // This depends on stored records and not on earlier logins: a player who has logged in twice
    // but saved nothing is still new.
    answer.isNewPlayer = records[uid].empty();
    answer.token = "secret-" + std::to_string(logins.size());
    logins[answer.token] = account;
    return Answer(answer);
  }

  std::string Versions(int64_t uid, const std::string& body) {
    GameFrame::VersionInfo answer;
    // Keys without a record are left out of the answer rather than given version 0.
    for (const std::string& key : KeysIn(body))
      if (records[uid].count(key)) answer.version[key] = records[uid][key].version;
    return Answer(answer);
  }
  std::string Get(int64_t uid, const std::string& body) {
    GameFrame::PlayerDataInfo answer;
    for (const std::string& key : KeysIn(body)) {
      if (!records[uid].count(key)) continue;
      answer.data[key] = records[uid][key].text;
      answer.version[key] = records[uid][key].version;
    }
    return Answer(answer);
  }
  std::string Update(int64_t uid, const std::string& body) {
    const auto request = Json::ToObject<GameFrame::RequestSendGameData>(body);
    if (!request) return Refuse(2);
    GameFrame::VersionInfo answer;
    for (const auto& [key, text] : request->Datas) {
      // A missing record is made here with version 0, so its first update answers 1 and the next
      // one 2, even if the text is the same.
      Record& record = records[uid][key];
      record.text = text;
      answer.version[key] = ++record.version;
    }
    return Answer(answer);
  }
  // The account gets the guest's number, and all that is stored there.
  std::string Bind(int64_t& uid, const std::string& body) {
    const auto request = Json::ToObject<GameFrame::CutoverLoginData>(body);
    // The guest is looked up under channel "0" and its number has to agree: with "0:device" at
    // 70001, only a request that names both device and 70001 goes through.
    if (!request || accounts["0:" + request->guestUserId] != request->guestUid) return Refuse(3);
    // Records under the account's former number stay in the map, but this account no longer leads
    // to them.
    uid = request->guestUid;
    return Answer(GameFrame::BindInfo{uid, request->userId});
  }
};

// The handlers share ownership of the state, so it lasts as long as any of them does.
DataResponder::DataResponder() : state_(std::make_shared<State>()) {
  for (const std::string path : {"/sys/nowTime", "/auth/login", "/data/private/version", "/data/private/get",
                                 "/data/private/update", "/data/bind", "/data/unique/nick"})
    web.Answer(kBase + path, [state = state_, path](const WebServer::Request& request) {
      const std::lock_guard lock(state->mutex);
      WebServer::Reply reply{.body = state->Carry(path, request)};
      // Faults go by the path without the /mini-data prefix, such as "/auth/login". A path without
      // a delay gets 0 here.
      reply.delaySeconds = state->delays[path];
      // The work is done by now, so the game gets no byte of the body although its update is
      // stored. Erasing the path limits this to one answer.
      if (state->lost.erase(path)) reply.closeAfter = 0;
      return reply;
    });
}

int64_t DataResponder::NumberOf(const std::string& account) const {
  const std::lock_guard lock(state_->mutex);
  const auto found = state_->accounts.find(account);
  return found == state_->accounts.end() ? 0 : found->second;
}
// Hands out a copy made under the lock, which later requests don't change. An unknown number gives
// an empty map.
DataResponder::Records DataResponder::RecordsOf(int64_t uid) const {
  const std::lock_guard lock(state_->mutex);
  return state_->records[uid];
}
// Raises the version just as an update by the game would, so the game can find a record newer than
// its own.
void DataResponder::Change(int64_t uid, const std::string& key, const std::string& text) {
  const std::lock_guard lock(state_->mutex);
  Record& record = state_->records[uid][key];
  record.text = text;
  ++record.version;
}
void DataResponder::ForgetLogins() {
  const std::lock_guard lock(state_->mutex);
  state_->logins.clear();
}
void DataResponder::Delay(const std::string& path, double seconds) {
  const std::lock_guard lock(state_->mutex);
  state_->delays[path] = seconds;
}
void DataResponder::LoseAnswer(const std::string& path) {
  const std::lock_guard lock(state_->mutex);
  state_->lost.insert(path);
}
