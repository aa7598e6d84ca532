// Keys without tracks: they help fingers that come down beside a note.
#include "level_fixture.h"

namespace {

using Proj_Pvlo::GameDefine;
using Proj_Pvlo::GamePlayMode;

// The play mode is static and outlives the fixture, so the destructor puts LevelPlay back for the
// tests that follow.
class ShortKeysTest : public LevelTest {
 protected:
  ShortKeysTest() {
    GameDefine::SetPlayMode(GamePlayMode::NoLineKeyPlay);
    SetFall();
  }
  ~ShortKeysTest() override { GameDefine::SetPlayMode(GamePlayMode::LevelPlay); }
};

// A touch is a key, the time it comes down and the time it lifts. The judgements are joined in the
// order in which they fall, not in the order of the notes: in the second case key 4 is struck at
// 2000, and key 3 is missed only after 9000. A hold of 500 in steps of 100 counts both ends, hence
// six times Perfect.
TEST_F(ShortKeysTest, ATouchBesideTheNoteStrikesTheLowerOfItsNeighbours) {
  const struct {
    const char* what;
    Notes notes;
    Touches touches;
    std::string judged;
  } cases[] = {
      {"its own note comes first", {Tap(3, 2000), Tap(4, 2050)}, {{3, 2000, 2050}}, "Perfect Miss "},
      {"the right neighbour", {Tap(3, 9000), Tap(4, 2000)}, {{3, 2000, 2050}}, "Perfect Miss "},
      {"the lower one", {Tap(2, 2000), Tap(4, 2100), Tap(3, 9000)}, {{3, 2000, 2050}}, "Perfect Miss Miss "},
      {"the lower one is the right one",
       {Tap(4, 2000), Tap(2, 2100), Tap(3, 9000)},
       {{3, 2000, 2050}},
       "Perfect Miss Miss "},
      {"with nobody on its left", {Tap(2, 2000), Tap(1, 9000)}, {{1, 2000, 2050}}, "Perfect Miss "},
      {"two keys away", {Tap(5, 2000), Tap(4, 9000)}, {{3, 2000, 2050}}, "Miss Miss "},
      {"too early", {Tap(4, 2000), Tap(3, 9000)}, {{3, 1700, 1750}}, "Miss Miss "},
      {"a hold lasts as long as the finger",
       {Hold(4, 2000, 500, 100), Tap(3, 9000)},
       {{3, 2000, 2500}},
       "Perfect Perfect Perfect Perfect Perfect Perfect Miss "},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.what);
    Play(one.notes, one.touches);
    EXPECT_EQ(Types(), one.judged);
  }
}

// While a note waits the song stands, and fingers may come as late as they like.
TEST_F(ShortKeysTest, WaitingNotesHoldTheSongUntilTheyAreStruck) {
  GameDefine::SetPlayMode(GamePlayMode::PausePlay);
  // The middle note has type 0 and appears in no judgement, whether its key is touched or not.
  const Notes notes = {Tap(3, 2000, 11), Tap(1, 2500, 0), Tap(5, 3000, 11)};
  const std::vector<Judgement> perfect = {{1, 2000, "Perfect"}, {3, 3000, "Perfect"}};
  EXPECT_EQ(Play(notes, {{3, 2000, 2050}, {5, 3000, 3050}}), perfect);
  // The song stands at 2000 until key 3 comes at 9000. The next note is 1000 further on, so it
  // waits from 10000 until 17000, and both still count at their own times. The touch on key 1 does
  // not set the song going.
  EXPECT_EQ(Play(notes, {{1, 2100, 2150}, {3, 9000, 9050}, {5, 17000, 17050}}), perfect);
  EXPECT_EQ(level->GetResult(), QuietLevel::Result::Success);
  // Nobody strikes the last note, so it waits on and is not judged as a miss.
  Play(notes, {{3, 4000, 4050}});
  EXPECT_TRUE(level->IsLeftWaiting());
  EXPECT_EQ(Types(), "Perfect ");
}

}  // namespace
