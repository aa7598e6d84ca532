#include "game/config/tables/config_mgr.h"
#include "game/config/tables/read_table.h"

namespace Proj_Pvlo {

void LoadMusicTables(ConfigMgr& tables) {
  Read("MusicConfig", tables.dicMusic);
  Read("LevelConfig", tables.dicLevel);
  Read("PlayDifficultConfig", tables.dicPlayDifficult);
  Read("GameModeConfig", tables.dicGameMode);
  Read("MusicTagConfig", tables.dicMusicTag);
  Read("LevelMusicStatisticConfig", tables.dicLevelMusicStatistic);
  Read("HitConfig", tables.dicHit);
  Read("SettleScoreConfig", tables.dicSettleScore);
  Read("PlayRateConfig", tables.dicPlayRate);
  Read("KeyArrangeConfig", tables.dicKeyArrange);
  Read("FreePlayKeyConfig", tables.dicFreePlayKey);
  Read("NoLineNoKeyArtConfig", tables.dicNoLineNoKeyArt);
  Read("AudioSourceConfig", tables.dicAudioSource);
}

}  // namespace Proj_Pvlo
