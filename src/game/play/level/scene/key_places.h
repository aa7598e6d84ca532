#pragma once

#include <vector>

namespace Proj_Pvlo {
struct KeyArrangeConfig;
}

namespace Proj_Pvlo::Level {

// Where a key stands, from the middle of all.
struct KeyPlace {
  int number = 0;  // its place in the arrangement, from 1
  bool isWhite = true;
  float x = 0;
};

// The keys of an arrangement from left to right, neighbours `spacing` apart. On a keyboard that is for white
// keys, and the empty places are black keys between them; elsewhere there is no key at those.
std::vector<KeyPlace> PlaceKeys(const KeyArrangeConfig& arrangement, float spacing, bool isKeyboard);

}  // namespace Proj_Pvlo::Level
