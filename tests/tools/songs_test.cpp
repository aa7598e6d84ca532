/*
 * Follows a song from its ABC text to the files the game reads. Small tunes written into a
 * temporary folder check the reading of scores, the beat lines, the rules for what hands can do
 * and the making anew of changed songs. The real songs then go through the same steps at each of
 * their difficulties, where the charts must be playable, consistent and harder from level to
 * level. Helpers measure what the tests compare, such as how alike repeated bars lie.
 */
#include "pack/songs/song.h"

#include <gmock/gmock.h>
#include <sndfile.h>

#include <cmath>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <set>

#include "pack/program.h"
#include "pack/songs/chart.h"
#include "pack/songs/level_sound.h"
#include "pack/songs/playable.h"
#include "pack/songs/rows.h"
#include "pack/songs/score.h"

namespace pack {
namespace {

using testing::HasSubstr;
namespace fs = std::filesystem;

const fs::path kSongs = fs::path(KEYLIGHT_TEST_DATA) / "../../content/songs";

class Folder : public testing::Test {
 protected:
  void SetUp() override {
    std::string name = (fs::temp_directory_path() / "songs-XXXXXX").string();
    folder_ = mkdtemp(name.data());
  }
  void TearDown() override { fs::remove_all(folder_); }
  fs::path Write(const std::string& name, const std::string& text) const {
    // The stream is a temporary and closes at the end of this statement, so the file is complete
    // when its path is returned. An existing file of that name is replaced.
    std::ofstream(folder_ / name) << text;
    return folder_ / name;
  }
  fs::path folder_;
};

constexpr const char* kHead = "X:1\nT:Test\nM:3/8\nL:1/16\nQ:1/8=120\nK:C\n";

template <typename Work>
std::string ErrorOf(Work work) {
  try {
    work();
  } catch (const std::exception& error) {
    return error.what();
  }
  // A text that none of the expected messages contain, so work that fails to throw fails the test.
  return "no error";
}

using Tunes = Folder;

TEST_F(Tunes, ErrorsNameFileAndLine) {
  const fs::path shortBar = Write("short.abc", std::string(kHead) + "V:1\nc6 | c6 |\nc4 | c6 |]\n");
  EXPECT_THAT(ErrorOf([&] { Score{shortBar}; }), HasSubstr("short.abc:9: "));
  EXPECT_THAT(ErrorOf([&] { Score{Write("empty.abc", "nothing")}; }), HasSubstr("empty.abc:"));
  EXPECT_THAT(ErrorOf([&] { Score{folder_ / "none.abc"}; }), HasSubstr("none.abc: "));
  const fs::path songs = Write("songs.json", R"([{"id": 1, "abc": "a.abc", "cover": "c"}])");
  EXPECT_THAT(ErrorOf([&] { ReadSongs(songs); }), HasSubstr("songs.json: song 1: "));
}

TEST_F(Tunes, PickupTempoAndPedalCount) {
  // The pickup takes 500 ms after the lead, so the first full bar begins at 1500 and the slow one
  // at 3000. There an eighth lasts 1000 ms, and its three eighths end at 6000. The rest in the
  // second voice gives no note, which leaves seven.
  const Score score(Write("tune.abc", std::string(kHead) + "% pickup: 1/8\n"
                                                           "V:1\ne2 | c6 | [Q:1/8=60]d6 |]\n"
                                                           "V:2\nz2 | !ped! C2E2G2 | !ped-up! C6 |]\n"));
  const auto& notes = score.Notes();
  ASSERT_EQ(notes.size(), 7u);
  EXPECT_EQ(notes[0].ms, Score::kLeadMs);
  EXPECT_EQ(score.BarOf(notes[0].tick), 0);
  EXPECT_EQ(score.Weakness(notes[0].tick), 2);  // the last beat of a bar of which only that is played
  EXPECT_EQ(notes[1].pitch, 60);
  EXPECT_EQ(notes[1].ms, 1500);
  EXPECT_EQ(score.Weakness(notes[1].tick), 0);
  // The key is up after an eighth, but the pedal lets the tone sound on, so its end and its
  // silence are kept apart.
  EXPECT_EQ(notes[1].endMs, 2000);
  EXPECT_NEAR(notes[1].quietMs, 3000, 3);  // until the pedal rises
  EXPECT_EQ(notes[5].endMs, 6000);         // half as fast
}

TEST_F(Tunes, BeatLinesRunThroughTheBeats) {
  // The upbeat takes 400 ms, so that beats fall on 1400, 1800 …; the slow end doesn't count.
  const Score score(Write("tune.abc",
                          "X:1\nM:3/8\nL:1/16\nQ:1/8=150\nK:C\n% pickup: 1/8\n"
                          "V:1\ne2 | c2d2e2 | f2e2d2 | e2d2c2 | [Q:1/8=60]d6 |]\n"));
  const BeatLines lines = FindBeatLines(score);
  // Thousandths of a beat per minute: 150 becomes 150000.
  EXPECT_EQ(lines.BPM, 150000);
  // Beats lie 400 ms apart and one falls on 1000, which leaves 200 when divided by 400.
  EXPECT_EQ(lines.offsetMs, 200);
  EXPECT_THAT(lines.beats,
              testing::ElementsAre(1000, 1400, 1800, 2200, 2600, 3000, 3400, 3800, 4200, 4600, 5000));
}

// A chart of taps and holds: track, time, end.
struct Played {
  int track;
  double ms, endMs;
};

// Builds a chart by hand without a score. A note that ends after it begins becomes a hold, any
// other a tap.
Chart MakeChart(int difficulty, const std::vector<Played>& played) {
  Chart chart{difficulty, RulesOf(difficulty, 3 * difficulty), {}};
  for (const Played& note : played) {
    ChartNote& made = chart.notes.emplace_back();
    made.ms = note.ms;
    made.endMs = note.endMs;
    made.type = note.endMs > note.ms ? kHold : kTap;
    made.tracks = {note.track};
  }
  return chart;
}

TEST_F(Tunes, WhatHandsCannotDoIsFound) {
  // Two bars of 1500 ms after the lead: the tones begin at 1000 and 2500. A chart that ends with
  // its note at 1000 therefore misses the last tone.
  const Score score(Write("tune.abc", std::string(kHead) + "V:1\nc6 | d6 |]\n"));
  // Tracks count from 0 here but from 1 in the messages, so track 4 is reported as "track 5". In
  // the case of crossed thumbs one of them holds track 1 from 1000 to 4000, and the other would
  // have to play tracks 0, 3 and 0 within 900 ms.
  const struct {
    const char* what;
    int difficulty;
    std::vector<Played> played;
    const char* found;
  } cases[] = {
      {"a third note while two are held", 2, {{0, 1000, 3000}, {3, 1000, 3000}, {1, 2000, 2000}}, "thumbs"},
      {"three at once", 1, {{0, 1000, 1000}, {1, 1000, 1000}, {3, 1000, 1000}}, "thumbs"},
      {"crossed thumbs", 2, {{1, 1000, 4000}, {0, 2000, 2000}, {3, 2600, 2600}, {0, 2900, 2900}}, "thumbs"},
      {"five at once", 3, {{0, 9, 9}, {1, 9, 9}, {2, 9, 9}, {3, 9, 9}, {4, 9, 9}}, "fingers"},
      {"the same track too soon", 2, {{0, 1000, 1000}, {0, 1300, 1300}}, "too near"},
      {"a track that is not there", 2, {{4, 1000, 1000}}, "track 5"},
      {"a long rest", 1, {{0, 1000, 1000}, {1, 9000, 9000}}, "nothing to play"},
      {"an early end", 1, {{0, 1000, 1000}}, "last tone"},
  };
  for (const auto& one : cases) {
    // The expected complaint only has to be among those found, as such short charts can break
    // other rules too.
    const auto found = Unplayable(score, MakeChart(one.difficulty, one.played));
    EXPECT_THAT(found, testing::Contains(HasSubstr(one.found))) << one.what;
  }
  // The counterexample: one thumb holds track 0 while the other plays 2, 3 and 2, half a second
  // apart. Other complaints are allowed, but none about thumbs.
  const Chart holdAndTap = MakeChart(2, {{0, 1000, 3000}, {2, 1000, 1000}, {3, 1500, 1500}, {2, 2000, 2000}});
  EXPECT_THAT(Unplayable(score, holdAndTap), testing::Not(testing::Contains(HasSubstr("thumbs"))));
}

// Checks a note file as the game reads it.
void CheckRows(const Score& score, const Chart& chart, const std::string& level) {
  const nlohmann::json rows = nlohmann::json::parse(NoteRows(LevelSound(score).Tones(), chart));
  // Tones that the player doesn't strike have rows as well, with type 0, so the rows match the
  // score and not the chart.
  ASSERT_EQ(rows.size(), score.Notes().size()) << level;
  const int tracks = chart.rules.tracks;
  int id = 0, time = 0;
  size_t judged = 0;
  for (const auto& row : rows) {
    const int type = row["playType"];
    EXPECT_EQ(row["id"], ++id);
    // Equal times are allowed, as in chords, but a row may not go back in time.
    EXPECT_GE(row["time"], time) << level;
    time = row["time"];
    EXPECT_TRUE(row["toneId"] >= 1 && row["toneId"] <= 88 && row["toneIndex"] >= 1 &&
                row["toneIndex"] <= tracks);
    EXPECT_TRUE(row["force"] >= 1 && row["force"] <= 100 && row["lenth"] > 0);
    judged += type != 0;
    EXPECT_TRUE(type != 2 || (row["KeyParam"] >= 500 && row["KeyParam2"] == 250)) << level << row;
    // The checks that follow are for slides, which are rows of type 3.
    if (type != 3) continue;
    EXPECT_EQ(row["slideDetectTime"], 250);
    ASSERT_EQ(row["slideTones"].size(), row["slideTimes"].size());
    EXPECT_EQ(row["slideTones"][0], row["toneIndex"]);
    // A slide begins on the row's own track and moves by one track at a time. The time before each
    // step must be above 0; that of the last tone isn't checked here.
    for (size_t i = 1; i < row["slideTones"].size(); ++i) {
      EXPECT_EQ(std::abs(row["slideTones"][i].get<int>() - row["slideTones"][i - 1].get<int>()), 1);
      EXPECT_GT(row["slideTimes"][i - 1], 0);
    }
  }
  // Together with the count of rows above, this shows that no note of the chart was lost or
  // doubled on the way.
  EXPECT_EQ(judged, chart.notes.size()) << level;
  EXPECT_NE(rows.back()["playType"], 0) << level << ": the last row must be played";
}

// Of the bars with some melody that are played like an earlier one, the part that also lies like it.
double Alike(const Score& score, const Chart& chart) {
  // Both are texts by bar: one of the places and tones of the melody, the other of the tracks it
  // lies on, a digit for each note.
  std::map<int, std::string> tunes, tracks;
  for (const ChartNote& note : chart.notes) {
    if (!note.melody) continue;
    const int bar = score.BarOf(note.tick);
    // The remainder by 12 leaves out the octave: pitches 60 and 72 both give 0, so a tune repeated
    // an octave higher counts as the same.
    tunes[bar] += std::to_string(score.InBar(note.tick)) + " " + std::to_string(note.pitch % 12) + " ";
    tracks[bar] += std::to_string(note.tracks[0]);
  }
  std::map<std::string, std::set<std::string>> seen;
  int again = 0, alike = 0;
  for (const auto& [bar, tune] : tunes) {
    // Bars with fewer than three melody notes say too little about how they lie.
    if (tracks[bar].size() < 3) continue;
    // Counted before the bar itself is entered, so the first bar with a tune isn't a repetition.
    // If one tune lies as 012, 012 and 210, again becomes 2 and alike 1, which makes 0.5.
    again += seen.count(tune);
    alike += seen.count(tune) && seen[tune].count(tracks[bar]);
    seen[tune].insert(tracks[bar]);
  }
  // With fewer than eight repetitions a single bar would weigh too much, so the song passes.
  return again < 8 ? 1 : double(alike) / again;
}

// The most different tones of the melody, one after the other, that lie on the same track.
int LongestRow(const Chart& chart) {
  // A repeated tone neither lengthens the row nor ends it, while a change of track starts again at
  // 1. Tones e, e, g, a on one track give 3.
  const ChartNote* last = nullptr;
  int row = 1, longest = 1;
  for (const ChartNote& note : chart.notes) {
    if (!note.melody) continue;
    if (!last || last->tracks != note.tracks)
      row = 1;
    else if (last->pitch != note.pitch)
      longest = std::max(longest, ++row);
    last = &note;
  }
  return longest;
}

class Levels : public testing::TestWithParam<SongMeta> {};

TEST_P(Levels, CanBePlayed) {
  const SongMeta& song = GetParam();
  const Score score(kSongs / song.abc);
  const bool learning = song.difficultLevel.size() == 1;
  // Both carry over from one difficulty to the next, so a level is measured against the easier one
  // before it.
  double density = 0, covered = 0;
  // A song with one level is checked at difficulty 0 only, the others from 1 to 3.
  for (int difficulty = learning ? 0 : 1; difficulty <= (learning ? 0 : 3); ++difficulty) {
    const std::string level = song.abc + " " + std::to_string(difficulty);
    // Difficulties 0 and 1 both take the first entry of the list, 2 and 3 the ones after it.
    const Chart chart = MakeChart(score, difficulty, song.difficultLevel[std::max(0, difficulty - 1)]);
    EXPECT_THAT(Unplayable(score, chart), testing::IsEmpty()) << level;
    CheckRows(score, chart, level);
    EXPECT_GT(chart.Density(), density) << level;
    EXPECT_GE(MelodyCovered(score, chart), covered) << level;
    EXPECT_GE(Alike(score, chart), 0.75) << level;
    EXPECT_LE(LongestRow(chart), 4) << level;
    density = chart.Density();
    // The next level may cover a little less: after 0.8 it needs at least 0.7.
    covered = MelodyCovered(score, chart) - 0.1;  // a slide covers many notes
  }
}

INSTANTIATE_TEST_SUITE_P(All, Levels, testing::ValuesIn(ReadSongs(kSongs / "songs.json")),
                         [](const auto& info) { return "Song" + std::to_string(info.param.id); });

double FirstSoundMs(const fs::path& recording) {
  SF_INFO info{};
  SNDFILE* file = sf_open(recording.c_str(), SFM_READ, &info);
  // A recording that can't be opened gives -1, far from any expected time.
  if (!file) return -1;
  std::vector<float> sound(info.frames * info.channels);
  sf_readf_float(file, sound.data(), info.frames);
  sf_close(file);
  size_t at = 0;
  while (at < sound.size() && std::abs(sound[at]) < 0.01f) ++at;
  // Samples of the channels alternate, so the position is divided by their number first: 96000 in
  // stereo at 48000 Hz is 1000 ms. A silent recording gives its whole length.
  return 1000.0 * at / info.channels / info.samplerate;
}

TEST_F(Tunes, OnlyWhatChangedIsMadeAgain) {
  const std::string tune =
      std::string(kHead) + "V:1\nc4d2 | e4f2 | g4a2 | b4a2 | g4f2 | e4d2 | c4e2 | c6 |]\n";
  const fs::path abc = Write("tune.abc", tune), out = folder_ / "out", again = folder_ / "again";
  SongMeta song;
  song.id = 7;
  song.difficultLevel = {1};
  const CompiledSong compiled = CompileSong(abc, song, out);
  ASSERT_EQ(compiled.levels.size(), 1u);
  EXPECT_EQ(compiled.levels[0].id, 70);
  // Eight bars of 1.5 seconds after one second of lead make 13.
  EXPECT_EQ(compiled.levels[0].levelTime, "00:13");
  const fs::path notes = out / (compiled.levels[0].levelPlayName + "Config.bytes"),
                 ogg = out / compiled.recording;
  // The music must begin where the score says, or the notes would run beside the sound.
  EXPECT_NEAR(FirstSoundMs(ogg), Score::kLeadMs, 25);

  const auto recorded = fs::last_write_time(ogg);
  // Only the notes are missing now. They have to come back while the recording, which is slow to
  // make, keeps its time of writing.
  fs::remove(notes);
  EXPECT_EQ(CompileSong(abc, song, out).levels[0].toneCount, compiled.levels[0].toneCount);
  EXPECT_TRUE(fs::exists(notes));
  EXPECT_EQ(fs::last_write_time(ogg), recorded);

  CompileSong(abc, song, again);
  // Two recordings made separately from one tune must be equal byte for byte, so nothing in them
  // may depend on chance or the clock.
  EXPECT_EQ(ReadFile(ogg), ReadFile(again / compiled.recording));

  // The last six characters are "c6 |]" and the line break, so only the final tone changes. That
  // is enough to need a new recording.
  Write("tune.abc", tune.substr(0, tune.size() - 6) + "G6 |]\n");
  CompileSong(abc, song, out);
  EXPECT_NE(ReadFile(ogg), ReadFile(again / compiled.recording));
}

}  // namespace
}  // namespace pack
