/*
 * Turns songs and their compiled levels into the rows of three tables and the texts they refer to.
 * songs and compiled run side by side, so entry i of one must belong to entry i of the other. The
 * rows of all songs are gathered first and handed over once per table; each carries the line of
 * its song's entry in the JSON file.
 */
#include "pack/songs/song_tables.h"

#include <nlohmann/json.hpp>

#include "pack/tables.h"

namespace pack {
namespace {

using Row = nlohmann::ordered_json;

constexpr int kDrawWeight = 10;
constexpr int kDelayMs = 2000;  // from the last note to the result
constexpr int kFadeMs = 0;      // every piece ends by itself

// Title and author hold keys, not words. They must be spelt as in AddSongTables, which adds the
// texts: song 7 has "Music.7.Title" in both places.
Row MusicRow(const SongMeta& song, const CompiledSong& compiled, int place) {
  const std::string key = "Music." + std::to_string(song.id);
  return {{"id", song.id},
          {"title", key + ".Title"},
          {"author", key + ".Author"},
          {"post", song.cover + ".png"},
          {"BGMName", compiled.recording},
          {"musicTags", song.tags},
          {"lockParams", song.lock},
          {"weights", {kDrawWeight}},
          {"layoutOrder", place},
          {"lineTimeOffset", compiled.beatLines.offsetMs},
          {"BPM", compiled.beatLines.BPM},
          {"beats", compiled.beatLines.beats}};
}

// difficultId starts at 1, also for the learning level, so the index below is valid even with a
// single number. Levels in other ways to play show the number of the same difficulty.
Row LevelRow(const SongMeta& song, const CompiledLevel& level) {
  return {{"id", level.id},
          {"levelPlayName", level.levelPlayName},
          {"playMode", level.playMode},
          {"keyArrangeId", level.keyArrangeId},
          {"levelMusicId", song.id},
          {"difficultId", level.difficultId},
          {"difficultLevel", song.difficultLevel[level.difficultId - 1]},
          {"delayTime", kDelayMs},
          {"downTime", kFadeMs}};
}

}  // namespace

void AddSongTables(const std::filesystem::path& songsJson, const std::vector<SongMeta>& songs,
                   const std::vector<CompiledSong>& compiled, Tables& tables) {
  std::vector<TableRow> music, levels, statistics;
  for (size_t i = 0; i < songs.size(); ++i) {
    const auto written = [&](const Row& row) { return TableRow{row.dump(), songsJson, songs[i].line}; };
    // The place counts from 1, in the order of the song list.
    music.push_back(written(MusicRow(songs[i], compiled[i], static_cast<int>(i) + 1)));
    for (const CompiledLevel& level : compiled[i].levels) {
      levels.push_back(written(LevelRow(songs[i], level)));
      statistics.push_back(
          written({{"id", level.id}, {"toneCount", level.toneCount}, {"levelTime", level.levelTime}}));
    }
    const std::string key = "Music." + std::to_string(songs[i].id);
    tables.AddText(key + ".Title", songs[i].title);
    tables.AddText(key + ".Author", songs[i].author);
  }
  tables.AddRows("MusicConfig", std::move(music));
  tables.AddRows("LevelConfig", std::move(levels));
  tables.AddRows("LevelMusicStatisticConfig", std::move(statistics));
}

}  // namespace pack
