#include "game/config/tables/music_tables.h"

#include <algorithm>
#include <charconv>

#include "game/config/tables/game_define.h"

namespace Proj_Pvlo {

int MusicTables::GetKeyArrangeId(int normalId, float screenRatio) const {
  int id = normalId;
  if (GameDefine::PlayMode() == GamePlayMode::FreePianoPlay) id = 99;
  if (GameDefine::PlayMode() == GamePlayMode::DrumSetPlay) id = 100;
  // Compared as 32-bit numbers: 1920 x 1080 is exactly as wide as the limit then.
  const bool narrow = screenRatio < 1.7777778f;
  return narrow ? id + 1000 : id;
}

std::vector<int> KeysOf(const KeyArrangeConfig& arrangement) {
  std::vector<int> keys;
  const std::string& text = arrangement.keyArranges;
  const char *at = text.data(), *const end = at + text.size();
  while (at <= end) {
    const char* const stop = std::find(at, end, ';');
    std::from_chars(at, stop, keys.emplace_back(0));
    at = stop + 1;
  }
  return keys;
}

}  // namespace Proj_Pvlo
