#pragma once

#include <string>
#include <vector>

namespace pack {

struct Chart;
struct LevelTone;

// The level's note file: every tone of the piece is one row, judged or sounding by itself. Where a recording
// sounds, only the judged ones are needed.
std::string NoteRows(const std::vector<LevelTone>& tones, const Chart& chart, bool hasRecording = false);

}  // namespace pack
