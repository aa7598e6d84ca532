#pragma once

#include <set>
#include <string>
#include <utility>

#include "game/config/tables/activity_tables.h"
#include "game/config/tables/break_level_tables.h"
#include "game/config/tables/daily_task_tables.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/reward_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/config/tables/week_task_tables.h"
#include "game/config/tables/world_tour_tables.h"

namespace Proj_Pvlo {

// All tables of the game. Who reads some of them includes only the header of their subject:
//
//   MusicTables::Instance().dicLevel.Find(id)
class ConfigMgr : public MusicTables,
                  public ItemTables,
                  public SystemTables,
                  public ActivityTables,
                  public WorldTourTables,
                  public DailyTaskTables,
                  public WeekTaskTables,
                  public BreakLevelTables,
                  public RewardTables {
 public:
  template <class Row>
  using Table = Proj_Pvlo::Table<Row>;

  static ConfigMgr& Instance();

  // From ConfigRead. Throws GameFrameException naming table, row and column when the game can't run with
  // them. A release build leaves the faulty row out instead, as long as others remain.
  void Load();
  // Takes a table from the back end in place of the shipped one, unless the game can't run with it.
  void ReplaceTable(const std::string& name, const std::string& text);

 private:
  void Read();
  std::set<std::pair<std::string, int>> leftOut_;  // tables and ids of faulty rows
};

}  // namespace Proj_Pvlo
