#pragma once

#include <string>
#include <utility>

#include "framework/core/data/config_read.h"
#include "framework/core/data/ordered_map.h"
#include "framework/core/text/game_frame_exception.h"

namespace Proj_Pvlo {

class ConfigMgr;

// Each in a file of its own: reading so many kinds of rows takes long to compile.
void LoadMusicTables(ConfigMgr& tables);
void LoadItemTables(ConfigMgr& tables);
void LoadActivityTables(ConfigMgr& tables);
void LoadSystemTables(ConfigMgr& tables);

[[noreturn]] inline void RaiseMissing(const char* table) {
  throw GameFrame::GameFrameException(std::string("The table '") + table + "' is missing or can't be read.");
}

// The table's name is that of its row class.
template <class Row>
void Read(const char* name, GameFrame::OrderedMap<int, Row>& table) {
  auto rows = GameFrame::ConfigRead::readConfig<Row>(name);
  if (!rows || rows->empty()) RaiseMissing(name);
  table = std::move(*rows);
}
template <class Row>
void ReadOne(const char* name, Row& row) {
  auto first = GameFrame::ConfigRead::readConfigV<Row>(name);
  if (!first) RaiseMissing(name);
  row = std::move(*first);
}

}  // namespace Proj_Pvlo
