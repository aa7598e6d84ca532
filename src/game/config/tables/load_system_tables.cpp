/*
 * Fills SystemTables from named tables, then converts the sound volumes in place.
 */
#include "game/config/tables/read_table.h"
#include "game/config/tables/system_tables.h"

namespace Proj_Pvlo {

void ReadTables(SystemTables& tables, const TableReader& read) {
  read("EffectConfig", tables.dicEffect);
  read("AudioConfig", tables.dicAudio);
  read("VideoBtnConfig", tables.dicVideoBtn);
  read("LoadingTipConfig", tables.dicLoadingTip);
  read("GuideConfig", tables.dicGuide);
  read("ChannelConfig", tables.dicChannel);
  read("ChannelProcedureConfig", tables.dicChannelProcedure);
  read("SettingConfig", tables.settingConfig);
  // Gives a row type but no destination, as no member of SystemTables takes these rows.
  read.Elsewhere<OnlineConfig>("OnlineConfig");
  // Has to follow the read of AudioConfig and run once per read, since a second pass would divide
  // the same rows again.
  for (auto& [id, sound] : tables.dicAudio) sound.Vol /= 100;  // written in percent
}

}  // namespace Proj_Pvlo
