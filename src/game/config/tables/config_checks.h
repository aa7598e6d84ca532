#pragma once

namespace Proj_Pvlo {

class ConfigMgr;

// Finds rows that would crash the game, hang it or cheat the player. Throws GameFrameException naming table,
// row and column of the first one; smaller faults are mended and logged.
void CheckTables(ConfigMgr& tables);

}  // namespace Proj_Pvlo
