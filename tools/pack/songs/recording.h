#pragma once

#include <filesystem>

namespace pack {

class Score;

// Plays the tune on the sound font into an ogg file, on the notes' clock and as loud as the other songs.
// A recording of the same tune stays untouched. Answers its loudness in LUFS.
double Record(const Score& score, const std::filesystem::path& oggFile);

}  // namespace pack
