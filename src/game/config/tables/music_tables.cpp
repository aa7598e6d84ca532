/*
 * Chooses the key arrangement and the look of chords for play, and splits an arrangement's column
 * into numbers.
 */
#include "game/config/tables/music_tables.h"

#include "engine/base/numbers.h"
#include "game/config/tables/game_define.h"

namespace Proj_Pvlo {

int MusicTables::GetKeyArrangeId(int normalId, float screenRatio) const {
  // The mode's own arrangement wins over the level's; 0 means it has none. Mode 99 on a 4:3
  // screen, about 1.33 wide, gives 1099, so narrow screens need rows numbered 1000 higher.
  const int own = GameDefine::Mode().keyArrangeId;
  const int id = own ? own : normalId;
  // Compared as 32-bit numbers: 1920 x 1080 is exactly as wide as the limit then.
  const bool narrow = screenRatio < 1.7777778f;
  return narrow ? id + 1000 : id;
}

const NoLineNoKeyArtConfig& MusicTables::ChordArt(int noteCount) const {
  // Static because the method returns a reference, which must outlive the call even when the table
  // is empty.
  static const NoLineNoKeyArtConfig kNone;
  if (const auto* row = dicNoLineNoKeyArt.Find(noteCount)) return *row;
  return dicNoLineNoKeyArt.empty() ? kNone : dicNoLineNoKeyArt.begin()->second;
}

std::vector<int> KeysOf(const KeyArrangeConfig& arrangement) {
  return engine::ToNumbers<int>(arrangement.keyArranges, ';');
}

}  // namespace Proj_Pvlo
