#include "game/config/tables/config_mgr.h"
#include "game/config/tables/read_table.h"

namespace Proj_Pvlo {

void LoadSystemTables(ConfigMgr& tables) {
  Read("EffectConfig", tables.dicEffect);
  Read("AudioConfig", tables.dicAudio);
  Read("VideoBtnConfig", tables.dicVideoBtn);
  Read("LoadingTipConfig", tables.dicLoadingTip);
  Read("GuideConfig", tables.dicGuide);
  Read("ChannelConfig", tables.dicChannel);
  Read("ChannelProcedureConfig", tables.dicChannelProcedure);
  ReadOne("SettingConfig", tables.settingConfig);
}

}  // namespace Proj_Pvlo
