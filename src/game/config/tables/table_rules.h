#pragma once

#include <string>

#include "game/config/tables/config_mgr.h"

// What the checks of the tables are made of.
namespace Proj_Pvlo::TableRules {

// The row that is being checked.
struct Row {
  const char* table;
  int id;

  // Throws when the rule is broken.
  void Need(bool isKept, const char* column, const std::string& why) const;
};

// Ids run 1, 2, 3 … : code reaches the next row by adding 1.
template <class T>
void NeedConsecutive(const char* name, const ConfigMgr::Table<T>& table) {
  int next = 1;
  for (const auto& [id, row] : table)
    Row{name, id}.Need(id == next++, "id", "ids must count up from 1 without gaps");
}

void CheckSongs(const ConfigMgr& tables);       // songs, levels, how they are played and graded
void CheckShop(const ConfigMgr& tables);        // items, products, skins, profile
void CheckActivities(const ConfigMgr& tables);  // tasks, ladders, rewards
void Mend(ConfigMgr& tables);

}  // namespace Proj_Pvlo::TableRules
