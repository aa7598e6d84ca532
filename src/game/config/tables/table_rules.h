#pragma once

#include <string>
#include <vector>

#include "game/config/tables/config_checks.h"
#include "game/config/tables/table.h"

namespace Proj_Pvlo {
struct ItemTables;
struct MusicTables;
struct SettingConfig;
}  // namespace Proj_Pvlo

// What the checks of the tables are made of.
namespace Proj_Pvlo::TableRules {

using Faults = std::vector<TableFault>;

// The row that is being checked.
struct Row {
  Faults& faults;
  const char* table;
  int id;

  // The game can't run when the rule is broken. Answers whether it is kept.
  bool Need(bool isKept, const char* column, const std::string& why) const;
  // It can, but something will be missing or odd.
  bool Want(bool isKept, const char* column, const std::string& why) const;
};

// Ids run 1, 2, 3 … : code reaches the next row by adding 1.
template <class T>
void NeedConsecutive(Faults& faults, const char* name, const Table<T>& table) {
  int next = 1;
  for (const auto& [id, row] : table)
    if (!Row{faults, name, id}.Need(id == next++, "id", "ids must count up from 1 without gaps")) return;
}

// Songs, levels, how they are played and graded.
void CheckSongs(const MusicTables& tables, const SettingConfig& setting, Faults& faults);
// Items, products, skins, profile.
void CheckShop(const ItemTables& tables, const SettingConfig& setting, Faults& faults);
// Tasks, ladders, rewards.
void CheckActivities(const ConfigMgr& tables, Faults& faults);

}  // namespace Proj_Pvlo::TableRules
