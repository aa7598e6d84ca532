#pragma once

#include <vector>

namespace pack {

class Score;

// The beats of a piece, which also pass as lines over the field. Pace and offset fit the part of it that
// holds most notes.
struct BeatLines {
  int BPM = 0;  // lines a minute × 1000
  int offsetMs =
      0;  // a line passes so long before the level's clock starts, and others at every beat from it
  std::vector<int> beats;  // each of them, in milliseconds on the level's clock
};
BeatLines FindBeatLines(const Score& score);

}  // namespace pack
