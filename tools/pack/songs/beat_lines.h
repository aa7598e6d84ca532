#pragma once

namespace pack {

class Score;

// The lines that pass with the beat of a piece. Their pace never changes, that of a piece may: they fit the
// part of it that holds most notes.
struct BeatLines {
  int BPM = 0;  // lines a minute × 1000
  int offsetMs =
      0;  // a line passes so long before the level's clock starts, and others at every beat from it
};
BeatLines FindBeatLines(const Score& score);

}  // namespace pack
