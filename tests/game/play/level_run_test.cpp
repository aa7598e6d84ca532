/*
 * Plays short levels on scripted touches and checks what comes out: verdicts, health, result, the
 * price of a relive, items, tones and, at the end, scene objects. A typical test hands its notes
 * to Start or Play, steps frames until GetResult leaves None or the clock reaches a point, then
 * reads judged and control. The SeenField tests build their own Level, whose GetToneBlock hands
 * out real scene objects, and read places and lengths back from the scene. One test calls
 * MendNoteRow alone, without a level.
 */
#include <gmock/gmock.h>

#include "engine/render/drawable.h"
#include "engine/scene/scene_object.h"
#include "game/config/tables/music_play_config.h"
#include "game/config/tables/note_rows.h"
#include "game/config/tables/system_tables.h"
#include "level_fixture.h"

namespace {

using engine::SceneObject;
using Proj_Pvlo::LevelItemType;
using testing::ElementsAre;

TEST_F(LevelTest, PausedHoldsAndSlidesGoOnWhereTheyStood) {
  const Notes notes = {Hold(1, 3000, 1000, 250), Slide(3000, {2, 3}, {600, 0}, 100), Tap(4, 3500)};
  const Touches touches = {{1, 3000, 4050}, {2, 3000, 3600}, {3, 3600, 3700}, {4, 3500, 3550}};
  const auto expected = Play(notes, touches);
  // The pauses aim just before the heads at 3000, just after them, before the hold's check at
  // 3250, before the tap at 3500, before the slide's second key at 3600, and into the last stretch
  // of the hold.
  for (const int pauseMs : {2990, 3020, 3240, 3490, 3590, 3900}) {
    Start(notes, touches);
    RunTo(pauseMs);
    level->LevelPlayPause(false, false);
    const double clock = level->ClockMs();
    // Over three seconds of frames, longer than what is left of the notes, so a clock that crept
    // on would be noticed.
    for (int i = 0; i < 200; ++i) level->Frame(1 / 60.0);
    EXPECT_EQ(level->ClockMs(), clock);
    level->LevelPlayPause(true, false);
    while (level->GetResult() == QuietLevel::Result::None) level->Frame(1 / 60.0);
    // Judgements hold their clock too, so equality means that each verdict fell at the same
    // millisecond as in the run without a pause.
    EXPECT_EQ(judged, expected) << "paused at " << pauseMs;
  }
}

// Twelve notes at once, of which the tenth takes the last health.
TEST_F(LevelTest, HealthIsLostOnceUntilTheRelive) {
  Notes notes;
  // Three notes on each of the keys 1 to 4. With no touches each is a miss at 10 health, so 100 is
  // used up by the tenth and two notes are still open.
  for (int i = 0; i < 12; ++i) notes.push_back(Tap(1 + i % 4, 2000));
  Play(notes, {});
  EXPECT_EQ(level->GetResult(), QuietLevel::Result::OutOfHealth);
  EXPECT_EQ(judged.size(), 10u);
  // Already 1 before Relive is called: the count rises with the loss, and the relive below leaves
  // it alone.
  EXPECT_EQ(control.LevelDataPlaying().ReliveCount, 1);
  EXPECT_FALSE(control.ActiveUpdate());
  // Five seconds in which the two open notes must not be judged, since the control no longer
  // updates.
  for (int i = 0; i < 300; ++i) level->Frame(1 / 60.0);
  EXPECT_EQ(judged.size(), 10u);

  level->Relive();
  EXPECT_EQ(control.LevelHP(), 100);
  while (level->GetResult() == QuietLevel::Result::None) level->Frame(1 / 60.0);
  EXPECT_EQ(level->GetResult(), QuietLevel::Result::Success);
  EXPECT_EQ(judged.size(), 12u);
  // The relive fills health to 100, then the two open notes are missed: 100 - 2 * 10 = 80.
  EXPECT_EQ(control.LevelHP(), 80);
  EXPECT_EQ(control.LevelDataPlaying().ReliveCount, 1);
}

// A late hold misses several checks at a stroke; the first one ends the level.
TEST_F(LevelTest, ManyMissesAtOnceLoseTheLevelOnce) {
  Notes notes;
  for (int i = 0; i < 9; ++i) notes.push_back(Tap(1 + i % 4, 1000));
  // Nine missed taps leave 10 health. This hold has a check every 50 ms for 400 ms, but its first
  // miss brings health to 0, so MissCount has to stop at 10.
  notes.push_back(Hold(1, 3000, 400, 50));
  Play(notes, {});
  EXPECT_EQ(level->GetResult(), QuietLevel::Result::OutOfHealth);
  EXPECT_EQ(control.LevelDataPlaying().ReliveCount, 1);
  EXPECT_EQ(control.LevelDataPlaying().MissCount, 10);
}

TEST_F(LevelTest, ASongWhoseLastNoteCostsTheLastHealthEndsAfterTheRelive) {
  Notes notes;
  // One millisecond apart, so the tenth miss is both the last note and the last health.
  for (int i = 0; i < 10; ++i) notes.push_back(Tap(1 + i % 4, 2000 + i));
  Play(notes, {});
  ASSERT_EQ(level->GetResult(), QuietLevel::Result::OutOfHealth);
  // Ten seconds with no note left to judge. The finished song must not turn the loss into a
  // success before Relive.
  for (int i = 0; i < 600; ++i) level->Frame(1 / 60.0);
  EXPECT_EQ(level->GetResult(), QuietLevel::Result::OutOfHealth);
  level->Relive();
  for (int i = 0; i < 600; ++i) level->Frame(1 / 60.0);
  EXPECT_EQ(level->GetResult(), QuietLevel::Result::Success);
}

TEST_F(LevelTest, TheReliveDoublesItsPriceUpToTheCap) {
  Start({Tap(1, 1000)}, {});
  // The base of 100 doubles with each death: 100, 200, 400, 800. The fifth would cost 1600 and is
  // held at 800. With 4000 deaths the doubling would go far beyond an int, so the cap has to act
  // before that.
  const std::pair<int, int> prices[] = {{1, 100}, {2, 200},  {3, 400},   {4, 800},
                                        {5, 800}, {40, 800}, {4000, 800}};
  for (const auto& [deaths, price] : prices) {
    control.LevelDataPlaying().ReliveCount = deaths;
    EXPECT_EQ(control.GetReliveGoldCost(), price) << deaths;
  }
}

TEST_F(LevelTest, GainsBeyondFullHealthAreLostWhole) {
  Start({Tap(1, 1000), Tap(1, 2000), Tap(1, 3000)}, {{1, 2000, 2050}, {1, 3000, 3050}});
  // The untouched tap costs 10, leaving 90, and the first hit makes 97. The second would make 104,
  // so its whole gain is dropped instead of being cut to 3.
  Proj_Pvlo::SystemTables::Instance().settingConfig.CorrectHP = 7;
  std::vector<int> health;
  // Each reading comes 500 ms after a note, when its verdict has fallen.
  for (const int clock : {1500, 2500, 3500}) RunTo(clock), health.push_back(control.LevelHP());
  EXPECT_THAT(health, ElementsAre(90, 97, 97));
}

TEST_F(LevelTest, OfFaultyHoldsAndSlidesTheHeadRemains) {
  struct Case {
    Proj_Pvlo::MusicPlayConfig row;
    int type;  // -1: nothing is left
  };
  // A hold without an interval shrinks to a tap, and so does a slide with fewer times than keys or
  // with a single key. Key 0 and type 4 leave nothing, and MendNoteRow answers false.
  const Case cases[] = {{Hold(1, 1000, 500, 100), 2},        {Hold(1, 1000, 500, 0), 1},
                        {Slide(1000, {1, 2}, {100}, 50), 1}, {Slide(1000, {1}, {0}, 50), 1},
                        {Hold(0, 1000, 500, 0), -1},         {Tap(1, 1000, 4), -1}};
  for (const Case& one : cases) {
    // A copy, because MendNoteRow changes the row in place and the failure message prints the type
    // it had before.
    auto row = one.row;
    EXPECT_EQ(Proj_Pvlo::MendNoteRow(row) ? row.playType : -1, one.type) << one.row.playType;
  }
}

class Item : public Proj_Pvlo::LevelItemBase {
 public:
  Item(Proj_Pvlo::LevelItemType type, int uses) : type_(type), uses_(uses) {}
  Proj_Pvlo::LevelItemType LevelItemType() const override { return type_; }
  int ItemUseCount() const override { return uses_; }
  // The first test guards the countdown, so a spent item answers false and uses_ stays at 0.
  bool TriggerLevelItem() override { return uses_ > 0 && uses_-- > 0; }
  void RebackLevelItem() override {}

 private:
  Proj_Pvlo::LevelItemType type_;
  int uses_;
};

TEST_F(LevelTest, ItemsMendMisses) {
  struct Case {
    const char* what;
    std::vector<LevelItemType> items;  // one use each
    Notes notes;
    Touches touches;
    const char* types;
  };
  // Checks at 3250, 3500 and 3750 follow the head, so this hold gives four verdicts when it is
  // played through.
  const auto hold = Hold(1, 3000, 750, 250);
  const auto slide = Slide(3000, {2, 3}, {200, 0}, 100);
  // In the first case one tap uses up all three items on its way from Miss to Perfect, so the
  // second stays a Miss. MissToGood does nothing for a hold. The hold let go at 3300 has its head
  // and the check at 3250 as Perfect; the item turns the checks at 3500 and 3750 into Great and is
  // then spent, so the next hold is missed. In the last case the slide's first key is held for its
  // 200 ms and only the untouched second key needs the item.
  const Case cases[] = {
      {"a tap climbs as far as the items reach",
       {LevelItemType::MissToGood, LevelItemType::GoodToGreat, LevelItemType::GreatToPerfect},
       {Tap(1, 2000), Tap(1, 3000)},
       {},
       "Perfect Miss "},
      {"taps only", {LevelItemType::MissToGood}, {hold}, {}, "Miss "},
      {"a missed hold goes on by itself",
       {LevelItemType::HoldLineBlock_Polish},
       {hold},
       {},
       "Great Great Great Great "},
      {"a hold let go",
       {LevelItemType::HoldLineBlock_Polish},
       {hold, Hold(1, 5000, 500, 250)},
       {{1, 3000, 3300}},
       "Perfect Perfect Great Great Miss "},
      {"an end tap",
       {LevelItemType::SlideLineBlock_Click_Polish},
       {slide},
       {{2, 3000, 3200}},
       "Perfect Perfect Perfect Great "},
  };
  for (const Case& one : cases) {
    Start(one.notes, one.touches);
    for (size_t i = 0; i < one.items.size(); ++i)
      control.LevelItems.Add(static_cast<int>(i), std::make_shared<Item>(one.items[i], 1));
    while (level->GetResult() == QuietLevel::Result::None) level->Frame(1 / 60.0);
    EXPECT_EQ(Types(), one.types) << one.what;
  }
}

TEST_F(LevelTest, NotesSoundByTheirJudgementAndFadeAtTheEnd) {
  const Notes notes =
      Number({Tap(1, 1000, 0), Tap(1, 2000), Tap(1, 3000), Tap(2, 4000), Tap(1, 5000, 0), Tap(1, 6000, 0)});
  // Built by hand, since Start has no place for the third argument, the 2000 ms over which the
  // tones fade.
  level = std::make_unique<QuietLevel>(notes, Touches{{1, 2000, 2050}, {2, 4000, 4050}}, 2000);
  std::vector<std::pair<int, float>> tones;
  level->onTone = [&](const auto& row, float force) { tones.emplace_back(row.id, force); };
  while (level->GetResult() == QuietLevel::Result::None) level->Frame(1 / 60.0);
  // The notes of type 0 sound without a touch, and the missed note 3 sounds at 0.65. The fade ends
  // with the last note at 6000, so it starts at 4000 with 1, is at 0.5 by 5000 and reaches 0 at
  // 6000.
  EXPECT_THAT(tones, ElementsAre(testing::Pair(1, 1.f), testing::Pair(2, 1.f), testing::Pair(3, 0.65f),
                                 testing::Pair(4, 1.f), testing::Pair(5, 0.5f), testing::Pair(6, 0.f)));
}

TEST_F(LevelTest, NotesOfARecordingAreJudgedSilently) {
  using Proj_Pvlo::GameDefine;
  const Notes notes = {Hold(1, 2000, 400, 100), Slide(3000, {2, 3}, {300, 0}, 100), Tap(4, 4000)};
  const Touches touches = {{1, 2000, 2450}, {2, 3000, 3300}, {3, 3300, 3400}};
  const auto expected = Play(notes, touches);
  // The mode is set only while the level is built. The level has to remember it, since the frames
  // below run after it is set back.
  GameDefine::SetPlayMode(Proj_Pvlo::GamePlayMode::MusicPlay);
  Start(notes, touches);
  GameDefine::SetPlayMode(Proj_Pvlo::GamePlayMode::LevelPlay);
  level->onTone = [](const auto& row, float) { ADD_FAILURE() << "note " << row.id << " sounds"; };
  while (level->GetResult() == QuietLevel::Result::None) level->Frame(1 / 60.0);
  EXPECT_EQ(judged, expected);
}

// A field that shows its notes; it counts what it has lent.
class SeenField : public LevelTest {
 protected:
  class Level : public QuietLevel {
   public:
    using QuietLevel::QuietLevel;
    // Blocks get the child paths the hold test looks up, such as gameObjectLine/normalBar/line.
    // The slide template is not counted, so lent comes back to 0 only if each block is returned
    // through ReleaseToneBlock.
    SceneObject* GetToneBlock(const Proj_Pvlo::Audio::ToneBlockParams& params) override {
      if (params.type == Proj_Pvlo::Touch::TouchToneType::SlideLine) return SlideTemplate();
      ++lent;
      SceneObject* const block = SceneObject::Create("pooled");
      SceneObject* const lines = SceneObject::Create("gameObjectLine", block);
      for (const char* name : {"normalBar", "grayBar"}) {
        SceneObject* const bar = SceneObject::Create(name, lines);
        SceneObject::Create("line", bar)->Add<engine::MeshRenderer>();
        SceneObject::Create("bar", bar);
      }
      return block;
    }
    void ReleaseToneBlock(SceneObject* block, const Proj_Pvlo::Audio::ToneBlockParams&) override {
      --lent;
      SceneObject::Destroy(block);
    }
    // Two units from key to key: a slide from key 3 to key 5 goes 4.00 to the side.
    float KeySpacing() const override { return 2; }
    int lent = 0;

   private:
    SceneObject* SlideTemplate() {
      SceneObject* const parts = SceneObject::Create("parts");
      for (const char* side : {"Slide_Normal", "Slide_Gray"}) {
        SceneObject* const half = SceneObject::Create(side, parts);
        for (const char* part : {"Block", "Line1", "Line2", "Joint", "Arrow", "Bar"})
          SceneObject::Create(part, half);
      }
      return parts;
    }
  };
};

TEST_F(SeenField, PicturesFollowTheClockAndGoBack) {
  Level seen(Number({Tap(1, 3000), Hold(2, 3000, 1200, 300), Tap(1, 9000)}), {{2, 3000, 3100}});
  const auto run = [&](double clock) {
    while (seen.ClockMs() < clock) seen.Frame(1 / 144.0);
  };
  run(1200);
  SceneObject* const tap = SceneObject::Find("ToneBlock_1");
  SceneObject* const hold = SceneObject::Find("ToneBlock_2");
  ASSERT_TRUE(tap && hold);
  // Near clock 1200 the tap has 1800 of its 3000 ms left, so it stands near 15. The real clock is
  // used because run may overshoot by a frame.
  EXPECT_FLOAT_EQ(tap->Position().z, static_cast<float>(25 * (3000 - seen.ClockMs()) / 3000));
  // 1200 ms of hold at 25 units in 3000 ms make a line of 10.
  EXPECT_FLOAT_EQ(hold->Child("gameObjectLine/normalBar/line")->LocalScale().z, 10);
  EXPECT_FLOAT_EQ(hold->Child("gameObjectLine/grayBar/bar")->LocalPosition().z, 10);
  const auto* const gray = hold->Child("gameObjectLine/grayBar/line")->Get<engine::MeshRenderer>();
  EXPECT_FALSE(gray->Enabled());
  run(3400);  // let go
  EXPECT_TRUE(gray->Enabled());
  // By now the missed tap has gone back and the tap at 9000 is not out yet, so only the hold is
  // lent.
  EXPECT_EQ(seen.lent, 1);
  run(5000);
  EXPECT_EQ(seen.lent, 0);
  while (seen.GetResult() == QuietLevel::Result::None) seen.Frame(1 / 60.0);
  EXPECT_EQ(seen.lent, 0);
}

TEST_F(SeenField, SlidesLieOverTheirTracks) {
  Level seen(Number({Slide(3000, {3, 5}, {400, 0}, 100), Slide(3000, {2, 1}, {300, 600}, 100)}), {});
  while (seen.ClockMs() < 100) seen.Frame(1 / 60.0);
  struct Part {
    std::string name;
    float x, z, yaw, length;
  };
  // Two decimals hide float noise, while ElementsAre still checks the order of the parts.
  const auto partsOf = [](const char* block) {
    std::vector<std::string> parts;
    for (const auto& part : SceneObject::Find(block)->Child("gameObjectSlide_Normal")->Children()) {
      const engine::Vec3 place = part->LocalPosition();
      char text[100];
      std::snprintf(text, sizeof text, "%s %.2f %.2f turned %.0f long %.2f", part->Name().c_str(), place.x,
                    place.z, part->LocalEuler().y, part->LocalScale().z);
      parts.push_back(text);
    }
    return parts;
  };
  // The 400 ms on the first key make 25 * 400 / 3000 = 3.33 forward, and the line stops 0.43 short
  // of that to leave room for the joint. The second key has a time of 0, so its line has no length
  // and the slide ends in an arrow.
  EXPECT_THAT(partsOf("ToneBlock_1"),
              ElementsAre("Block 0.00 0.00 turned 0 long 1.00", "Line1 0.00 0.00 turned 0 long 2.90",
                          "lineToLine 0.43 3.33 turned 90 long 3.12", "Joint 0.00 3.33 turned 135 long 1.00",
                          "lineEnd 0.00 2.90 turned 0 long 1.00", "Line1 4.00 3.33 turned 0 long 0.00",
                          "Arrow 4.00 3.33 turned 90 long 1.00"));
  // Here the track turns left, so x and the angles of the turn are negative. The second key is
  // held for 600 ms, which adds 5.00 to 2.50, and a bar closes the slide at 7.50.
  EXPECT_THAT(
      partsOf("ToneBlock_2"),
      ElementsAre("Block 0.00 0.00 turned 0 long 1.00", "Line1 0.00 0.00 turned 0 long 2.07",
                  "lineToLine -0.43 2.50 turned -90 long 1.14", "Joint 0.00 2.50 turned -135 long 1.00",
                  "lineEnd 0.00 2.07 turned 0 long 1.00", "Joint -2.00 2.50 turned 45 long 1.00",
                  "Line1 -2.00 2.93 turned 0 long 4.57", "Bar -2.00 7.50 turned 0 long 1.00"));
}

}  // namespace
