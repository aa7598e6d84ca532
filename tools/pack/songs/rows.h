#pragma once

#include <string>

namespace pack {

struct Chart;
class Score;

// The level's note file: every tone of the piece is one row, judged or sounding by itself.
std::string NoteRows(const Score& score, const Chart& chart);

}  // namespace pack
