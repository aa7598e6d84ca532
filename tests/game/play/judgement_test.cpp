/*
 * Plays songs through the level with scripted touches and compares the judgements by note, time
 * and type. Notes and touches are given in ms of the level's clock, and Play runs them at a chosen
 * frame rate, leaving counts and scores in control. The outcome must not depend on that rate, so
 * songs are run at several. Types() strings together the types of the last run.
 */
#include <random>

#include "game/config/tables/music_play_config.h"
#include "game/config/tables/system_tables.h"
#include "level_fixture.h"

namespace {

// Every kind of note once: hit, late, held, followed to its end tap, and missed.
TEST_F(LevelTest, JudgesASongTheSameAtAnyFrameRate) {
  const Notes notes = {Tap(1, 2000), Tap(2, 2500), Hold(3, 3000, 1000, 250),
                       Slide(5000, {2, 3}, {400, 0}, 100), Tap(1, 7000)};
  const Touches touches = {
      {1, 2000, 2080}, {2, 2600, 2680}, {3, 3000, 4150}, {2, 5000, 5390}, {3, 5400, 5500}};
  // The hold is judged at its head and then every 250 ms up to its end at 4000. The slide is
  // checked every 100 ms, and its last stretch of length 0 makes an end tap on track 3, so 5400
  // stands there twice. The untouched tap is missed 216 ms late.
  const std::vector<Judgement> expected = {{1, 2000, "Perfect"}, {2, 2600, "Great"},   {3, 3000, "Perfect"},
                                           {3, 3250, "Perfect"}, {3, 3500, "Perfect"}, {3, 3750, "Perfect"},
                                           {3, 4000, "Perfect"}, {4, 5000, "Perfect"}, {4, 5100, "Perfect"},
                                           {4, 5200, "Perfect"}, {4, 5300, "Perfect"}, {4, 5400, "Perfect"},
                                           {4, 5400, "Perfect"}, {5, 7216, "Miss"}};
  for (const double fps : {30, 60, 144}) {
    int newBests = 0;
    // All 13 hits come before the one miss, so each of them raises the best combo and sends this
    // message.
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
    // data refers into control and stays readable without the level. 1560 of 1800 is 86.7 percent,
    // which earns an A.
    level.reset();  // the settlement comes after the level
    EXPECT_EQ(control.GetLevelScoreSettleConfig(data.BestScore).gradeText, "A");
  }
}

// Dense songs, played by a clumsy hand.
TEST_F(LevelTest, ChanceSongsAreJudgedTheSameAtAnyFrameRate) {
  // The fixed seed gives the same 40 songs on each run, so a failure can be repeated.
  std::mt19937 random(5);
  const auto pick = [&](int low, int high) { return std::uniform_int_distribution<int>(low, high)(random); };
  // At 10 health a miss, a clumsy hand could end the song early and leave little to compare.
  Proj_Pvlo::SystemTables::Instance().settingConfig.MissHP = 2;
  for (int song = 0; song < 40; ++song) {
    Notes notes;
    Touches touches;
    for (int i = 0, time = 500; i < 50; ++i, time += pick(0, 400)) {
      const int key = pick(1, 4), next = key < 4 ? key + 1 : 3, length = pick(100, 900);
      // All four kinds are built before one is picked, so the number of draws does not hang on the
      // choice. A second stretch of 0 makes an end tap, one of 300 a stretch to follow.
      const Proj_Pvlo::MusicPlayConfig kinds[] = {Tap(key, time), Tap(key, time, 0),
                                                  Hold(key, time, length, 100),
                                                  Slide(time, {key, next}, {length, pick(0, 1) * 300}, 90)};
      notes.push_back(kinds[pick(0, 3)]);
      const double down = time + pick(-1500, 1500) / 10.0;
      touches.push_back({key, down, down + pick(0, 1000)});
      if (pick(0, 1)) touches.push_back({next, down + length, down + length + 100});
    }
    const auto judgements = Play(notes, touches, 60);
    // Copied, since the next Play replaces the data. This run at 60 frames is the yardstick for
    // the other rates.
    const int score = control.LevelDataPlaying().BestScore;
    for (const double fps : {17, 30, 144}) {
      EXPECT_EQ(Play(notes, touches, fps), judgements) << "song " << song << " at " << fps;
      EXPECT_EQ(control.LevelDataPlaying().BestScore, score);
    }
  }
}

// Each row of the table of windows, at its edges.
TEST_F(LevelTest, JudgesATapByItsDistanceInTime) {
  struct Case {
    int early;  // ms before the note
    int adapt;
    const char* type;  // empty: the note is left alone, and missed later
  };
  // With no adapt, Perfect ends below 60, Great below 132, and Good at 192 early or just under 216
  // late. An adapt of 30 narrows the first three to 30, 102 and 162, but lets the note wait until
  // 246 late; -30 does the opposite.
  const Case cases[] = {
      {241, 0, "Miss"},      {240, 0, "Miss"},    {193, 0, "Miss"},     {192, 0, "Good"},
      {132, 0, "Good"},      {131, 0, "Great"},   {60, 0, "Great"},     {59, 0, "Perfect"},
      {-59, 0, "Perfect"},   {-60, 0, "Great"},   {-131, 0, "Great"},   {-132, 0, "Good"},
      {-215, 0, "Good"},     {-217, 0, "Miss"},   {30, 30, "Great"},    {29, 30, "Perfect"},
      {-29, 30, "Perfect"},  {-30, 30, "Great"},  {-102, 30, "Good"},   {163, 30, "Miss"},
      {162, 30, "Good"},     {-245, 30, "Good"},  {89, -30, "Perfect"}, {90, -30, "Great"},
      {-89, -30, "Perfect"}, {-185, -30, "Good"}, {222, -30, "Good"},   {223, -30, "Miss"},
  };
  for (const int rate : {75, 100, 200}) {
    for (const Case& one : cases) {
      SetFall(rate, one.adapt);
      const double touch = 3000 - one.early;
      const auto judgements = Play({Tap(1, 3000)}, {{1, touch, touch + 50}}, 50);
      ASSERT_EQ(judgements.size(), 1u);
      EXPECT_EQ(judgements[0].type, one.type) << one.early << " ms early, adapted by " << one.adapt;
      // A touch 240 early is taken and judged Miss at once, at 2760. One 241 early is left alone,
      // and the note is missed at 3216; a touch 217 late finds it gone.
      const bool isTaken = one.early <= 240 - one.adapt && one.early > -216 - one.adapt;
      EXPECT_EQ(judgements[0].clock, isTaken ? touch : 3216 + one.adapt) << one.early << ", " << one.adapt;
    }
  }
}

TEST_F(LevelTest, OnlyANewPressHitsTheNextNote) {
  struct Case {
    const char* what;
    Touches touches;
    const char* types;
  };
  // A key held by one finger takes no new press from a second. The press at 2216 is used up by the
  // first note in the moment it is missed, so the second note, only 116 ms past, is not hit
  // either.
  const Notes notes = {Tap(1, 2000), Tap(1, 2100)};
  const Case cases[] = {
      {"a finger that stays", {{1, 2000, 2400}}, "Perfect Miss "},
      {"a second finger beside the first", {{1, 2000, 2400}, {1, 2100, 2200}}, "Perfect Miss "},
      {"lifted for less than a frame", {{1, 2000, 2099}, {1, 2100, 2200}}, "Perfect Perfect "},
      {"both within one frame", {{1, 2001, 2002}, {1, 2060, 2061}}, "Perfect Perfect "},
      {"at the very moment of the miss", {{1, 2216, 2250}}, "Miss Miss "},
      {"the second finger stays", {{1, 2000, 2050}, {1, 2040, 2400}, {1, 2100, 2200}}, "Perfect Miss "},
  };
  for (const Case& one : cases) {
    for (const double fps : {30, 144}) {
      Play(notes, one.touches, fps);
      EXPECT_EQ(Types(), one.types) << one.what << " at " << fps;
    }
  }
}

TEST_F(LevelTest, ChecksHoldsAndSlidesWhileTheyLast) {
  struct Case {
    const char* what;
    Notes notes;
    Touches touches;
    const char* types;
  };
  const auto hold = Hold(1, 3000, 1000, 250);
  const auto slide = Slide(3000, {2, 3}, {500, 500}, 100);
  const auto arrow = Slide(3000, {2, 3}, {400, 0}, 100);
  // The checks take the head's type: touched 100 early, all five are Great. A head 210 late has
  // let the checks at 3100 and 3200 pass and still gets all ten. A missed check ends the note, as
  // at 3750 after a release at 3600, while the gap from 3300 to 3400 lies between two checks and
  // costs nothing.
  const Case cases[] = {
      {"touched early", {hold}, {{1, 2900, 4000}}, "Great Great Great Great Great "},
      {"let go in the middle", {hold}, {{1, 3000, 3600}}, "Perfect Perfect Perfect Miss "},
      {"late head makes up for passed checks",
       {Hold(1, 3000, 1000, 100)},
       {{1, 3210, 4000}},
       "Good Good Good Good Good Good Good Good Good Good Good "},
      {"never touched", {hold}, {}, "Miss "},
      {"head far too early", {hold}, {{1, 2800, 4000}}, "Miss "},
      {"let go and touched again",
       {hold},
       {{1, 3000, 3300}, {1, 3400, 4100}},
       "Perfect Perfect Perfect Perfect Perfect "},
      {"no more checks than fit", {Hold(1, 3000, 150, 100)}, {{1, 3210, 3400}}, "Good Good "},
      {"followed",
       {slide},
       {{2, 3000, 3480}, {3, 3520, 4000}},
       "Perfect Perfect Perfect Perfect Perfect Perfect Perfect Perfect Perfect Perfect Perfect "},
      {"not followed", {slide}, {{2, 3000, 4000}}, "Perfect Perfect Perfect Perfect Perfect Perfect Miss "},
      {"end tap missed", {arrow}, {{2, 3000, 3500}}, "Perfect Perfect Perfect Perfect Perfect Miss "},
      {"end tap judged by its own time",
       {arrow},
       {{2, 3000, 3450}, {3, 3500, 3600}},
       "Perfect Perfect Perfect Perfect Perfect Great "},
      {"no end tap behind a missed head", {arrow}, {{3, 3400, 3500}}, "Miss Miss Miss "},
  };
  for (const Case& one : cases) {
    for (const double fps : {30, 144}) {
      Play(one.notes, one.touches, fps);
      EXPECT_EQ(Types(), one.types) << one.what << " at " << fps;
    }
  }
}

// An end tap lies between the other notes of its track, and a miss leaves them alone.
TEST_F(LevelTest, EndTapsStandInLineWithOtherNotes) {
  const Notes notes = {Slide(3000, {1, 2}, {400, 0}, 100), Tap(2, 3300), Tap(2, 3600)};
  // The slide's head and four checks, its end tap at 3400 and the two taps make 8.
  Play(notes, {{1, 3000, 3400}, {2, 3300, 3340}, {2, 3400, 3440}, {2, 3600, 3640}});
  EXPECT_EQ(control.LevelDataPlaying().PerfectCount, 8);
  EXPECT_EQ(control.LevelDataPlaying().MissCount, 0);
  Play(notes, {{1, 3000, 3400}, {2, 3300, 3340}, {2, 3600, 3640}});
  // The press at 3600 is on time for the tap and 200 late, still Good, for the end tap. Either may
  // take it, and the other is the one miss: 6 + 1 = 7.
  EXPECT_EQ(control.LevelDataPlaying().PerfectCount + control.LevelDataPlaying().GoodCount, 7);
  EXPECT_EQ(control.LevelDataPlaying().MissCount, 1);
}

}  // namespace
