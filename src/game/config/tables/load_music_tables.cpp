/*
 * Fills MusicTables by passing the reader each table name with its destination. A member without a
 * line here is left as it was, so GetKeyArrangeId and ChordArt depend on this list for what they
 * and their callers look up.
 */
#include "game/config/tables/music_tables.h"
#include "game/config/tables/read_table.h"

namespace Proj_Pvlo {

void ReadTables(MusicTables& tables, const TableReader& read) {
  read("MusicConfig", tables.dicMusic);
  read("LevelConfig", tables.dicLevel);
  read("PlayDifficultConfig", tables.dicPlayDifficult);
  read("GameModeConfig", tables.dicGameMode);
  read("MusicTagConfig", tables.dicMusicTag);
  read("LevelMusicStatisticConfig", tables.dicLevelMusicStatistic);
  read("HitConfig", tables.dicHit);
  read("SettleScoreConfig", tables.dicSettleScore);
  read("PlayRateConfig", tables.dicPlayRate);
  read("KeyArrangeConfig", tables.dicKeyArrange);
  read("FreePlayKeyConfig", tables.dicFreePlayKey);
  read("NoLineNoKeyArtConfig", tables.dicNoLineNoKeyArt);
  read("AudioSourceConfig", tables.dicAudioSource);
}

}  // namespace Proj_Pvlo
