/*
 * Fills ItemTables, pairing each table name with the member that receives it. The names are plain
 * strings, so the compiler can't tell when one no longer matches its data.
 */
#include "game/config/tables/item_tables.h"
#include "game/config/tables/read_table.h"

namespace Proj_Pvlo {

void ReadTables(ItemTables& tables, const TableReader& read) {
  read("GameItemConfig", tables.dicGameItem);
  read("GameProductConfig", tables.dicGameProduct);
  read("ProductChannelConfig", tables.dicProductChannel);
  read("GameRewardConfig", tables.dicGameReward);
  read("VIPConfig", tables.dicVIP);
  // A lone record goes through the same call as the tables, so TableReader has to accept both
  // shapes.
  read("FunctionOpenConfig", tables.functionOpenConfig);
  read("SkinSceneConfig", tables.dicSkinScene);
  read("SkinQualityConfig", tables.dicSkinQuality);
  read("UserLevelConfig", tables.dicUserLevel);
  read("UserIconConfig", tables.dicUserIcon);
  read("UserIconFrameConfig", tables.dicUserIconFrame);
  read("UserRecordConfig", tables.dicUserRecord);
}

}  // namespace Proj_Pvlo
