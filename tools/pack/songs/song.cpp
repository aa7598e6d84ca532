#include "pack/songs/song.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "game/config/tables/play_modes.h"
#include "pack/parallel.h"
#include "pack/program.h"
#include "pack/songs/chart.h"
#include "pack/songs/level_sound.h"
#include "pack/songs/playable.h"
#include "pack/songs/recording.h"
#include "pack/songs/rows.h"
#include "pack/songs/score.h"
#include "pack/sounds/loudness.h"
#include "pack/tables.h"

namespace pack {

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(BeatLines, BPM, offsetMs, beats)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(CompiledLevel, id, playMode, difficultId, keyArrangeId, levelPlayName,
                                   toneCount, density, levelTime)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(CompiledSong, id, recording, levels, beatLines, loudness)

namespace {

constexpr const char* kLanguages[] = {"zh_cn", "zh_tw", "en", "ja", "ko"};

// Beside a song's files lies a stamp: what they were made from, and the answer given then.
class Stamp {
 public:
  Stamp(const std::filesystem::path& abcFile, const SongMeta& song, const std::filesystem::path& outFolder)
      : file_(outFolder / (abcFile.stem().string() + ".stamp")), folder_(outFolder) {
    made_ =
        ContentHash(ReadFile(abcFile) + std::to_string(song.id) + nlohmann::json(song.difficultLevel).dump() +
                    std::to_string(song.playMode) + PACK_SONG_CODE);
  }

  // Answers whether all is still there and up to date.
  bool Read(CompiledSong& song) const {
    if (!std::filesystem::exists(file_)) return false;
    const nlohmann::json stamp = nlohmann::json::parse(ReadFile(file_), nullptr, false);
    if (!stamp.is_object() || stamp.value("made", "") != made_) return false;
    stamp.at("song").get_to(song);
    return std::filesystem::exists(folder_ / song.recording) &&
           std::all_of(song.levels.begin(), song.levels.end(), [&](const CompiledLevel& level) {
             return std::filesystem::exists(folder_ / NoteFile(level.levelPlayName));
           });
  }
  void Write(const CompiledSong& song) const {
    WriteIfChanged(file_, nlohmann::json{{"made", made_}, {"song", song}}.dump());
  }

  static std::string NoteFile(const std::string& levelPlayName) { return levelPlayName + "Config.bytes"; }

 private:
  std::filesystem::path file_, folder_;
  std::string made_;
};

SongMeta ReadSong(const nlohmann::json& entry) {
  SongMeta song;
  entry.at("id").get_to(song.id);
  entry.at("abc").get_to(song.abc);
  entry.at("cover").get_to(song.cover);
  song.playMode = entry.value("playMode", song.playMode);
  entry.at("difficultLevel").get_to(song.difficultLevel);
  entry.at("tags").get_to(song.tags);
  entry.at("lock").get_to(song.lock);
  entry.at("title").get_to(song.title);
  entry.at("author").get_to(song.author);
  if (song.difficultLevel.size() != 1 && song.difficultLevel.size() != 3) {
    throw std::runtime_error("difficultLevel needs three numbers, or one for the learning song");
  }
  for (const char* language : kLanguages) {
    if (!song.title.count(language) || !song.author.count(language)) {
      throw std::runtime_error(std::string("title and author need the language ") + language);
    }
  }
  return song;
}

bool HasRecording(const SongMeta& song) {
  return Proj_Pvlo::TraitsOf(static_cast<Proj_Pvlo::GamePlayMode>(song.playMode)).hasRecording;
}

std::string Length(const Score& score) {
  double endMs = 0;
  for (const ScoreNote& note : score.Notes()) endMs = std::max(endMs, note.endMs);
  const int seconds = static_cast<int>(std::lround(endMs / 1000));
  char text[16];
  std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
  return text;
}

using Proj_Pvlo::GamePlayMode;

CompiledLevel WriteLevel(const std::string& name, const Score& score, const LevelSound& sound,
                         const Chart& chart, bool hasRecording, const std::filesystem::path& outFolder) {
  CompiledLevel level;
  level.levelPlayName = name;
  level.toneCount = static_cast<int>(chart.notes.size());
  level.density = chart.Density();
  level.levelTime = Length(score);
  WriteIfChanged(outFolder / Stamp::NoteFile(name), NoteRows(sound.Tones(), chart, hasRecording));
  return level;
}

// Its accompaniment sounds tone by tone, also where the song's other levels have a recording.
CompiledLevel CompileWaitingLevel(const std::filesystem::path& abcFile, const Score& score,
                                  const LevelSound& sound, const SongMeta& song,
                                  const std::filesystem::path& outFolder) {
  constexpr int kOctaveKeys = 20;
  const int mode = static_cast<int>(GamePlayMode::PausePlay);
  CompiledLevel level = WriteLevel(abcFile.stem().string() + "-waiting", score, sound,
                                   MakeWaitingChart(score), false, outFolder);
  level.id = song.id * 10 + 2 + mode;
  level.playMode = mode;
  level.difficultId = 1;
  level.keyArrangeId = kOctaveKeys;
  return level;
}

CompiledLevel CompileLevel(const std::filesystem::path& abcFile, const Score& score, const LevelSound& sound,
                           const SongMeta& song, int difficulty, const std::filesystem::path& outFolder) {
  const Chart chart = MakeChart(score, difficulty, song.difficultLevel[std::max(0, difficulty - 1)]);
  std::string problems;
  for (const std::string& problem : Unplayable(score, chart))
    problems += "\n" + abcFile.string() + ": " + problem;
  if (!problems.empty()) throw std::runtime_error("a level can't be played:" + problems);

  CompiledLevel level = WriteLevel(abcFile.stem().string() + "-" + std::to_string(difficulty), score, sound,
                                   chart, HasRecording(song), outFolder);
  level.id = song.id * 10 + difficulty;
  level.playMode = difficulty == 0 ? static_cast<int>(GamePlayMode::Func) : song.playMode;
  level.difficultId = std::max(1, difficulty);
  level.keyArrangeId = chart.rules.tracks == 4 ? 1 : 2;
  return level;
}

}  // namespace

std::vector<SongMeta> ReadSongs(const std::filesystem::path& songsJson) {
  std::vector<SongMeta> songs;
  const std::string text = ReadFile(songsJson);
  const std::vector<int> lines = RowLines(text);
  const nlohmann::json entries = nlohmann::json::parse(text, nullptr, false);
  if (!entries.is_array()) throw std::runtime_error(songsJson.string() + ": expected a JSON array of songs");
  for (const nlohmann::json& entry : entries) {
    try {
      songs.push_back(ReadSong(entry));
      songs.back().line = lines[songs.size() - 1];
    } catch (const std::exception& error) {
      throw std::runtime_error(songsJson.string() + ": song " + std::to_string(songs.size() + 1) + ": " +
                               error.what());
    }
  }
  return songs;
}

CompiledSong CompileSong(const std::filesystem::path& abcFile, const SongMeta& song,
                         const std::filesystem::path& outFolder) {
  std::filesystem::create_directories(outFolder);
  CompiledSong compiled{song.id, abcFile.stem().string() + ".ogg", {}, {}};
  const Stamp stamp(abcFile, song, outFolder);
  if (stamp.Read(compiled)) return compiled;
  compiled.levels.clear();
  const Score score(abcFile);
  const double recorded = Record(score, outFolder / compiled.recording);
  LevelSound sound(score);
  const double struck = sound.Even();
  compiled.loudness = HasRecording(song) ? recorded : struck;
  if (std::abs(compiled.loudness - kSongLufs) > 1)
    throw std::runtime_error(abcFile.string() + ": it can't be made as loud as the other songs");
  compiled.beatLines = FindBeatLines(score);
  const bool learning = song.difficultLevel.size() == 1;
  for (int difficulty = learning ? 0 : 1; difficulty <= (learning ? 0 : 3); ++difficulty) {
    compiled.levels.push_back(CompileLevel(abcFile, score, sound, song, difficulty, outFolder));
  }
  if (!learning) compiled.levels.push_back(CompileWaitingLevel(abcFile, score, sound, song, outFolder));
  stamp.Write(compiled);
  return compiled;
}

std::vector<CompiledSong> CompileSongs(const std::filesystem::path& songsJson,
                                       const std::filesystem::path& outFolder) {
  const std::vector<SongMeta> songs = ReadSongs(songsJson);
  std::vector<CompiledSong> compiled(songs.size());
  InParallel(songs.size(), [&](size_t i) {
    compiled[i] = CompileSong(songsJson.parent_path() / songs[i].abc, songs[i], outFolder);
  });
  return compiled;
}

int NumberOf(const std::filesystem::path& abcFile, int difficulty) {
  constexpr int kUsual[] = {1, 2, 5, 8};
  const std::filesystem::path songsJson = abcFile.parent_path() / "songs.json";
  if (!std::filesystem::exists(songsJson)) return kUsual[difficulty];
  for (const SongMeta& song : ReadSongs(songsJson)) {
    if (song.abc == abcFile.filename() && static_cast<int>(song.difficultLevel.size()) >= difficulty)
      return song.difficultLevel[std::max(0, difficulty - 1)];
  }
  return kUsual[difficulty];
}

std::string ChartRows(const std::filesystem::path& abcFile, int difficulty) {
  const Score score(abcFile);
  return NoteRows(LevelSound(score).Tones(), MakeChart(score, difficulty, NumberOf(abcFile, difficulty)));
}

}  // namespace pack
