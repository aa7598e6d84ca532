/*
 * Turns the entries of a JSON song list into levels: note files, a recording and the figures that
 * describe them. CompileSongs reads the list and gives its entries to CompileSong in parallel.
 * That one returns the answer kept in the stamp if it still holds; otherwise it builds a Levels,
 * which keeps one score and one sound for all charts of the song. The stamp is written last, after
 * the files it vouches for. The functions at the end make a single chart for reading, with the
 * level's number looked up in the list beside the tune.
 */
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
#include "pack/songs/octave.h"
#include "pack/songs/playable.h"
#include "pack/songs/recording.h"
#include "pack/songs/rows.h"
#include "pack/songs/score.h"
#include "pack/sounds/loudness.h"
#include "pack/tables.h"

namespace pack {

// These lists decide what a stamp stores. A field left out here comes back from a stamp with its
// default. Reading throws on a missing key, so a new field must go with a changed hash, or old
// stamps break Stamp::Read.
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(BeatLines, BPM, offsetMs, beats)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(CompiledLevel, id, playMode, difficultId, keyArrangeId, levelPlayName,
                                   toneCount, density, levelTime)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(CompiledSong, id, recording, levels, beatLines, loudness)

namespace {

constexpr const char* kLanguages[] = {"zh_cn", "zh_tw", "en", "ja", "ko"};

// Beside a song's files lies a stamp: what they were made from, and the answer given then.
class Stamp {
 public:
  // The hash covers just what the compiled song depends on. Title, tags, cover and lock aren't in
  // it: they go from SongMeta straight into the tables, so changing them makes no song anew.
  Stamp(const std::filesystem::path& abcFile, const SongMeta& song, const std::filesystem::path& outFolder)
      : file_(outFolder / (abcFile.stem().string() + ".stamp")), folder_(outFolder) {
    made_ =
        ContentHash(ReadFile(abcFile) + std::to_string(song.id) + nlohmann::json(song.difficultLevel).dump() +
                    std::to_string(song.playMode) + PACK_SONG_CODE);
  }

  // Answers whether all is still there and up to date.
  bool Read(CompiledSong& song) const {
    if (!std::filesystem::exists(file_)) return false;
    // With exceptions switched off, a damaged stamp parses to a discarded value. That is no
    // object, so the song is simply made again.
    const nlohmann::json stamp = nlohmann::json::parse(ReadFile(file_), nullptr, false);
    if (!stamp.is_object() || stamp.value("made", "") != made_) return false;
    // Fills song before the files are checked, so a false answer can leave old values in it.
    // CompileSong then sets loudness, beatLines and levels itself.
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
  // The one optional key: without it the default of SongMeta stays. The others are read with at(),
  // which throws if they are missing.
  song.playMode = entry.value("playMode", song.playMode);
  entry.at("difficultLevel").get_to(song.difficultLevel);
  entry.at("tags").get_to(song.tags);
  entry.at("lock").get_to(song.lock);
  entry.at("title").get_to(song.title);
  entry.at("author").get_to(song.author);
  // Levels::Compile takes a single number as the sign of the learning song and otherwise reads
  // three, so no other count may get through.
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

// Measured to the last key let go, not to the end of its tone, and on the level clock, so the lead
// before the first bar counts too. 83600 ms round to 84 seconds and give "01:24".
std::string Length(const Score& score) {
  double endMs = 0;
  for (const ScoreNote& note : score.Notes()) endMs = std::max(endMs, note.endMs);
  const int seconds = static_cast<int>(std::lround(endMs / 1000));
  char text[16];
  std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
  return text;
}

using Proj_Pvlo::GamePlayMode;

// The ways to play a listed song besides its own.
struct Way {
  GamePlayMode mode;
  const char* name;  // of its note files
  int levels;
};
constexpr Way kOtherWays[] = {{GamePlayMode::PausePlay, "waiting", 1},
                              {GamePlayMode::NoLineKeyPlay, "keys", 3},
                              {GamePlayMode::NoLineNoKeyPlay, "chords", 3}};

// The waiting chart takes neither difficulty nor number, which is why kOtherWays gives it one
// level. Modes without a case here get the usual chart.
Chart MakeChart(const Score& score, GamePlayMode mode, int difficulty, int number) {
  switch (mode) {
    case GamePlayMode::PausePlay:
      return MakeWaitingChart(score);
    case GamePlayMode::NoLineKeyPlay:
      return MakeShortKeysChart(score, difficulty, number);
    case GamePlayMode::NoLineNoKeyPlay:
      return MakeChordsChart(score, difficulty, number);
    default:
      return MakeChart(score, difficulty, number);
  }
}

// Keys of its own come before the number of tracks; without them, any number of tracks but 4
// counts as five.
int KeyArrangeOf(const Chart& chart) {
  constexpr int kFourTracks = 1, kFiveTracks = 2, kOctave = 20;
  return chart.rules.ownKeys ? kOctave : chart.rules.tracks == 4 ? kFourTracks : kFiveTracks;
}

// Makes the levels of one song.
class Levels {
 public:
  Levels(const std::filesystem::path& abcFile, const SongMeta& song, const std::filesystem::path& outFolder)
      : abcFile_(abcFile), song_(song), outFolder_(outFolder), score_(abcFile), sound_(score_) {}

  const Score& Tune() const { return score_; }
  // Isn't const and may change sound_, whose tones Compile() writes into the note rows.
  // CompileSong calls it before Compile().
  double Even() { return sound_.Even(); }

  std::vector<CompiledLevel> Compile() const {
    // The learning song gets one level of difficulty 0, in the mode Func whatever its playMode
    // says, and no other ways to play.
    if (song_.difficultLevel.size() == 1) return {Compile(GamePlayMode::Func, 0, "")};
    std::vector<CompiledLevel> levels;
    // The song's own levels must come first: SongsText pairs levels[i] with difficultLevel[i]. The
    // other ways add 1 + 3 + 3, so a listed song has ten levels.
    for (int difficulty = 1; difficulty <= 3; ++difficulty)
      levels.push_back(Compile(static_cast<GamePlayMode>(song_.playMode), difficulty, ""));
    for (const Way& way : kOtherWays)
      for (int difficulty = 1; difficulty <= way.levels; ++difficulty) {
        levels.push_back(Compile(way.mode, difficulty, std::string("-") + way.name));
        // Keeps these ids apart from the song's own levels. For a mode of value 4, song 12 at
        // difficulty 3 would get 123 + 40000 = 40123. This holds as long as song ids stay below
        // 1000, since id × 10 + difficulty must stay below kIdsOfMode.
        levels.back().id += kIdsOfMode * levels.back().playMode;
      }
    return levels;
  }

 private:
  static constexpr int kIdsOfMode = 10000;

  CompiledLevel Compile(GamePlayMode mode, int difficulty, const std::string& name) const {
    // Difficulty 0 and 1 both take the first number, so the learning level finds its only one.
    const Chart chart =
        MakeChart(score_, mode, difficulty, song_.difficultLevel[std::max(0, difficulty - 1)]);
    const Proj_Pvlo::PlayModeTraits traits = Proj_Pvlo::TraitsOf(mode);
    std::string problems;
    // Modes that wait skip the check. The problems are gathered first, so that one error shows all
    // of this level's, and it is thrown before the note file is written.
    if (!traits.waits)
      for (const std::string& problem : Unplayable(score_, chart))
        problems += "\n" + abcFile_.string() + name + ": " + problem;
    if (!problems.empty()) throw std::runtime_error("a level can't be played:" + problems);

    CompiledLevel level;
    level.id = song_.id * 10 + difficulty;
    level.playMode = static_cast<int>(mode);
    // The learning level counts as 1 here, because LevelRow uses difficultId - 1 as an index.
    level.difficultId = std::max(1, difficulty);
    level.keyArrangeId = KeyArrangeOf(chart);
    level.levelPlayName = abcFile_.stem().string() + name + "-" + std::to_string(difficulty);
    level.toneCount = static_cast<int>(chart.notes.size());
    level.density = chart.Density();
    level.levelTime = Length(score_);
    WriteIfChanged(outFolder_ / Stamp::NoteFile(level.levelPlayName),
                   NoteRows(sound_.Tones(), chart, traits.hasRecording));
    return level;
  }

  // References, not copies: path, song and folder must outlive this object. score_ must stay
  // before sound_, since members are built in the order of their declaration and sound_ is built
  // from score_.
  const std::filesystem::path& abcFile_;
  const SongMeta& song_;
  const std::filesystem::path& outFolder_;
  Score score_;
  LevelSound sound_;
};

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
      // The entry is already in songs, so its index is size() - 1.
      songs.back().line = lines[songs.size() - 1];
    } catch (const std::exception& error) {
      // ReadSong threw before the entry was added, so size() + 1 is its place, counted from 1.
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
  Levels levels(abcFile, song, outFolder);
  const double recorded = Record(levels.Tune(), outFolder / compiled.recording);
  const double struck = levels.Even();
  compiled.loudness = HasRecording(song) ? recorded : struck;
  // From -23 to -21 LUFS is accepted. When this throws, no note files and no stamp have been
  // written.
  if (std::abs(compiled.loudness - kSongLufs) > 1)
    throw std::runtime_error(abcFile.string() + ": it can't be made as loud as the other songs");
  compiled.beatLines = FindBeatLines(levels.Tune());
  compiled.levels = levels.Compile();
  stamp.Write(compiled);
  return compiled;
}

std::vector<CompiledSong> CompileSongs(const std::filesystem::path& songsJson,
                                       const std::filesystem::path& outFolder) {
  const std::vector<SongMeta> songs = ReadSongs(songsJson);
  // Sized beforehand, so that each parallel call writes just its own element and the order stays
  // that of songs.
  std::vector<CompiledSong> compiled(songs.size());
  InParallel(songs.size(), [&](size_t i) {
    compiled[i] = CompileSong(songsJson.parent_path() / songs[i].abc, songs[i], outFolder);
  });
  return compiled;
}

// difficulty must lie between 0 and 3, as it indexes kUsual. With the numbers 2, 5, 9 in the list,
// difficulty 3 gives 9, and 0 gives 2 like 1 does. A song with a single number can't answer for
// difficulty 3, so the usual 8 is given.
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

Chart MakeChart(const std::filesystem::path& abcFile, const Score& score, int difficulty, int playMode) {
  return MakeChart(score, static_cast<GamePlayMode>(playMode), difficulty, NumberOf(abcFile, difficulty));
}

// Works without Levels: no note file or stamp is written, and the chart isn't checked with
// Unplayable.
std::string ChartRows(const std::filesystem::path& abcFile, int difficulty, int playMode) {
  const Score score(abcFile);
  return NoteRows(LevelSound(score).Tones(), MakeChart(abcFile, score, difficulty, playMode));
}

}  // namespace pack
