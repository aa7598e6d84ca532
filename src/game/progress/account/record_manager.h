#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "framework/core/data/json.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/storage/data_manager.h"
#include "framework/core/text/game_frame_exception.h"
#include "game/progress/account/player_time.h"

namespace Proj_Pvlo {

// Nothing is stored before the player has entered the game: what was loaded stays as it is.
bool IsPlayerRecordOpen();
// Everything that the player owns and has reached, and the preferences, to the disk.
void SavePlayer();

// One of the player's managers; raises when the game has none.
template <class Manager>
Manager& Data() {
  if (auto* manager = GameFrame::DataManagerPool::Instance().GetModel<Manager>()) return *manager;
  throw GameFrame::GameFrameException(std::string("There is no ") + Manager::ClassName + " yet.");
}

// Base of records that change as time passes.
struct TimedRecord {
  int64_t saveTimestamp = -1;    // up to when its time has been counted, see PlayerTime
  bool isUniversalTime = false;  // earlier records say it by the device's local date
  GF_RECORD(saveTimestamp, isUniversalTime)

  int64_t Counted() const;
  void NoteCounted(const PlayerTime& time);
};

// A data manager that keeps one record, a struct with GF_RECORD.
template <class Record>
class RecordManager : public GameFrame::DataManagerBase {
 public:
  void OnInit() override { UpdataData(); }
  void OnRelease() override { time_.Stop(); }
  void OnSave() override {
    if (!IsPlayerRecordOpen()) return;
    Collect();
    if constexpr (isTimed) userData.NoteCounted(time_);
    SaveLocalData(GameFrame::Tools::Json::ToJson(userData));
  }
  void UpdateDataCallBack(const std::string& text) override {
    OnRelease();
    auto stored = GameFrame::Tools::Json::ToObject<Record>(text);
    userData = stored ? std::move(*stored) : NewRecord();
    Install();
  }

  Record userData;

 protected:
  virtual Record NewRecord() { return Record(); }
  virtual void Install() {}  // the record has arrived
  virtual void Collect() {}  // it is about to be stored

  // For Install: tells each second as it passes, and first those since a timed record was stored.
  void CountTime(PlayerTime::Pass pass) {
    if constexpr (isTimed)
      time_.Start(userData.Counted(), std::move(pass));
    else
      time_.Start(-1, std::move(pass));
  }

 private:
  static constexpr bool isTimed = std::derived_from<Record, TimedRecord>;
  PlayerTime time_;
};

// One entry for each row of a table: the stored ones in their order, without those that the table has no
// longer, then fresh ones, which `make` makes of a row.
template <class Data, class Table, class Make>
GameFrame::OrderedMap<int, Data> MatchRows(const std::vector<Data>& stored, int Data::*id, const Table& table,
                                           Make make) {
  GameFrame::OrderedMap<int, Data> entries;
  for (const Data& data : stored)
    if (table.ContainsKey(data.*id)) entries.Add(data.*id, data);
  for (const auto& [key, row] : table) {
    if (entries.ContainsKey(key)) continue;
    Data data = make(row);
    data.*id = key;
    entries.Add(key, std::move(data));
  }
  return entries;
}

// The entries worth storing.
template <class Data, class Keep>
std::vector<Data> ListRows(const GameFrame::OrderedMap<int, Data>& entries, Keep keep) {
  std::vector<Data> list;
  for (const auto& [key, data] : entries)
    if (keep(data)) list.push_back(data);
  return list;
}
template <class Data>
std::vector<Data> ListRows(const GameFrame::OrderedMap<int, Data>& entries) {
  return ListRows(entries, [](const Data&) { return true; });
}

}  // namespace Proj_Pvlo
