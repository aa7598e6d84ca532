/*
 * Fills the one object that holds the game's tables and swaps single tables later. Load reads and
 * checks until the tables pass; in a release build it drops one faulty row for each failed pass.
 * ReplaceTable puts a new text in front of ConfigRead::configRes, tries it on a separate ConfigMgr
 * and takes that over if it passes. ReadAll serves real reading, TryTables and TableShapes alike;
 * the TableReader it gets makes the difference.
 */
#include "game/config/tables/config_mgr.h"

#include <algorithm>

#include "framework/core/storage/global_data.h"
#include "framework/core/text/clog.h"
#include "game/config/tables/config_checks.h"
#include "game/config/tables/read_table.h"

namespace Proj_Pvlo {

namespace {

void ReadAll(ConfigMgr& tables, const TableReader& read) {
  // The casts pick the ReadTables overload for one base, as a ConfigMgr would fit several.
  ReadTables(static_cast<MusicTables&>(tables), read);
  ReadTables(static_cast<ItemTables&>(tables), read);
  ReadActivityTables(tables, read);
  ReadTables(static_cast<SystemTables&>(tables), read);
}

// Reads just the key of a text, which is enough to tell whether it is there.
struct TextRow : GameFrame::BaseConfig {
  std::string id;
  GF_RECORD(id)
  const std::string& UniqueID() const { return id; }
};

// Texts are read elsewhere. A table that lacks some would show their keys.
void CheckTexts(const std::string& name, const std::string& shipped, const std::string& text) {
  using GameFrame::ConfigRead;
  const auto before = ConfigRead::readConfigB<TextRow>(name, shipped);
  const auto after = ConfigRead::readConfigB<TextRow>(name, text);
  if (!before || !after) throw GameFrame::GameFrameException("it can't be read");
  for (const auto& [id, row] : *before)
    if (!after->ContainsKey(id)) throw GameFrame::GameFrameException("the text " + id + " is missing");
}

void TellMissingTexts(const std::vector<TableReader::TextUse>& uses) {
  const auto texts = GameFrame::ConfigRead::readConfig<TextRow>("LanguageConfig");
  if (!texts) return;
  for (const auto& [table, id, column, key] : uses)
    if (!texts->ContainsKey(key))
      GameFrame::CLog::Error(
          TableFault{table, id, column, "there is no text " + key + ", the key will show", false}.ToText());
}

bool IsRead(const std::string& table) {
  const auto shapes = TableShapes();
  return std::any_of(shapes.begin(), shapes.end(), [&](const auto& shape) { return shape.name == table; });
}

}  // namespace

ConfigMgr& ConfigMgr::Instance() {
  // Built at the first call; the Instance methods below return this object as one of its bases.
  static ConfigMgr instance;
  return instance;
}

// One object holds them all.
MusicTables& MusicTables::Instance() {
  return ConfigMgr::Instance();
}
ItemTables& ItemTables::Instance() {
  return ConfigMgr::Instance();
}
SystemTables& SystemTables::Instance() {
  return ConfigMgr::Instance();
}
ActivityTables& ActivityTables::Instance() {
  return ConfigMgr::Instance();
}
WorldTourTables& WorldTourTables::Instance() {
  return ConfigMgr::Instance();
}
DailyTaskTables& DailyTaskTables::Instance() {
  return ConfigMgr::Instance();
}
WeekTaskTables& WeekTaskTables::Instance() {
  return ConfigMgr::Instance();
}
BreakLevelTables& BreakLevelTables::Instance() {
  return ConfigMgr::Instance();
}
RewardTables& RewardTables::Instance() {
  return ConfigMgr::Instance();
}

void ConfigMgr::Read() {
  std::vector<TableReader::TextUse> texts;
  ReadAll(*this, TableReader(leftOut_, &texts));
  // Throws on a harmful fault, so missing texts are told just for tables that passed.
  CheckTables(*this);
  TellMissingTexts(texts);
}

void ConfigMgr::Load() {
  leftOut_.clear();
  while (true) {
    try {
      return Read();
    } catch (const FaultyRow& fault) {
      // The loop ends because a failed pass must add a new row to leftOut_. If the same table and
      // id fail again, leaving the row out didn't help and the fault goes to the caller. Outside a
      // release build the first fault does so.
      const bool isNew = leftOut_.insert({fault.table, fault.id}).second;
      if (!isNew || !GameFrame::GlobalData::IsReleaseVersion()) throw;
      GameFrame::CLog::Error(std::string("A row is left out. ") + fault.what());
    }
  }
}

void ConfigMgr::ReplaceTable(const std::string& name, const std::string& text) {
  using GameFrame::ConfigRead;
  const auto shipped = ConfigRead::configRes;
  const auto shippedText = shipped(name);
  // Copies shipped, name and text, since the function outlives this call. shipped may itself be
  // such a function from an earlier replacement, which therefore stays in force.
  ConfigRead::configRes = [=](const std::string& table) {
    return table == name ? std::optional(text) : shipped(table);
  };
  try {
    if (!IsRead(name)) {
      if (!shippedText) throw GameFrame::GameFrameException("nobody reads a table of this name");
      return CheckTexts(name, *shippedText, text);
    }
    // Reading into a second object leaves the current tables untouched if it throws. Rows already
    // left out stay out, but no new ones are dropped: one harmful fault refuses the whole table.
    ConfigMgr changed;
    changed.leftOut_ = leftOut_;
    changed.Read();
    *this = std::move(changed);
  } catch (const std::exception& error) {
    ConfigRead::configRes = shipped;
    GameFrame::CLog::Error("The shipped table " + name + " stays in force: " + error.what());
  }
}

std::vector<TableFault> TryTables() {
  ConfigMgr tables;
  // No row is left out here, and the mending in FindFaults touches just this local object.
  ReadAll(tables, TableReader(TableReader::Rows()));
  return FindFaults(tables);
}

std::vector<TableShape> TableShapes() {
  ConfigMgr none;
  std::vector<TableShape> shapes;
  ReadAll(none, TableReader(shapes));
  return shapes;
}

}  // namespace Proj_Pvlo
