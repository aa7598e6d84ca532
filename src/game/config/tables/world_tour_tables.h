/*
 * Keeps the stages of the world tour by id, each with a list of whole numbers in musicId instead
 * of a single one.
 */
#pragma once

#include <vector>

#include "framework/core/data/base_config.h"
#include "game/config/tables/table.h"

namespace Proj_Pvlo {

struct WorldTourConfig : GameFrame::BaseConfig {
  int id = 0;
  std::vector<int> musicId;
  GF_RECORD(id, musicId)
  int UniqueID() const { return id; }
};

// The stages of the world tour.
struct WorldTourTables {
  static WorldTourTables& Instance();

  Table<WorldTourConfig> dicWorldTour;
};

}  // namespace Proj_Pvlo
