#include "level_fixture.h"

namespace {

// Every kind of note once: hit, late, held, followed to its end tap, and missed.
TEST_F(LevelTest, JudgesASongTheSameAtAnyFrameRate) {
  const Notes notes = {Tap(1, 2000), Tap(2, 2500), Hold(3, 3000, 1000, 250),
                       Slide(5000, {2, 3}, {400, 0}, 100), Tap(1, 7000)};
  const Touches touches = {
      {1, 2000, 2080}, {2, 2600, 2680}, {3, 3000, 4150}, {2, 5000, 5390}, {3, 5400, 5500}};
  const std::vector<Judgement> expected = {{1, 2000, "Perfect"}, {2, 2600, "Great"},   {3, 3000, "Perfect"},
                                           {3, 3250, "Perfect"}, {3, 3500, "Perfect"}, {3, 3750, "Perfect"},
                                           {3, 4000, "Perfect"}, {4, 5000, "Perfect"}, {4, 5100, "Perfect"},
                                           {4, 5200, "Perfect"}, {4, 5300, "Perfect"}, {4, 5400, "Perfect"},
                                           {4, 5400, "Perfect"}, {5, 7216, "Miss"}};
  for (const double fps : {30, 60, 144}) {
    int newBests = 0;
    const auto bests = GameFrame::MsgDispatcher::Subscribe("Touch_Combo", [&] { ++newBests; });
    EXPECT_EQ(Play(notes, touches, fps), expected) << fps;
    EXPECT_EQ(level->GetResult(), QuietLevel::Result::Success);
    const auto& data = control.LevelDataPlaying();
    EXPECT_EQ(data.PerfectCount, 12);
    EXPECT_EQ(data.GreatCount, 1);
    EXPECT_EQ(data.MissCount, 1);
    EXPECT_EQ(data.MaxHitCount, 13);
    EXPECT_EQ(newBests, 13);
    EXPECT_EQ(data.BestScore, 1560);
    EXPECT_EQ(control.FullScore(), 1800);
    EXPECT_EQ(control.LevelHP(), 90);
    EXPECT_EQ(control.GetLevelScoreSettleConfig(data.BestScore).gradeText, "A");
  }
}

}  // namespace
