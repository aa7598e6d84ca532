// Gifts that come with time and with progress.
#include "framework/ui/red_dot_module.h"
#include "game/config/tables/reward_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/progress/gifts/offline_reward_manager.h"
#include "game/progress/gifts/reward_road.h"
#include "game/progress/gifts/weeks_reward_manager.h"
#include "player_fixture.h"

using namespace Proj_Pvlo;
using std::chrono::hours;

namespace {

constexpr int kGold = 1;

// A gift of so much gold for each day, 14 days; a road with lights at 5, 10 and 20.
class GiftTest : public PlayerTest {
 protected:
  // Replaces the gift tables and settings, then restarts the game so that it comes up with them;
  // the restart therefore stays last.
  GiftTest() {
    auto& tables = RewardTables::Instance();
    tables.dicWeeksSignin.Clear();
    tables.dicDebutRoad.Clear();
    for (int day = 1; day <= 14; ++day) {
      WeeksSigninConfig row;
      row.id = day, row.itemId = kGold, row.itemCount = day, row.ADRewardMul = 1;
      tables.dicWeeksSignin.Add(day, row);
    }
    for (const int count : {5, 10, 20}) {
      DebutRoadConfig row;
      // The id is taken before the row is added, so the counts 5, 10 and 20 get the ids 1, 2 and
      // 3.
      row.id = static_cast<int>(tables.dicDebutRoad.size()) + 1, row.levelCount = count;
      row.rewardItemId = kGold, row.rewardItemCount = 100, row.ADRewardMul = 1;
      tables.dicDebutRoad.Add(row.id, row);
    }
    SettingConfig& setting = SystemTables::Instance().settingConfig;
    // Two gold for a minute and at most eight hours: 59 minutes pay 118, and the minutes stop at
    // 480.
    setting.OfflineRewardItemId = kGold, setting.OfflineBaseRewardCount = 2;
    setting.OfflineRewardMaxTime = 8, setting.OfflineRewardPopWinMinTime = 0.5;
    setting.OfflineRewardADRewardMul = 2;
    KillAndStart();
  }
  // Looked up at each call, because the tests restart the game between calls.
  static Reward_WeeksRewardManager& SignIn() { return Data<Reward_WeeksRewardManager>(); }
  static OfflineRewardManager& Away() { return Data<OfflineRewardManager>(); }
  // The clock moves between Kill and Start, so the seconds count as time away and not as play.
  // Save comes first, so that the next start finds the player as he was left.
  static void BeAway(int seconds) {
    Save();
    Kill();
    engine::Clock::Advance(seconds);
    Start();
  }
};

// A road of which the test says how far it has been walked.
class Road : public DebutRoadManager {
 public:
  int Reached() const override { return reached; }
  int reached = 0;
};

}  // namespace

TEST_F(GiftTest, EachDayGivesOneGiftAndTheWeeksFollowEachOther) {
  int expected = Player().PlayerGold();
  // Over New Year, every second day with the game closed at midnight.
  engine::Clock::ShiftDate(hours(24 * 290));
  for (int day = 0; day < 21; ++day) {
    // Days 0 to 13 give 1 to 14. Day 14 gives 8 again and day 20 gives 14, so the third week
    // repeats the second.
    const int gift = day < 14 ? day + 1 : day - 6;  // the last seven come again
    Run(1);
    EXPECT_EQ(SignIn().GetTodayRewardIndex(), day % 7 + 1);
    // The second tap must add nothing.
    for (int tap = 0; tap < 2; ++tap) SignIn().GetWeekSigninReward();
    expected += gift;
    EXPECT_EQ(Player().PlayerGold(), expected) << "day " << day;
    EXPECT_EQ(SignIn().StateOf(day % 7 + 1), RewardState::Get);
    // The seventh day has no next one in its week; the index would be 8.
    if (day % 7 < 6) {
      EXPECT_EQ(SignIn().StateOf(day % 7 + 2), RewardState::Lock);
    }
    // Odd days restart the game and pass midnight while it is closed, even days pass midnight
    // while it runs. The claim repeated after the restart shows that gold and claim were stored
    // together: neither is lost and nothing is paid twice.
    if (day % 2) {
      KillAndStart();  // at once after the claim
      SignIn().GetWeekSigninReward();
      EXPECT_EQ(Player().PlayerGold(), expected) << "both were saved";
      Kill();
      engine::Clock::ShiftDate(hours(24));
      Start();
    } else {
      engine::Clock::ShiftDate(hours(24));
    }
  }
}

TEST_F(GiftTest, AClockSetBackGivesNoSecondGift) {
  SignIn().GetWeekSigninReward();
  // The shifts add up to -1, -6, 0, -30 and 0 days, so the date never gets past the day of the
  // claim, even when it jumps forward.
  for (const int days : {-1, -5, 6, -30, 30}) {
    engine::Clock::ShiftDate(hours(24 * days));
    Run(1);
    EXPECT_FALSE(SignIn().CanGetReward()) << days;
  }
  engine::Clock::ShiftDate(hours(12));  // past midnight
  Run(1);
  EXPECT_TRUE(SignIn().CanGetReward());
}

TEST_F(GiftTest, WholeMinutesAwayArePaidOnceAndUpToALimit) {
  EXPECT_FALSE(Away().CanGetReward());
  BeAway(59);
  EXPECT_EQ(Away().Minutes(), 0);
  for (int i = 0; i < 200; ++i) Run(1);
  EXPECT_EQ(Away().Minutes(), 0) << "playing is not being away";
  // Seconds left over are dropped: 3599 are 59 whole minutes, and with the 59 seconds from before
  // they would have made 60.
  BeAway(3599);
  EXPECT_EQ(Away().Minutes(), 59);
  EXPECT_TRUE(Away().OfflineTimeUpHour());
  KillAndStart();
  EXPECT_EQ(Away().Minutes(), 59) << "not counted again";

  const int gold = Player().PlayerGold();
  for (int tap = 0; tap < 2; ++tap) Away().GetOfflineReward();
  EXPECT_THAT(Reported("activity_reward"), testing::HasSubstr(R"("activity_step_old":59)"));
  KillAndStart();
  EXPECT_EQ(Player().PlayerGold(), gold + 118);
  EXPECT_FALSE(Away().CanGetReward());

  // 400 and 180 minutes are each under the limit, but together they are 580, so the limit holds
  // for the sum.
  BeAway(400 * 60);
  BeAway(3 * 3600);
  EXPECT_EQ(Away().Minutes(), 480);
}

TEST_F(GiftTest, ARoadTellsHowFarItIsToTheNextLight) {
  Road road;
  road.reached = 12;
  // At 12 the lights at 5 and 10 are passed, and the one at 20 is 8 away.
  EXPECT_EQ(road.PassedRungs(), 2);
  EXPECT_EQ(road.ToNext(), 8);
  road.reached = 20;
  EXPECT_EQ(road.ToNext(), std::nullopt);
  EXPECT_EQ(road.StateOf(3), RewardState::WaitGet) << "reached exactly";
  road.reached = 4;
  EXPECT_EQ(road.PassedRungs(), 0);
  EXPECT_EQ(road.ToNext(), 1);
}

TEST_F(GiftTest, RoadsKeepWhatWasTakenAndTheirDotGoes) {
  auto& levels = RewardTables::Instance().dicDebutRoad;
  // One won level now reaches the first light, while the second stays out of reach at 10.
  levels.At(1).levelCount = 1;
  const auto isCalled = [] { return GameFrame::RedDotModule::IsCalled("Reward_DebutRoad_CheckEnter"); };
  Proj_Pvlo::RegisterActivities();
  EXPECT_FALSE(isCalled());
  control.SettleLevelInfo(Won(11, 800, 1));
  EXPECT_TRUE(isCalled());
  // Read after the win, so that the pay for the level is not taken for the reward.
  const int gold = Player().PlayerGold();
  EXPECT_TRUE(Data<DebutRoadManager>().GetReward(1));
  EXPECT_FALSE(isCalled());
  KillAndStart();
  EXPECT_FALSE(Data<DebutRoadManager>().GetReward(1));
  EXPECT_FALSE(Data<DebutRoadManager>().GetReward(2)) << "not reached";
  EXPECT_EQ(Player().PlayerGold(), gold + 100);
}
