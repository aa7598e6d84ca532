#include "game/play/level/scene/key_places.h"

#include <algorithm>

#include "game/config/tables/music_tables.h"

namespace Proj_Pvlo::Level {

std::vector<KeyPlace> PlaceKeys(const KeyArrangeConfig& arrangement, float spacing, bool isKeyboard) {
  const std::vector<int> keys = KeysOf(arrangement);
  const auto whites = static_cast<float>(keys.size() - std::count(keys.begin(), keys.end(), 0));
  std::vector<KeyPlace> places;
  float next = -spacing * (whites - 1) / 2;  // where the next white key stands
  for (size_t i = 0; i < keys.size(); ++i) {
    const int number = static_cast<int>(i) + 1;
    if (keys[i] == 0) {
      if (isKeyboard) places.push_back({number, false, next - spacing / 2});
      continue;
    }
    places.push_back({number, true, next});
    next += spacing;
  }
  return places;
}

}  // namespace Proj_Pvlo::Level
