// What follows on a won, lost or left level.
#include "game/config/main/rooms.h"
#include "game/config/tables/activity_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_fun_base.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/progress/achievements/achieve_control.h"
#include "game/progress/playfun/play_fun_level.h"
#include "player_fixture.h"

using namespace Proj_Pvlo;

namespace {

// Sets up what a finished level needs. Run puts the kind, the level and the judged result into the
// game's singletons, then has the registry make the run; the tests end it with PlayModeSuccess or
// PlayModeOver and look at the player, the windows asked for and the reports. The singletons keep
// the values until the next Run.
class ActivityTest : public PlayerTest {
 protected:
  ActivityTest() {
    RegisterActivities();
    MusicTables::Instance().dicSettleScore = {{1, {}}};
    // The braces above give a default row, so its id has to be set to match its key.
    MusicTables::Instance().dicSettleScore.At(1).id = 1;
  }

  // A run as the touch control has judged it.
  std::shared_ptr<Level::PlayFunBase> Run(GamePlayFun kind, int level, int score) {
    GameDefine::PlayFun = kind;
    Level::LevelControl::I().LevelId = level;
    touch.LevelDataPlaying() = Won(level, score, 0);
    return Level::PlayFunRegistry::Make(kind);
  }

  Touch::TouchControl& touch = Touch::TouchControl::I();
};

}  // namespace

TEST_F(ActivityTest, AWonLevelIsRecordedAndPaidOnce) {
  const auto run = Run(GamePlayFun::SelectLevel, 11, 800);
  run->PlayModeSuccess();
  // The same run ends twice, yet the gold goes from 100 to 120 only once.
  run->PlayModeSuccess();
  EXPECT_TRUE(Asked("SettleUI"));
  EXPECT_EQ(Player().playerLevelDatas.At(11).BestScore, 800);
  EXPECT_EQ(Player().playerLevelDatas.At(11).SettleScoreId, 1);
  EXPECT_EQ(Player().PlayerGold(), 120);
  // A lower score than the best is still paid, since the payment belongs to the run and not to the
  // record.
  const auto next = Run(GamePlayFun::SelectLevel, 11, 700);
  next->PlayModeSuccess();
  EXPECT_EQ(Player().PlayerGold(), 140) << "the next run is another one";
}

TEST_F(ActivityTest, AWinTellsHowFarThePlayerHasCome) {
  Run(GamePlayFun::SelectLevel, 11, 800)->PlayModeSuccess();
  const std::string first = Reported("activity_success");
  EXPECT_THAT(first, testing::HasSubstr(R"("activity_name":"debutroad")"));
  EXPECT_THAT(first, testing::HasSubstr(R"("activity_step_old":0,"activity_step_new":1)"));
  // A better score on a level already won must not count as another step, so the last report stays
  // the first one.
  Run(GamePlayFun::SelectLevel, 11, 900)->PlayModeSuccess();
  EXPECT_EQ(Reported("activity_success"), first) << "the same level again is no progress";
}

TEST_F(ActivityTest, LostAndOfflineLevelsLeaveNoTrace) {
  Run(GamePlayFun::SelectLevel, 11, 800)->PlayModeOver();
  EXPECT_TRUE(Asked("GameOverUI"));
  // Both runs carry 800 points, so a trace of either would show in the best score, and a payment
  // in the gold.
  Run(GamePlayFun::Offline, 11, 800)->PlayModeSuccess();
  EXPECT_TRUE(Asked("Settle_OfflineUI"));
  EXPECT_EQ(Player().playerLevelDatas.At(11).BestScore, 0);
  EXPECT_EQ(Player().PlayerGold(), 100);
}

TEST_F(ActivityTest, OfflineAnotherSongIsRecommended) {
  // Each call replaces the whole table, so that only the given songs can be recommended.
  const auto offline = [this](std::vector<int> songs) {
    ActivityTables::Instance().dicOffline.Clear();
    for (const int song : songs) {
      OfflineConfig row;
      row.id = row.musicId = song;
      ActivityTables::Instance().dicOffline.Add(song, row);
    }
    return PlayFun_Offline::GetOfflineRecommendMusic();
  };
  Run(GamePlayFun::Offline, 11, 0);
  // Song 1 is the one just played and must not come back. Were both drawn evenly, ten rounds in a
  // row would hide it only once in 1024 times.
  for (int i = 0; i < 10; ++i) EXPECT_EQ(offline({1, 2})->id, 2);
  EXPECT_EQ(offline({1}), nullptr);
}
