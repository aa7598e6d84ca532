// What comes and goes with time: energy, trials, lent icons, VIP, daily limits.
#include "player_fixture.h"

using namespace Proj_Pvlo;
using std::chrono::hours;

TEST_F(PlayerTest, EnergyComesBackWhileTheGameRunsAndWhileItIsClosed) {
  control.ChangeEnergy(-20);
  for (int i = 0; i < 299; ++i) Run(1);
  EXPECT_EQ(Player().PlayerEnergy(), 10);
  Run(1);
  EXPECT_EQ(Player().PlayerEnergy(), 11);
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
    GameFrame::DataManagerPool::Instance().OnInit();
  }
  MineGameMain::EnterGame = true;
  for (GameFrame::DataManagerBase* manager : GameFrame::DataManagerPool::Instance().Managers())
    manager->SynServerTime(NowTimestamp() * int64_t{1000});
  Run(1);
  EXPECT_EQ(Player().PlayerEnergy(), 12);
  EXPECT_EQ(Skins().Skin_SceneDatas.At(2).holdTime, 3599);
}

TEST_F(PlayerTest, AClockSetBackGivesNothingAndTakesNothing) {
  control.ChangeEnergy(-30);
  Skins().UnlockSkinSceneLimit(2, 7200);
  Items().BuyProduct(100);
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
  Run(290);
  EXPECT_EQ(Player().PlayerEnergy(), 1) << "time goes on from there";
}

TEST_F(PlayerTest, ASleepingDeviceCountsAsAway) {
  control.ChangeEnergy(-30);
  engine::Clock::ShiftDate(hours(1));  // the steady clock stood still
  Run(1);
  EXPECT_EQ(Player().PlayerEnergy(), 12);
}

TEST_F(PlayerTest, ATrialEndsAndTheOwnSkinComesBack) {
  Skins().UnlockSkinSceneLimit(2, 60);
  Skins().UnlockSkinSceneLimit(2, 30);
  Skins().UseSkinScene(2);
  Run(89);
  Skins().UpdateRunningSkin();
  EXPECT_EQ(Skins().SkinId_Scene(), 2);
  Run(1);
  Skins().UpdateRunningSkin();
  EXPECT_EQ(Skins().SkinId_Scene(), 1);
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
  Run(3600);
  EXPECT_EQ(Profile().userInfoData.useIconId, 1);
}

TEST_F(PlayerTest, DailyLimitsAreRestoredLifelongOnesAreNot) {
  Items().BuyProduct(100);
  Items().BuyProduct(101);
  Run(11 * 3600);
  EXPECT_EQ(Items().GetProductLastBuyCount(100), 1) << "still the same day";
  Save();
  Kill();
  engine::Clock::SetDate(engine::DateTime(2025, 3, 9, 8, 0));
  Start();
  EXPECT_EQ(Items().GetProductLastBuyCount(100), 2) << "a year later to the day is another day";
  EXPECT_EQ(Items().GetProductLastBuyCount(101), 0);
}
