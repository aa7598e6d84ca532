// The rewards along the way of an activity, by the tables that the game ships.
#include "../config/shipped_tables.h"
#include "game/config/tables/break_level_tables.h"
#include "game/config/tables/daily_task_tables.h"
#include "game/config/tables/reward_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/config/tables/week_task_tables.h"
#include "game/progress/player/received_rewards.h"
#include "game/progress/playfun/break_level_manager.h"
#include "game/progress/playfun/reward_ladder.h"
#include "player_fixture.h"

using namespace Proj_Pvlo;
using testing::HasSubstr;

// Each call of at builds a new ladder for the given number of levels, so nothing is remembered in
// the ladder itself. What was taken stands in the vector outside, and the gold in the player's
// file.
TEST_F(PlayerTest, RewardsOfAWayAreTakenOnceWhenTheyAreReached) {
  LoadShippedTables();
  auto& tables = RewardTables::Instance();
  KillAndStart();
  DebutRoadConfig& second = tables.dicDebutRoad.At(2);
  second.ADRewardMul = 3;
  second.rewardItemId = 1000;  // gold
  std::vector<bool> taken(tables.dicDebutRoad.size());
  const auto at = [&](int levels) {
    // vector<bool> returns a proxy here, not a plain bool, so the ladder can set the flag through
    // it; the test never sets one itself. The index needs ids that count from 1.
    return RewardLadder(RungsOf(tables.dicDebutRoad), levels, [&taken](int id) { return taken[id - 1]; });
  };
  const auto take = [&](int id, int levels) { return at(levels).Take(id, {"debutroad", "progress"}); };
  const int reached = second.levelCount, gold = Player().PlayerGold();

  EXPECT_FALSE(at(0).CanGetReward());
  EXPECT_EQ(at(reached - 1).StateOf(1), RewardState::WaitGet);
  EXPECT_EQ(at(reached - 1).StateOf(2), RewardState::Lock);
  // One level short of the rung, and then an id that no rung has: both must be refused.
  EXPECT_FALSE(take(2, reached - 1));
  EXPECT_FALSE(take(99, reached));

  EXPECT_TRUE(take(2, reached));
  EXPECT_FALSE(take(2, reached));
  EXPECT_EQ(at(reached).StateOf(2), RewardState::Get);
  EXPECT_TRUE(at(reached).CanGetReward()) << "the first one still waits";
  // A reward taken is also queued to be shown, with the factor that a video would bring.
  EXPECT_EQ(ReceivedRewards::TakeNext().video.ADRewardMul, 3);
  EXPECT_THAT(Reported("activity_reward"), HasSubstr("\"activity_step_old\":" + std::to_string(reached)));
  KillAndStart();
  // The reward is there once, though it was asked for twice at the full count.
  EXPECT_EQ(Player().PlayerGold(), gold + second.rewardItemCount) << "saved at once";
}

TEST_F(PlayerTest, EveryLadderGivesWhatThereIs) {
  LoadShippedTables();
  std::vector<Rung> rungs;
  // RungsOf turns rows of different tables into the same Rung, so one loop can check them all. The
  // rows of the break levels hold a second reward, which ExtraRungOf adds below.
  const auto add = [&](const auto& table) {
    const auto more = RungsOf(table);
    rungs.insert(rungs.end(), more.begin(), more.end());
  };
  add(DailyTaskTables::Instance().dicDailyTaskWeekReward);
  add(WeekTaskTables::Instance().dicWeekSReward);
  add(RewardTables::Instance().dicDebutRoad);
  add(RewardTables::Instance().dicLimitPalace);
  add(BreakLevelTables::Instance().dicBreakLevelReward);
  add(RewardTables::Instance().dicWeeksSignin);
  for (const auto& [id, row] : BreakLevelTables::Instance().dicBreakLevelReward)
    rungs.push_back(ExtraRungOf(row));
  for (const Rung& rung : rungs) {
    // The item id must lead to an item, the count must be above 0 and the video must have a row of
    // its own; otherwise a player could reach a reward that gives nothing.
    EXPECT_TRUE(rung.Item()) << rung.reward.itemId;
    EXPECT_GT(rung.reward.itemCount, 0);
    EXPECT_TRUE(SystemTables::Instance().dicVideoBtn.ContainsKey(rung.video.ADReportId));
  }
}

TEST_F(PlayerTest, StepsOfTheLadderOpenScenesAndGiveEachRewardOnce) {
  LoadShippedTables();
  KillAndStart();
  const auto ladder = []() -> PlayFun_BreakLevelManager& { return Data<PlayFun_BreakLevelManager>(); };
  const auto& rewards = BreakLevelTables::Instance().dicBreakLevelReward;
  // A copy of the row with the lowest place in the table; its rewards are pairs with the count at
  // index 1.
  const BreakLevelRewardConfig first = rewards.begin()->second;
  EXPECT_EQ(ladder().BreakLevelId(), 1);
  // Each turn settles one step, so a first reward at step 5 takes five turns and leaves the player
  // at step 6. The claim in each turn comes too early and must not use the reward up, which the
  // state after the loop shows.
  while (ladder().BreakLevelId() <= first.breakLevelId) {
    EXPECT_FALSE(ladder().CanGetReward()) << ladder().BreakLevelId();
    ladder().GetBreakLevelReward_Free(first.id);
    ladder().SettleBreakLevelInfo();
  }
  EXPECT_EQ(ladder().FreeState(first.id), RewardState::WaitGet);
  // Read after the early claims, so that only the real ones are measured.
  const int gold = Player().PlayerGold(), stones = Player().PlayerStone();
  ladder().GetBreakLevelReward_Free(first.id);
  KillAndStart();
  // The claim before the restart must be stored and this one refused, so the gold rises only once.
  // The extra part below goes the same way with stones.
  ladder().GetBreakLevelReward_Free(first.id);
  EXPECT_EQ(Player().PlayerGold(), gold + first.freeReward[1]);
  EXPECT_FALSE(ladder().CanGetReward()) << "the part for a video is no reason for a red dot";
  EXPECT_EQ(ladder().ExtraState(first.id), RewardState::WaitGet);
  ladder().GetBreakLevelReward_Extra(first.id);
  KillAndStart();
  ladder().GetBreakLevelReward_Extra(first.id);
  EXPECT_EQ(Player().PlayerStone(), stones + first.extraReward[1]);
  // Taking rewards does not move the player along the ladder; only settling a step does.
  EXPECT_EQ(ladder().BreakLevelId(), first.breakLevelId + 1);

  while (ladder().NextStep()) ladder().SettleBreakLevelInfo();
  // The scenes come from walking the steps, since no further reward was claimed on the way.
  for (const int scene : {2, 4, 5}) EXPECT_TRUE(Skins().IsSkinSceneCanUse(scene)) << scene;
  // The number of rows serves as the id of the last one, which holds while the ids count from 1
  // without gaps.
  EXPECT_EQ(ladder().FreeState(static_cast<int>(rewards.size())), RewardState::WaitGet);
}
