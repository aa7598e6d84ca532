#pragma once

#include <string>
#include <vector>

#include "framework/core/text/game_frame_exception.h"

namespace Proj_Pvlo {

class ConfigMgr;

// Something that is wrong with a row.
struct TableFault {
  std::string table;
  int id;
  std::string column, why;
  bool isHarmful;  // it would crash the game, hang it or cheat the player

  std::string ToText() const;
};

class FaultyRow : public GameFrame::GameFrameException {
 public:
  explicit FaultyRow(const TableFault& fault)
      : GameFrameException(fault.ToText()), table(fault.table), id(fault.id) {}
  const std::string table;
  const int id;
};

// All that breaks a rule. What does no harm is mended where it can be.
std::vector<TableFault> FindFaults(ConfigMgr& tables);
// Throws FaultyRow for the first harmful one and logs the others.
void CheckTables(ConfigMgr& tables);
// Reads the tables from ConfigRead as the game does at its start, but only to tell what is wrong with them.
std::vector<TableFault> TryTables();

}  // namespace Proj_Pvlo
