// The world tour: which songs its stops get, and that they stay.
#include <string>

#include "framework/core/data/config_read.h"
#include "game/config/main/rooms.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/world_tour_tables.h"
#include "game/play/level/control/level_control.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/progress/playfun/play_fun_world_tour.h"
#include "game/progress/tour/world_tour_manager.h"
#include "player_fixture.h"

using namespace Proj_Pvlo;

namespace {

// Wins stops of the world tour and checks which song each stop gets and whether the player owns
// it. Begin replaces the tables with small ones written as JSON and then restarts the game, and
// Restart sets up the tour's data again after each start. WinAt plays one stop through to its
// settlement, after which a song for the next stop is either given at once or chosen by the
// player. Restarts in between show that the choice and the songs were kept.
class TourTest : public PlayerTest {
 protected:
  // The songs of stop 3 are 30, 31 and so on, song 10 is free, and each has one level, 301 and so on.
  void Begin(int stops, int options) {
    std::string songs, levels, tour;
    const auto add = [](std::string& rows, const std::string& row) {
      rows += (rows.empty() ? "" : ",") + row;
    };
    for (int stop = 1; stop <= stops; ++stop) {
      std::string own;
      for (int song = 10 * stop; song < 10 * stop + options; ++song) {
        const std::string id = std::to_string(song);
        add(own, id);
        add(songs, R"({"id": )" + id + R"(, "musicTags": [11], "weights": [1])" +
                       (song == 10 ? "}" : R"(, "lockParams": [0, 0, 0, 100]})"));
        // The level's id is the song's number with a 1 written behind it as text: song 30 gets
        // level 301.
        add(levels,
            R"({"id": )" + id + R"(1, "levelMusicId": )" + id + R"(, "difficultId": 1, "playMode": 1})");
      }
      add(tour, R"({"id": )" + std::to_string(stop) + R"(, "musicId": [)" + own + "]}");
    }
    MusicTables::Instance().dicMusic =
        *GameFrame::ConfigRead::readConfigB<MusicConfig>("", "[" + songs + "]");
    MusicTables::Instance().dicLevel =
        *GameFrame::ConfigRead::readConfigB<LevelConfig>("", "[" + levels + "]");
    WorldTourTables::Instance().dicWorldTour =
        *GameFrame::ConfigRead::readConfigB<WorldTourConfig>("", "[" + tour + "]");
    MusicTables::Instance().dicSettleScore = {{1, {}}};
    // The key in the braces doesn't fill the row's own id, so it is set by hand.
    MusicTables::Instance().dicSettleScore.At(1).id = 1;
    Restart();
  }
  // As after a crash.
  static void Restart() {
    engine::files::Flush();
    KillAndStart();
    Tour().InitWorldTourUserData();
  }
  static PlayFun_WorldTourManager& Tour() { return Data<PlayFun_WorldTourManager>(); }
  static int SongOf(int stop) { return Tour().WorldTourDatas.At(stop).musicId; }
  static bool Owns(int song) { return Player().playerMusicDatas.At(song).isUnLock; }

  static void WinAt(int stop) {
    // The same rule as in Begin, as a number: a stop that shows song 21 is won on level 211.
    const int level = 10 * Tour().GetWorldTourShowMusicId(stop) + 1;
    // Mode, level and result lie in shared objects and are all set before the run is told of its
    // success.
    GameDefine::PlayFun = GamePlayFun::WorldTour;
    Level::LevelControl::I().LevelId = level;
    Touch::TouchControl::I().LevelDataPlaying() = Won(level, 800, 0);
    PlayFun_WorldTour run;
    run.PlayFunId(level);
    run.WorldTourId = stop;
    run.PlayModeSuccess();
    Level::LevelControl::I().PlayFunSettleStatistic();
  }
};

}  // namespace

TEST_F(TourTest, AWonStopBringsOneSongForTheNext) {
  Begin(4, 2);
  EXPECT_EQ(SongOf(1), 10);
  Tour().ShowWorldTourSelectMusic();
  EXPECT_FALSE(Asked("SelectUnlockUI")) << "nothing is won yet";
  WinAt(1);
  EXPECT_TRUE(Asked("Settle_WorldTour_UI"));
  Restart();
  EXPECT_EQ(Tour().userData.selectWorldTourId, 2) << "the choice waits";
  Tour().ShowWorldTourSelectMusic();
  EXPECT_TRUE(Asked("SelectUnlockUI"));

  // Song 21 is the second of its stop, so finding it after the restart shows that the choice was
  // kept and not the first song put in.
  Tour().SelectWorldTourMuisc(2, 21);
  Restart();
  EXPECT_EQ(SongOf(2), 21);
  EXPECT_TRUE(Owns(21));
  // Winning the same stop again must not offer another song: no choice waits, stop 3 stays empty
  // and song 20 stays locked.
  WinAt(1);
  Tour().ShowWorldTourSelectMusic();
  EXPECT_EQ(Tour().userData.selectWorldTourId, 0) << "once for each stop";
  EXPECT_EQ(SongOf(3), 0);
  EXPECT_FALSE(Owns(20));
}

TEST_F(TourTest, TheOnlySongLeftIsGivenWithoutAQuestion) {
  Begin(4, 2);
  // Song 21 leaves 20 as the only locked song of stop 2, so the win below has nothing to ask and
  // gives it. Song 30, the first of its stop, fills stop 3 as soon as it is unlocked.
  control.UnlockMusic(21);
  EXPECT_EQ(SongOf(2), 0) << "only the first song of a stop fills it";
  WinAt(1);
  Tour().ShowWorldTourSelectMusic();
  EXPECT_EQ(SongOf(2), 20);
  EXPECT_TRUE(Owns(20));
  control.UnlockMusic(30);
  EXPECT_EQ(SongOf(3), 30);
}

TEST_F(TourTest, ASongGivenWhileAllWereLentStays) {
  Begin(4, 2);
  // VIP opens all songs for an hour, but being open is not being owned: the win gives song 20 for
  // good, and 21 stays unowned.
  VIP().AddVIP(3600);
  WinAt(1);
  EXPECT_EQ(SongOf(2), 20);
  Songs().ShowUnlockMusicUI();
  EXPECT_TRUE(Owns(20));
  EXPECT_FALSE(Owns(21));
  // Longer than the 3600 seconds of VIP, so what is left after the restart belongs to the player.
  Run(4000);
  Restart();
  EXPECT_EQ(SongOf(2), 20);
  EXPECT_EQ(Tour().GetWorldTourCurrentId(), 2);
}

TEST_F(TourTest, ListsTheStopsAroundThePresentOne) {
  Begin(10, 2);
  const auto listed = [] {
    std::vector<int> stops;
    for (const WorldTourData& stop : Tour().GetWorldTourShowConfigs(3)) stops.push_back(stop.worldTourId);
    return stops;
  };
  EXPECT_EQ(listed(), (std::vector{1, 2, 3, 4}));
  for (int stop = 1; stop < 6; ++stop) {
    WinAt(stop);
    Tour().SelectWorldTourMuisc(stop + 1, 10 * stop + 10);
  }
  // Stop 6 is the present one after five wins. The list runs from two stops before it to three
  // after, so stop 10 is missing. At stop 1 there is nothing before it.
  EXPECT_EQ(listed(), (std::vector{4, 5, 6, 7, 8, 9}));
  EXPECT_EQ(Profile().GetRecordItemData(UserInfo::UserRecordType::WorldTourNum), 5);
}

// Stops to come show the place among their songs from which the player has taken most.
TEST_F(TourTest, AnnouncesWhatThePlayerLikes) {
  Begin(12, 3);
  EXPECT_EQ(Tour().GetWorldTourShowMusicId(5), 50);
  // The tens of a song are its stop and the last digit its place: 22 and 32 are at place 2, 41 at
  // place 1. Place 2 leads, so stop 5 shows 52.
  for (const int song : {22, 32, 41}) Tour().SelectWorldTourMuisc(song / 10, song);
  EXPECT_EQ(Tour().GetWorldTourShowMusicId(5), 52);
  // By the same count stop 6 would show 62, but the player has that song now, so its first one is
  // shown.
  control.UnlockMusic(62);
  EXPECT_EQ(Tour().GetWorldTourShowMusicId(6), 60) << "not what is open already";
}
