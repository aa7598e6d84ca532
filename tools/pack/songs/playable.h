#pragma once

#include <string>
#include <vector>

#include "pack/songs/chart.h"

namespace pack {

class Score;

// Part of the melody's notes that a player strikes or slides over, 0 to 1.
double MelodyCovered(const Score& score, const Chart& chart);

// What would spoil a level: notes that hands can't reach, too thick or too thin, silent stretches, unused
// tracks. Each entry names bar, second and what was expected.
std::vector<std::string> Unplayable(const Score& score, const Chart& chart);

}  // namespace pack
