#include "game/config/tables/config_mgr.h"

#include "framework/core/text/clog.h"
#include "game/config/tables/config_checks.h"
#include "game/config/tables/read_table.h"

namespace Proj_Pvlo {

namespace {

void ReadAll(ConfigMgr& tables, const TableReader& read) {
  ReadTables(static_cast<MusicTables&>(tables), read);
  ReadTables(static_cast<ItemTables&>(tables), read);
  ReadActivityTables(tables, read);
  ReadTables(static_cast<SystemTables&>(tables), read);
}

}  // namespace

ConfigMgr& ConfigMgr::Instance() {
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

void ConfigMgr::Load() {
  ReadAll(*this, {});
  CheckTables(*this);
}

void ConfigMgr::ReplaceTable(const std::string& name, const std::string& text) {
  using GameFrame::ConfigRead;
  const auto shipped = ConfigRead::configRes;
  ConfigRead::configRes = [=](const std::string& table) {
    return table == name ? std::optional(text) : shipped(table);
  };
  try {
    ConfigMgr changed;
    changed.Load();
    *this = std::move(changed);
  } catch (const std::exception& error) {
    ConfigRead::configRes = shipped;
    GameFrame::CLog::Error("The shipped table " + name + " stays in force: " + error.what());
  }
}

std::vector<TableFault> TryTables() {
  ConfigMgr tables;
  ReadAll(tables, {});
  return FindFaults(tables);
}

std::vector<TableShape> TableShapes() {
  ConfigMgr none;
  std::vector<TableShape> shapes;
  ReadAll(none, TableReader(shapes));
  return shapes;
}

}  // namespace Proj_Pvlo
