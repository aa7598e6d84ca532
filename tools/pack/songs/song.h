#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <vector>

#include "pack/songs/beat_lines.h"

// Tunes (ABC text) become levels: note rows in three difficulties and a recording.
namespace pack {

// One entry of content/songs/songs.json. Title and author by language: zh_cn, zh_tw, en, ja, ko.
struct SongMeta {
  int id = 0;
  int line = 0;                     // where its entry begins
  std::string abc;                  // file beside songs.json
  std::string cover;                // sprite
  int playMode = 1;                 // 7: its levels sound the recording, and touches add nothing
  std::vector<int> difficultLevel;  // shown number 1–10 of each level; a single one: the learning song
  std::vector<int> tags;            // of the table MusicTagConfig; 0: not listed
  std::vector<int> lock;            // how it is opened: the column lockParams of MusicConfig; empty: free
  std::map<std::string, std::string> title, author;
};

struct CompiledLevel {
  int id = 0;  // song × 10 + difficulty, 0 for learning; in other ways to play also mode × 10000
  int playMode = 1;
  int difficultId = 0;        // 1 easy, 2 normal, 3 hard
  int keyArrangeId = 0;       // 1 four tracks, 2 five tracks, 20 an octave
  std::string levelPlayName;  // the note file is "{levelPlayName}Config.bytes"
  int toneCount = 0;          // judged notes
  double density = 0;         // … a second
  std::string levelTime;      // "mm:ss"
};

struct CompiledSong {
  int id = 0;
  std::string recording;  // file name, e.g. "ode-to-joy.ogg"
  BeatLines beatLines;
  double loudness = 0;  // LUFS of its levels, played well
  std::vector<CompiledLevel> levels;
};

// All throw std::runtime_error naming file, line and what is expected.
std::vector<SongMeta> ReadSongs(const std::filesystem::path& songsJson);

// Writes note files, recording and a .stamp (the packer's own) into outFolder. What is up to date stays
// untouched.
CompiledSong CompileSong(const std::filesystem::path& abcFile, const SongMeta& song,
                         const std::filesystem::path& outFolder);

// Every song of songs.json, several at a time; the answer is in the file's order.
std::vector<CompiledSong> CompileSongs(const std::filesystem::path& songsJson,
                                       const std::filesystem::path& outFolder);

// For the eye: what each song's levels ask, and how loud they are.
std::string SongsText(const std::vector<SongMeta>& songs, const std::vector<CompiledSong>& compiled);

// The number that songs.json beside a tune gives to one of its levels; a usual one for a tune that isn't
// there.
int NumberOf(const std::filesystem::path& abcFile, int difficulty);

// One level for reading: its tracks bar by bar, or its note rows. difficulty 1–3, 0 = learning level. The
// play mode matters where it has levels of its own.
std::string ChartText(const std::filesystem::path& abcFile, int difficulty, int playMode = 1);
std::string ChartRows(const std::filesystem::path& abcFile, int difficulty, int playMode = 1);

class Score;
struct Chart;
Chart MakeChart(const std::filesystem::path& abcFile, const Score& score, int difficulty, int playMode);

}  // namespace pack
