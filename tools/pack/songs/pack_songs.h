#pragma once

#include <filesystem>

namespace pack {

class Kit;
class Output;
class Tables;

// Compiles content/songs. Recordings and covers become media, the note files of all levels one archive,
// "LevelConfig.zip"; the tables get the songs' rows and titles.
void PackSongs(const std::filesystem::path& songs, const std::filesystem::path& cache, const Kit& kit,
               Tables& tables, Output& out);

}  // namespace pack
