// What comes and goes with time: energy, trials, lent icons, VIP, daily limits.
#include "framework/core/time/time_helper.h"
#include "game/config/tables/music_tables.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/items/item_kinds.h"
#include "player_fixture.h"

using namespace Proj_Pvlo;
using std::chrono::hours;

// Moves the clock in different ways and checks what the player has afterwards. Run is time played,
// Advance between Kill and Start is time closed, ShiftDate moves the date while the steady clock
// stands still, and ShiftZone changes only the local time. Energy returns one point each 300
// seconds up to 30, so an hour gives 12, while trials, icons, VIP and subscriptions run down by
// the second. Each second may count once, whichever way it passed.
TEST_F(PlayerTest, EnergyComesBackWhileTheGameRunsAndWhileItIsClosed) {
  control.ChangeEnergy(-20);
  for (int i = 0; i < 299; ++i) Run(1);
  EXPECT_EQ(Player().PlayerEnergy(), 10);
  Run(1);
  EXPECT_EQ(Player().PlayerEnergy(), 11);
  // The 50 seconds played join the 600 closed: 650 make two points, from 11 to 13, with 50 left
  // over. The 250 played after that complete the next 300.
  Run(50);
  Save();
  Kill();
  engine::Clock::Advance(600);
  Start();
  EXPECT_EQ(Player().PlayerEnergy(), 13);
  Run(250);
  EXPECT_EQ(Player().PlayerEnergy(), 14) << "the rest of the closed time counts on";

  Run(86400);
  EXPECT_EQ(Player().PlayerEnergy(), 30) << "up to the cap";
  control.ChangeEnergy(12);
  Run(3600);
  EXPECT_EQ(Player().PlayerEnergy(), 42) << "what was given beyond it stays";
}

TEST_F(PlayerTest, EachSecondOfAnAbsenceCountsOnce) {
  control.ChangeEnergy(-30);
  Skins().UnlockSkinSceneLimit(2, 7200);
  Save();
  // Started and left at the title several times: the hours away are given when they are saved, not each time.
  for (int start = 0; start < 3; ++start) {
    Kill();
    if (start == 0) engine::Clock::Advance(3600);
    // Only loads the data, without entering the game. The clock moved before the first of the
    // three loads, so the hour must neither be lost nor given three times.
    GameFrame::DataManagerPool::Instance().OnInit();
  }
  MineGameMain::EnterGame = true;
  Run(1);
  EXPECT_EQ(Player().PlayerEnergy(), 12);
  // 7200 less the hour away and the one second played.
  EXPECT_EQ(Skins().Skin_SceneDatas.At(2).holdTime, 3599);
}

TEST_F(PlayerTest, AClockSetBackGivesNothingAndTakesNothing) {
  control.ChangeEnergy(-30);
  Skins().UnlockSkinSceneLimit(2, 7200);
  Items().BuyProduct(100);
  // Each step plays ten seconds, so the trial falls by exactly ten while the date jumps by two
  // days. The purchase count of 1 would go back to 2 if a jump passed for a new day.
  const auto expectUnchanged = [](int trial, const char* when) {
    EXPECT_EQ(Player().PlayerEnergy(), 0) << when;
    EXPECT_EQ(Skins().Skin_SceneDatas.At(2).holdTime, trial) << when;
    EXPECT_EQ(Items().GetProductLastBuyCount(100), 1) << when;
  };
  engine::Clock::ShiftDate(-hours(48));
  Run(10);
  expectUnchanged(7190, "set back while the game runs");
  engine::Clock::ShiftDate(hours(48));
  Run(10);
  expectUnchanged(7180, "and put right again");
  Save();
  Kill();
  engine::Clock::ShiftDate(-hours(48));
  Start();
  Run(10);
  expectUnchanged(7170, "set back while it was closed");
  // 30 seconds were played before, so 320 are now past the first 300 and give one point.
  Run(290);
  EXPECT_EQ(Player().PlayerEnergy(), 1) << "time goes on from there";
}

TEST_F(PlayerTest, AClockPutRightAfterASaveGivesNothingTwice) {
  control.ChangeEnergy(-30);
  VIP().AddVIP(7200);
  Save();
  // The save in the first round carries the earlier date, so putting the clock right looks like
  // two hours away. Only the 20 seconds of play may count.
  for (const hours shift : {-hours(2), hours(2)}) {
    Kill();
    engine::Clock::ShiftDate(shift);
    Start();
    Run(10);
    Save();
  }
  EXPECT_EQ(Player().PlayerEnergy(), 0);
  EXPECT_EQ(VIP().VIPTime(), 7180) << "only the time that was played";
}

TEST_F(PlayerTest, JourneysAndSummerTimeAreNoTimeAway) {
  control.ChangeEnergy(-30);
  VIP().AddVIP(7200);
  // Each zone change is made twice, once while the game runs and once while it is closed. The six
  // seconds played are all that VIP may lose.
  for (const hours shift : {hours(1), hours(8), -hours(9)}) {
    engine::Clock::ShiftZone(shift);
    Run(1);
    Save();
    Kill();
    engine::Clock::ShiftZone(shift);
    Start();
    Run(1);
  }
  EXPECT_EQ(Player().PlayerEnergy(), 0);
  EXPECT_EQ(VIP().VIPTime(), 7194);
}

TEST_F(PlayerTest, RecordsWithALocalDateAreUnderstoodOnce) {
  engine::Clock::ShiftZone(-hours(5));
  // 12:00 UTC is 07:00 here; the record was saved an hour ago.
  const int saved = GameFrame::TimeHelper::ToTimestamp(engine::DateTime(2024, 3, 9, 6, 0));
  VIP().UpdateDataCallBack(R"({"vipTime":7200,"saveTimestamp":)" + std::to_string(saved) + "}");
  EXPECT_EQ(VIP().VIPTime(), 3600);
  // The record is written again and read back. If it were taken for local time once more, the five
  // hours would be counted wrongly.
  Save();
  KillAndStart();
  EXPECT_EQ(VIP().VIPTime(), 3600);
}

TEST_F(PlayerTest, ASubscriptionOpensAllSongsUntilItEnds) {
  const MusicConfig& locked = MusicTables::Instance().dicMusic.At(3);
  const auto subscription = std::dynamic_pointer_cast<SubscribeItemBase>(FactoryBase(11).Produce(1));
  // The cast gives null if item 11 is made as another kind, and the lines below would then follow
  // a null pointer.
  ASSERT_TRUE(subscription);
  subscription->Use();
  EXPECT_FALSE(Player::PlayerConst::CheckMusicCanPlay(locked)) << "bought, but nobody knows yet for how long";
  // From here three seconds are left: two pass with the songs open and the third ends it. Five
  // more follow to show that the end is announced once.
  subscription->SetSubscribeResult(3);
  int ended = 0;
  const auto heard = Msg::Iap_LockAllMusic.Listen([&ended] { ++ended; });
  Run(2);
  EXPECT_TRUE(Player::PlayerConst::CheckMusicCanPlay(locked));
  Run(1);
  Run(5);
  EXPECT_FALSE(Player::PlayerConst::CheckMusicCanPlay(locked));
  EXPECT_EQ(ended, 1);
  EXPECT_EQ(PlayerTest::Player().playerItemDatas.At(11).holdTime, -999);
}

TEST_F(PlayerTest, ASleepingDeviceCountsAsAway) {
  control.ChangeEnergy(-30);
  engine::Clock::ShiftDate(hours(1));  // the steady clock stood still
  Run(1);
  EXPECT_EQ(Player().PlayerEnergy(), 12);
}

TEST_F(PlayerTest, ATrialEndsAndTheOwnSkinComesBack) {
  Skins().UnlockSkinSceneLimit(2, 60);
  // A second trial adds to the first, 60 + 30 = 90 seconds, so the skin is still in use after 89.
  Skins().UnlockSkinSceneLimit(2, 30);
  Skins().UseSkinScene(2);
  Run(89);
  Skins().UpdateRunningSkin();
  EXPECT_EQ(Skins().SkinId_Scene(), 2);
  Run(1);
  // The end of the time alone is not what is checked here: UpdateRunningSkin has to be called for
  // the skin in use to follow it.
  Skins().UpdateRunningSkin();
  EXPECT_EQ(Skins().SkinId_Scene(), 1);

  Skins().UnlockSkinSceneLimit(2, 60);
  Skins().UseSkinScene(2);
  Save();
  Kill();
  engine::Clock::Advance(61);
  Start();
  Run(1);
  Skins().UpdateRunningSkin();
  EXPECT_EQ(Skins().SkinId_Scene(), 1) << "its time has ended while the game was closed";
}

TEST_F(PlayerTest, ALentIconGoesBack) {
  Profile().UnlockUserIcon(2, 3 * 3600);
  Profile().SelectUserIcon(2, 1);
  Save();
  Kill();
  engine::Clock::Advance(2 * 3600);
  Start();
  EXPECT_EQ(Profile().UserIconDatas.At(2).lastUseTime, 3600);
  EXPECT_EQ(Profile().userInfoData.useIconId, 2);
  // One of the three hours is left after the two closed ones. When it is over, the icon in use
  // must go back to 1.
  Run(3600);
  EXPECT_EQ(Profile().userInfoData.useIconId, 1);
}

TEST_F(PlayerTest, DailyLimitsAreRestoredLifelongOnesAreNot) {
  Items().BuyProduct(100);
  Items().BuyProduct(101);
  // The clock starts at 12:00, so eleven hours lead to 23:00 on the same date.
  Run(11 * 3600);
  EXPECT_EQ(Items().GetProductLastBuyCount(100), 1) << "still the same day";
  Save();
  Kill();
  engine::Clock::SetDate(engine::DateTime(2025, 3, 9, 8, 0));
  Start();
  EXPECT_EQ(Items().GetProductLastBuyCount(100), 2) << "a year later to the day is another day";
  EXPECT_EQ(Items().GetProductLastBuyCount(101), 0);
}
