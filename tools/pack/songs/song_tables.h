#pragma once

#include <filesystem>
#include <vector>

#include "pack/songs/song.h"

namespace pack {

class Tables;

// The rows of MusicConfig, LevelConfig and LevelMusicStatisticConfig, and the songs' titles and composers.
void AddSongTables(const std::filesystem::path& songsJson, const std::vector<SongMeta>& songs,
                   const std::vector<CompiledSong>& compiled, Tables& tables);

}  // namespace pack
