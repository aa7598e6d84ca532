// Daily and weekly tasks: what is drawn, when days and weeks end, and what their rewards need. By the tables
// that the game ships.
#include <map>
#include <set>

#include "../config/shipped_tables.h"
#include "game/config/tables/game_define.h"
#include "game/config/tables/music_tables.h"
#include "game/progress/tasks/daily_task_manager.h"
#include "game/progress/tasks/task_draw.h"
#include "game/progress/tasks/week_task_manager.h"
#include "player_fixture.h"

using namespace Proj_Pvlo;

namespace {

// Checks the daily and weekly tasks over days, weeks and restarts. The fixture loads the shipped
// tables before the game starts, since tasks are drawn from them, and GoTo sets a date and runs
// one second so that the managers notice it. The tests then settle tasks, claim rewards and
// compare the player's gold and stones, or change userData directly to build a state. A task has
// to be settled before its reward can be claimed.
class TaskTest : public PlayerTest {
 protected:
  // 9 March 2024 is a Saturday.
  TaskTest() {
    LoadShippedTables();
    RegisterActivities();
    KillAndStart();
    Run(1);
  }

  static PlayFun_DailyTaskManager& Day() { return Data<PlayFun_DailyTaskManager>(); }
  static PlayFun_WeekSTaskManager& Week() { return Data<PlayFun_WeekSTaskManager>(); }
  // Collects songs and not levels, so two tasks on different levels of one song give a smaller set
  // than there are tasks.
  static std::set<int> SongsOf(const auto& tasks) {
    std::set<int> songs;
    for (const auto& task : tasks) songs.insert(SongOfLevel(task.levelId));
    return songs;
  }
  static void GoTo(engine::DateTime date) {
    engine::Clock::SetDate(date);
    Run(1);
  }
};

}  // namespace

TEST_F(TaskTest, EachTaskIsAnotherSongThatCanBePassed) {
  // Draws are random, so one good draw proves little. Each round moves on a full week, which
  // renews the daily and the weekly tasks together.
  for (int round = 0; round < 50; ++round) {
    const auto& day = Day().userData.taskDatas;
    ASSERT_EQ(day.size(), 2u);
    EXPECT_EQ(SongsOf(day).size(), 2u);
    for (const DailyTaskData& task : day) {
      const LevelConfig& level = MusicTables::Instance().dicLevel.At(task.levelId);
      EXPECT_FALSE(GameDefine::IsFunctionLevel(level));
      EXPECT_TRUE(MusicTables::Instance().dicSettleScore.ContainsKey(task.taskParam));
    }
    const auto& week = Week().userData.taskDatas;
    ASSERT_EQ(week.size(), WeekTaskTables::Instance().dicWeekSTask.size());
    EXPECT_EQ(SongsOf(week).size(), week.size());
    // Weekly tasks keep the order of their table, whose ids begin at 1: the task at index 0 must
    // have the difficulty of row 1.
    for (size_t i = 0; i < week.size(); ++i)
      EXPECT_EQ(MusicTables::Instance().dicLevel.At(week[i].levelId).difficultId,
                WeekTaskTables::Instance().dicWeekSTask.At(static_cast<int>(i) + 1).difficultMode);
    engine::Clock::Advance(7 * 86400);
    Run(1);
  }
}

TEST_F(TaskTest, ATaskAsksForThePlayersOwnBest) {
  // Each level is won with the same result of 2, so whichever one the new draw picks, the task
  // must ask for 2.
  for (const auto& [id, level] : MusicTables::Instance().dicLevel) control.SettleLevelInfo(Won(id, 100, 2));
  Day().ChangeTask(0);
  EXPECT_EQ(Day().userData.taskDatas[0].taskParam, 2);
}

TEST_F(TaskTest, DaysAndWeeksEndOnTimeAndOnlyOnce) {
  // All keeps the day's tasks and the week's counts, Weeks loses only the tasks, and None loses
  // both.
  enum Kept { All, Weeks, None };
  // The dates are picked by weekday. 31 December 2024 is a Tuesday, so New Year's Day falls in the
  // same week, while 4 January 2027 is a Monday and begins another. A year after 9 March 2025 day
  // and month are equal, so comparing those alone would miss the change.
  const struct {
    const char* what;
    engine::DateTime from, to;
    Kept kept;
  } cases[] = {
      {"the same evening", {2024, 3, 9, 12}, {2024, 3, 9, 23, 59, 50}, All},
      {"midnight", {2024, 3, 9, 23, 59}, {2024, 3, 10, 0, 0, 1}, Weeks},
      {"Sunday to Monday", {2024, 3, 10, 23, 59}, {2024, 3, 11, 0, 0, 1}, None},
      {"closed on Monday", {2024, 3, 9, 12}, {2024, 3, 13, 12}, None},
      {"over New Year within a week", {2024, 12, 31, 12}, {2025, 1, 1, 12}, Weeks},
      {"over New Year into the next week", {2026, 12, 31, 12}, {2027, 1, 4, 12}, None},
      {"exactly a year later", {2025, 3, 9, 12}, {2026, 3, 9, 12}, None},
      {"the clock set back over a Monday", {2024, 3, 12, 12}, {2024, 3, 9, 12}, All},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.what);
    Kill();
    // Each case needs a new player, or the dates saved by the case before would decide what counts
    // as a new day.
    std::filesystem::remove_all(engine::files::UserFolder());
    engine::Clock::SetDate(one.from);
    Start();
    Run(1);
    // These values are only marks: a new week sets the counts back to 0, and a new day draws a
    // task that isn't over.
    Day().userData.getTaskWeeklyCount = Week().userData.weekGetSCount = 2;
    Day().userData.taskDatas[0].isTaskOver = true;
    // Saved while the clock still shows the first date, so the next start has that date to compare
    // with.
    Save();
    Kill();
    engine::Clock::SetDate(one.to);
    Start();
    Run(1);
    EXPECT_EQ(Day().userData.taskDatas[0].isTaskOver, one.kept == All);
    EXPECT_EQ(Day().userData.getTaskWeeklyCount, one.kept == None ? 0 : 2);
    EXPECT_EQ(Week().userData.weekGetSCount, one.kept == None ? 0 : 2);
  }
}

TEST_F(TaskTest, AClockSetBackGivesNothingTwice) {
  Day().SettleDailyTask(0, 1);
  Day().GetDailyTaskReward(0);
  const int gold = Player().PlayerGold();
  // The dates from 8 to 10 March lie in one week, so the weekly count must stay at 1. The 10th
  // brings new, unsettled tasks, and going back must not bring back the claimed one or make it due
  // again.
  for (const int day : {10, 9, 10, 8, 10}) {
    GoTo({2024, 3, day, 12});
    Day().GetDailyTaskReward(0);
  }
  EXPECT_EQ(Player().PlayerGold(), gold);
  EXPECT_EQ(Day().userData.getTaskWeeklyCount, 1);
}

TEST_F(TaskTest, RewardsAreClaimedOnceAndOnlyWhenTheyAreDue) {
  const int gold = Player().PlayerGold();
  // Nothing is settled yet, so these claims must all come to nothing.
  Day().GetDailyTaskReward(0);
  Week().GetWeekSTaskReward(0, 1);
  Week().GetWeekSCountReward(1);
  EXPECT_EQ(Player().PlayerGold(), gold);

  Day().SettleDailyTask(0, Day().userData.taskDatas[0].taskParam);
  Week().SettleWeekSTask(0, 2);
  // The second round follows a restart, so it also shows that the claims were saved. All rewards
  // together are 230 gold, paid in the first round only.
  for (int i = 0; i < 2; ++i) {
    Day().GetDailyTaskReward(0);
    for (const int step : {1, 2, 3}) Week().GetWeekSTaskReward(0, step);
    Week().GetWeekSCountReward(1);
    KillAndStart();
  }
  EXPECT_EQ(Player().PlayerGold(), gold + 50 + 40 + 60 + 80);
  EXPECT_FALSE(Day().CanGetReward());
  EXPECT_FALSE(Week().CanGetReward());
}

TEST_F(TaskTest, FourWeeksPayWhatTheTablesSay) {
  auto& day = DailyTaskTables::Instance();
  auto& week = WeekTaskTables::Instance();
  // Both tables get gold, item 1000, in place of the item of their third reward, so that
  // everything due can be read from gold and stones.
  day.dicDailyTaskWeekReward.At(3).itemId = week.dicWeekSReward.At(3).itemId = 1000;  // no parcels
  std::map<int, int> due;
  const auto add = [&due](const std::vector<Rung>& rungs) {
    // A reward of 20 gold on a weekly ladder adds 80 to due, one for each of the four weeks.
    for (const Rung& rung : rungs) due[rung.reward.itemId] += 4 * rung.reward.itemCount;
  };
  add(RungsOf(day.dicDailyTaskWeekReward));
  add(RungsOf(week.dicWeekSReward));
  // Rows count from 1 and tasks from 0, hence id - 1 here and in the claims below.
  for (const auto& [id, row] : week.dicWeekSTask) add(PlayFun_WeekSTaskManager::StepsOf(id - 1));
  for (const auto& reward : {day.stDailyTaskConfig.dayReward_A, day.stDailyTaskConfig.dayReward_B})
    due[reward[0]] += 28 * reward[1];

  const int gold = Player().PlayerGold(), stones = Player().PlayerStone();
  for (int i = 0; i < 28; ++i) {
    // 11 March 2024 is a Monday and the 28th day is Sunday, 7 April, so the loop covers exactly
    // four whole weeks.
    GoTo(engine::DateTime(2024, 3, 11, 20).AddDays(i));
    for (int task = 0; task < 2; ++task) Day().SettleDailyTask(task, 1);
    // Weekly tasks are settled again each day, though their steps may pay only once a week.
    for (int task = 0; task < std::ssize(Week().userData.taskDatas); ++task) Week().SettleWeekSTask(task, 1);
    // Everything is claimed twice an evening. What was paid in the first pass must not pay again,
    // and nothing may be left due after the second.
    for (int claim = 0; claim < 2; ++claim) {
      for (int task = 0; task < 2; ++task) Day().GetDailyTaskReward(task);
      for (const auto& [id, row] : day.dicDailyTaskWeekReward) Day().GetDailyTaskWeeklyReward(id);
      for (const auto& [id, row] : week.dicWeekSReward) Week().GetWeekSCountReward(id);
      for (const auto& [id, row] : week.dicWeekSTask)
        for (const int step : {1, 2, 3}) Week().GetWeekSTaskReward(id - 1, step);
    }
    EXPECT_FALSE(Day().CanGetReward() || Week().CanGetReward());
  }
  EXPECT_EQ(Player().PlayerGold() - gold, due[1000]);
  EXPECT_EQ(Player().PlayerStone() - stones, due[1001]);
}

TEST_F(TaskTest, TasksOfAnEarlierGameAreFilledUp) {
  // Builds a save with empty lists of claimed rewards, a level that the tables don't know and one
  // weekly task too few.
  Day().userData.weeklyRewardGetState.clear();
  Day().userData.taskDatas[0].levelId = 4711;
  Week().userData.weekSCountRewardGetState.clear();
  Week().userData.taskDatas.pop_back();
  Save();
  KillAndStart();
  // Asked before the first frame has repaired anything, so the question itself has to cope with
  // the short lists.
  EXPECT_FALSE(Day().CanGetReward());
  Run(1);
  EXPECT_EQ(SongsOf(Day().userData.taskDatas).size(), 2u);
  EXPECT_EQ(SongsOf(Week().userData.taskDatas).size(), WeekTaskTables::Instance().dicWeekSTask.size());
}
