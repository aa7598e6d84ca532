#pragma once

#include <string>
#include <vector>

namespace pack {

struct Chart;
struct LevelTone;

// The level's note file: every tone of the piece is one row, judged or sounding by itself.
std::string NoteRows(const std::vector<LevelTone>& tones, const Chart& chart);

}  // namespace pack
