#pragma once

#include <vector>

namespace pack {

class Score;

struct MelodyNote {
  int note = 0;  // of the score
  int tick = 0;
  int ticks = 0;
  int pitch = 0;
  double ms = 0;
  double endMs = 0;
  double weight = 0;  // how much a player would miss it
};

// The line a listener sings: the melody voice's upper notes and, where that rests for a bar, what sounds
// instead.
std::vector<MelodyNote> Melody(const Score& score);

}  // namespace pack
