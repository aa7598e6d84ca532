#include "game/config/tables/config_mgr.h"
#include "game/config/tables/read_table.h"

namespace Proj_Pvlo {

void LoadItemTables(ConfigMgr& tables) {
  Read("GameItemConfig", tables.dicGameItem);
  Read("GameProductConfig", tables.dicGameProduct);
  Read("ProductChannelConfig", tables.dicProductChannel);
  Read("GameRewardConfig", tables.dicGameReward);
  Read("VIPConfig", tables.dicVIP);
  ReadOne("FunctionOpenConfig", tables.functionOpenConfig);
  Read("SkinSceneConfig", tables.dicSkinScene);
  Read("SkinQualityConfig", tables.dicSkinQuality);
  Read("UserLevelConfig", tables.dicUserLevel);
  Read("UserIconConfig", tables.dicUserIcon);
  Read("UserIconFrameConfig", tables.dicUserIconFrame);
  Read("UserRecordConfig", tables.dicUserRecord);
}

}  // namespace Proj_Pvlo
