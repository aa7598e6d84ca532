#pragma once

#include "pack/songs/chart.h"

namespace pack {

class Score;

// Levels on the twelve keys of an octave, where each tone lies on its own key.

// The tune itself, note by note; the song waits for each of them.
Chart MakeWaitingChart(const Score& score);
// The notes of a level in their true places.
Chart MakeShortKeysChart(const Score& score, int difficulty, int number);
// The tune with the chords under it: strong places are struck with several keys at once.
Chart MakeChordsChart(const Score& score, int difficulty, int number);

}  // namespace pack
