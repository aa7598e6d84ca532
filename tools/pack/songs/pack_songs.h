#pragma once

#include <filesystem>
#include <string>

namespace pack {

class Kit;
class Output;
class Tables;

// Compiles content/songs. Recordings and covers become media, the note files of all levels one archive,
// "LevelConfig.zip"; the tables get the songs' rows and titles. Answers a table
// of the levels to look at, when something about them has changed.
std::string PackSongs(const std::filesystem::path& songs, const std::filesystem::path& cache, const Kit& kit,
                      Tables& tables, Output& out);

}  // namespace pack
