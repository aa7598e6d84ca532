#pragma once

#include <vector>

namespace pack {

// How loud people hear a piece of sound, in LUFS (as broadcasters measure it, ITU-R BS.1770): pauses and soft
// endings don't count.
double Loudness(const std::vector<float>& sound);

constexpr double kSongLufs = -22;  // every song, recorded or played

}  // namespace pack
