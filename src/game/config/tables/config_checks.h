#pragma once

#include <string>
#include <vector>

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

// All that breaks a rule. What does no harm is mended where it can be.
std::vector<TableFault> FindFaults(ConfigMgr& tables);
// Throws GameFrameException for the first harmful one and logs the others.
void CheckTables(ConfigMgr& tables);
// Reads the tables from ConfigRead as the game does at its start, but only to tell what is wrong with them.
std::vector<TableFault> TryTables();

}  // namespace Proj_Pvlo
