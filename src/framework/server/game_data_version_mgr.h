#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "framework/core/events/message.h"
#include "framework/core/storage/data_manager.h"
#include "framework/server/http_protocol.h"

namespace GameFrame {

// Keeps the player's records here and on the server the same. They travel together always, so that there is
// one whole state everywhere: the one stored last on the server. After a login it comes from there if
// anything in it is newer than what this device knows. Otherwise ours is stored there with the next save, as
// with every one that follows.
class GameDataVersionMgr {
 public:
  GameDataVersionMgr();
  static GameDataVersionMgr& Instance();
  static void Dispose();

  // After a login. "GF_LoginSynDataOver" follows, or HttpFailed.
  void UserLogin(int64_t uid);
  void Leave();  // the login is over: nothing more is sent
  // Asks the server once more who has the newest state. Due after anything has gone wrong.
  void Synchronize();
  bool IsSynchronizeDue() const { return isDue_; }

  // Answers false while the player is inside and must not lose the ground under their feet. A state from
  // elsewhere waits then, until somebody calls TakeOver.
  static inline std::function<bool()> mayReplace;
  bool IsStateWaiting() const { return waiting_ != nullptr; }
  void TakeOver();

  void ReceiveServerVersions(const DataVersions& versions);
  void ReceivePlayerData(const PlayerDataInfo& answer);
  void ApplyUploadedVersions(const DataVersions& versions);

 private:
  // Goes with each state: who has stored it, as which of his, and of how many records. An answer that got
  // lost costs nothing then, and half a state is known for one.
  struct Mark {
    std::string device;
    int64_t save = 0;
    uint32_t records = 0;
    GF_RECORD(device, save, records)
  };
  struct Known {
    Mark mark;
    DataVersions version;
    GF_RECORD(mark, version)
  };
  int64_t Rise(const DataVersions& versions, const std::string& key) const;
  bool IsOurs(const Mark& mark, const DataVersions& versions) const;
  void BeginAnew();
  void Replace(DataTexts texts);
  void MoveIn(DataTexts texts);
  void KeepKnown();
  void Follow();
  void Upload(const DataTexts& texts);

  std::string uid_;
  Known known_;              // about this player's state on the server
  int64_t lastContact_ = 0;  // ms since 1970
  bool isAsking_ = false, isDue_ = false;
  std::function<void()> waiting_;
  engine::Subscription failures_;
};

namespace Msg {
// This device's state and the server's are one.
inline constexpr Message<> GF_LoginSynDataOver{"GF_LoginSynDataOver"};
}  // namespace Msg

}  // namespace GameFrame
