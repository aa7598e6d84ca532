#include "pack/songs/song.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <mutex>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <thread>

#include "pack/program.h"
#include "pack/songs/chart.h"
#include "pack/songs/playable.h"
#include "pack/songs/recording.h"
#include "pack/songs/score.h"

namespace pack {

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(CompiledLevel, id, difficultId, keyArrangeId, levelPlayName, toneCount, levelTime)

namespace {

constexpr const char* kLanguages[] = {"zh_cn", "zh_tw", "en", "ja", "ko"};
constexpr int kLowestTone = 21;  // MIDI note of tone 1

// Beside a song's files lies a stamp: what they were made from, and the answer given then.
class Stamp {
 public:
  Stamp(const std::filesystem::path& abcFile, const SongMeta& song, const std::filesystem::path& outFolder)
      : file_(outFolder / (abcFile.stem().string() + ".stamp")), folder_(outFolder) {
    const std::filesystem::path packer = std::filesystem::read_symlink("/proc/self/exe");
    const auto built = std::filesystem::last_write_time(packer).time_since_epoch().count();
    made_ = ContentHash(ReadFile(abcFile) + std::to_string(song.id) + std::to_string(song.difficultLevel.size()) +
                        packer.string() + std::to_string(built));
  }

  // Answers whether all is still there and up to date.
  bool Read(CompiledSong& song) const {
    if (!std::filesystem::exists(file_)) return false;
    const nlohmann::json stamp = nlohmann::json::parse(ReadFile(file_), nullptr, false);
    if (!stamp.is_object() || stamp.value("made", "") != made_) return false;
    stamp.at("levels").get_to(song.levels);
    return std::filesystem::exists(folder_ / song.recording) &&
           std::all_of(song.levels.begin(), song.levels.end(), [&](const CompiledLevel& level) {
             return std::filesystem::exists(folder_ / NoteFile(level.levelPlayName));
           });
  }
  void Write(const CompiledSong& song) const {
    WriteIfChanged(file_, nlohmann::json{{"made", made_}, {"levels", song.levels}}.dump());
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
  entry.at("BPM").get_to(song.BPM);
  entry.at("difficultLevel").get_to(song.difficultLevel);
  entry.at("title").get_to(song.title);
  entry.at("author").get_to(song.author);
  if (song.BPM <= 0) throw std::runtime_error("BPM must be above 0 (beats a minute × 1000)");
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

std::string List(const std::vector<int>& numbers) {
  std::string text = "[";
  for (const int number : numbers) text += (text.size() > 1 ? "," : "") + std::to_string(number);
  return text + "]";
}

// A tone as the level sounds it.
struct Tone {
  int time, toneId, force, lenth;
};

class Rows {
 public:
  explicit Rows(const Score& score) : score_(score) {
    int loudest = 1;
    for (const ScoreNote& note : score.Notes()) loudest = std::max(loudest, note.velocity);
    strongest_ = 1.1 * loudest;
  }

  // Every tone of the piece is one row: judged, or sounding by itself.
  std::string Write(const Chart& chart) const {
    std::vector<const ChartNote*> judged(score_.Notes().size(), nullptr);
    for (const ChartNote& note : chart.notes) judged[note.note] = &note;
    std::vector<size_t> order(judged.size());
    for (size_t i = 0; i < order.size(); ++i) order[i] = i;
    // Of tones that sound together the player's come last: a level ends with its last row.
    std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) {
      const int early = Time(a), late = Time(b);
      return early != late ? early < late : !judged[a] && judged[b];
    });
    std::string text = "[\n";
    for (size_t i = 0; i < order.size(); ++i) {
      text += (i > 0 ? ",\n" : "") + Row(static_cast<int>(i) + 1, ToneOf(order[i]), judged[order[i]]);
    }
    return text + "\n]\n";
  }

 private:
  int Time(size_t index) const { return static_cast<int>(std::lround(score_.Notes()[index].ms)); }

  Tone ToneOf(size_t index) const {
    const ScoreNote& note = score_.Notes()[index];
    const double strength = note.velocity / strongest_;  // loudness goes with its square
    return {Time(index), note.pitch - kLowestTone + 1, std::max(4, static_cast<int>(100 * strength * strength)),
            std::max(80, static_cast<int>(note.quietMs - note.ms))};
  }

  static std::string Row(int id, const Tone& tone, const ChartNote* note) {
    std::vector<int> tracks, times;
    if (note && note->type == kSlide) {
      for (const int track : note->tracks) tracks.push_back(track + 1);
      for (const SlideStep& step : note->steps) times.push_back(step.ms);
    }
    const bool holds = note && note->type == kHold, slides = !times.empty();
    char row[256];
    std::snprintf(row, sizeof row,
                  R"({"id":%d,"time":%d,"playType":%d,"toneIndex":%d,"toneId":%d,"force":%d,"lenth":%d,)"
                  R"("KeyParam":%d,"KeyParam2":%d,)",
                  id, tone.time, note ? note->type : kBackground, note ? note->tracks[0] + 1 : 1, tone.toneId,
                  tone.force, tone.lenth, holds ? note->HoldMs() : 0, holds ? kCheckMs : 0);
    return row + ("\"slideTones\":" + List(tracks)) + ",\"slideTimes\":" + List(times) +
           ",\"slideDetectTime\":" + std::to_string(slides ? kCheckMs : 0) + "}";
  }

  const Score& score_;
  double strongest_;
};

std::string Length(const Score& score) {
  double endMs = 0;
  for (const ScoreNote& note : score.Notes()) endMs = std::max(endMs, note.endMs);
  const int seconds = static_cast<int>(std::lround(endMs / 1000));
  char text[16];
  std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
  return text;
}

CompiledLevel CompileLevel(const std::filesystem::path& abcFile, const Score& score, const SongMeta& song,
                           int difficulty, const std::filesystem::path& outFolder) {
  const Chart chart = MakeChart(score, difficulty);
  std::string problems;
  for (const std::string& problem : Unplayable(score, chart)) problems += "\n" + abcFile.string() + ": " + problem;
  if (!problems.empty()) throw std::runtime_error("a level can't be played:" + problems);

  CompiledLevel level;
  level.id = song.id * 10 + difficulty;
  level.difficultId = std::max(1, difficulty);
  level.keyArrangeId = RulesOf(difficulty).tracks == 4 ? 1 : 2;
  level.levelPlayName = abcFile.stem().string() + "-" + std::to_string(difficulty);
  level.toneCount = static_cast<int>(chart.notes.size());
  level.levelTime = Length(score);
  WriteIfChanged(outFolder / Stamp::NoteFile(level.levelPlayName), Rows(score).Write(chart));
  return level;
}

}  // namespace

std::vector<SongMeta> ReadSongs(const std::filesystem::path& songsJson) {
  std::vector<SongMeta> songs;
  const nlohmann::json entries = nlohmann::json::parse(ReadFile(songsJson), nullptr, false);
  if (!entries.is_array()) throw std::runtime_error(songsJson.string() + ": expected a JSON array of songs");
  for (const nlohmann::json& entry : entries) {
    try {
      songs.push_back(ReadSong(entry));
    } catch (const std::exception& error) {
      throw std::runtime_error(songsJson.string() + ": song " + std::to_string(songs.size() + 1) + ": " + error.what());
    }
  }
  return songs;
}

CompiledSong CompileSong(const std::filesystem::path& abcFile, const SongMeta& song,
                         const std::filesystem::path& outFolder) {
  std::filesystem::create_directories(outFolder);
  CompiledSong compiled{song.id, abcFile.stem().string() + ".ogg", {}};
  const Stamp stamp(abcFile, song, outFolder);
  if (stamp.Read(compiled)) return compiled;
  compiled.levels.clear();
  const Score score(abcFile);
  const bool learning = song.difficultLevel.size() == 1;
  for (int difficulty = learning ? 0 : 1; difficulty <= (learning ? 0 : 3); ++difficulty) {
    compiled.levels.push_back(CompileLevel(abcFile, score, song, difficulty, outFolder));
  }
  Record(score, outFolder / compiled.recording);
  stamp.Write(compiled);
  return compiled;
}

std::vector<CompiledSong> CompileSongs(const std::filesystem::path& songsJson,
                                       const std::filesystem::path& outFolder) {
  const std::vector<SongMeta> songs = ReadSongs(songsJson);
  std::vector<CompiledSong> compiled(songs.size());
  std::atomic<size_t> next = 0;
  std::mutex mutex;
  std::string problems;
  const auto work = [&] {
    for (size_t i; (i = next++) < songs.size();) {
      try {
        compiled[i] = CompileSong(songsJson.parent_path() / songs[i].abc, songs[i], outFolder);
      } catch (const std::exception& error) {
        const std::lock_guard lock(mutex);
        problems += (problems.empty() ? "" : "\n") + std::string(error.what());
      }
    }
  };
  std::vector<std::jthread> workers;
  const size_t count = std::min<size_t>(songs.size(), std::max(1u, std::thread::hardware_concurrency()));
  for (size_t i = 0; i < count; ++i) workers.emplace_back(work);
  workers.clear();
  if (!problems.empty()) throw std::runtime_error(problems);
  return compiled;
}

}  // namespace pack
