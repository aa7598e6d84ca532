/*
 * Plays the songs from the content folder with simulated touches, to prove that their charts can
 * be won. PlayLevel turns a chart into touches and plays it three times: straight through, with
 * pauses, and without touching anything. The first run must reach the full score, the second must
 * bring the same judgements, and the third must lose or stand waiting. The play mode is a global
 * setting that decides which notes count, so it is set before the chart is read and put back by
 * the destructor.
 */
#include <filesystem>

#include "../game/play/level_fixture.h"
#include "framework/core/data/json.h"
#include "game/config/tables/note_rows.h"
#include "pack/songs/song.h"

namespace {

namespace fs = std::filesystem;

using Proj_Pvlo::GameDefine;
using Proj_Pvlo::GamePlayMode;

const fs::path kSongs = fs::path(KEYLIGHT_TEST_DATA) / "../../content/songs";

// Every level of every song, played by the real keys.
class ChartsPlayed : public LevelTest, public testing::WithParamInterface<pack::SongMeta> {
 protected:
  static Notes Chart(const fs::path& tune, int difficulty, GamePlayMode mode) {
    const std::string rows = pack::ChartRows(tune, difficulty, static_cast<int>(mode));
    // Rows that can't be read become an empty chart, which PlayLevel refuses.
    Notes notes = GameFrame::Tools::Json::ToObject<Notes>(rows).value_or(Notes());
    // Asks the mode that is set at this moment, so SetPlayMode has to come first.
    std::erase_if(notes, [](const auto& note) { return !GameDefine::Mode().Plays(note.playType); });
    return notes;
  }

  // Strikes each note when it is due and stays as long as it lasts.
  static Touches Perfect(const Notes& notes) {
    Touches touches;
    for (const auto& note : notes) {
      const double time = note.time;
      // These notes need only a strike, so the finger lifts after 50 ms. A note of type 2 is held
      // for its KeyParam.
      if (note.playType == 1 || note.playType == 11) touches.push_back({note.toneIndex, time, time + 50});
      if (note.playType == 2) touches.push_back({note.toneIndex, time, time + note.KeyParam});
      double step = time;
      for (size_t i = 0; i < note.slideTones.size(); ++i) {
        // The finger reaches a tone just as it leaves the one before. A slide at 1000 with times
        // 300 and 0 gives touches from 1000 to 1300 and from 1300 to 1350.
        const double stay = note.slideTimes[i] > 0 ? note.slideTimes[i] : 50;
        touches.push_back({note.slideTones[i], step, step + stay});
        step += stay;
      }
    }
    return touches;
  }

  // The same with a pause in the middle of each hold and slide.
  void PlayWithPauses(const Notes& notes) {
    Start(notes, Perfect(notes));
    for (const auto& note : notes) {
      const int length = Proj_Pvlo::HoldLength(note);
      // Notes without a length have no middle to pause in.
      if (length == 0) continue;
      RunTo(note.time + length / 2.0);
      level->LevelPlayPause(false, false);
      // Five frames, about 83 ms, go by during the pause. If they moved the song on, the touches
      // would no longer fit and the judgements would differ.
      for (int i = 0; i < 5; ++i) level->Frame(1 / 60.0);
      level->LevelPlayPause(true, false);
    }
    while (level->GetResult() == QuietLevel::Result::None) level->Frame(1 / 60.0);
  }

  void PlayLevel(GamePlayMode mode, int difficulty) {
    SCOPED_TRACE("mode " + std::to_string(static_cast<int>(mode)) + ", difficulty " +
                 std::to_string(difficulty));
    GameDefine::SetPlayMode(mode);
    SetFall();
    const Notes notes = Chart(kSongs / GetParam().abc, difficulty, mode);
    // Without notes the checks below would say nothing about the chart.
    ASSERT_FALSE(notes.empty());
    const auto judgements = Play(notes, Perfect(notes));
    EXPECT_EQ(level->GetResult(), QuietLevel::Result::Success);
    EXPECT_EQ(control.LevelDataPlaying().BestScore, control.FullScore());
    EXPECT_EQ(control.GetLevelScoreSettleConfig(control.FullScore()).gradeText, "SSS");
    PlayWithPauses(notes);
    // Has to come before the next Play, as judged then belongs to the run without touches.
    EXPECT_EQ(judged, judgements);
    Play(notes, {});
    // Modes that wait stop for the missing touch and judge nothing. In the others the missed notes
    // use up the health.
    if (GameDefine::Mode().waits) {
      EXPECT_TRUE(level->IsLeftWaiting());
      EXPECT_EQ(judged.size(), 0u);
    } else {
      EXPECT_EQ(level->GetResult(), QuietLevel::Result::OutOfHealth);
    }
  }
  ~ChartsPlayed() override { GameDefine::SetPlayMode(GamePlayMode::LevelPlay); }
};

TEST_P(ChartsPlayed, APerfectRunReachesTheFullScoreInSpiteOfPausesAndIdlenessLoses) {
  // A song with a single level is a lesson, played in one mode at difficulty 0.
  if (GetParam().difficultLevel.size() == 1) return PlayLevel(GamePlayMode::Func, 0);
  PlayLevel(GamePlayMode::PausePlay, 1);
  // Four modes with three difficulties, and the one above, make 13 levels for such a song.
  for (const GamePlayMode mode : {GamePlayMode::LevelPlay, GamePlayMode::MusicPlay,
                                  GamePlayMode::NoLineKeyPlay, GamePlayMode::NoLineNoKeyPlay})
    for (int difficulty = 1; difficulty <= 3; ++difficulty) PlayLevel(mode, difficulty);
}

// The song's id makes the test's name, so ids in the list have to differ: GoogleTest refuses equal
// names.
INSTANTIATE_TEST_SUITE_P(All, ChartsPlayed, testing::ValuesIn(pack::ReadSongs(kSongs / "songs.json")),
                         [](const auto& info) { return "Song" + std::to_string(info.param.id); });

}  // namespace
