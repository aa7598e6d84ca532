#pragma once

#include <filesystem>

namespace pack {

class Output;

// Compiles content/songs. Recordings become media, the note files of all levels one archive,
// "LevelConfig.zip".
void PackSongs(const std::filesystem::path& songs, const std::filesystem::path& cache, Output& out);

}  // namespace pack
