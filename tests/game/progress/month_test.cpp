// All activities together: what they give is given once, whatever happens. By the tables that the game ships.
#include <functional>
#include <map>
#include <set>

#include "../config/shipped_tables.h"
#include "framework/ui/red_dot_module.h"
#include "game/config/tables/break_level_tables.h"
#include "game/config/tables/daily_task_tables.h"
#include "game/config/tables/week_task_tables.h"
#include "game/config/tables/world_tour_tables.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_mode_base.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/play/touch/lines/level_messages.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/gifts/offline_reward_manager.h"
#include "game/progress/gifts/reward_road.h"
#include "game/progress/gifts/weeks_reward_manager.h"
#include "game/progress/items/game_product.h"
#include "game/progress/items/item_const.h"
#include "game/progress/player/skin_shop.h"
#include "game/progress/playfun/break_level_condition.h"
#include "game/progress/playfun/break_level_manager.h"
#include "game/progress/playfun/play_fun_break_level.h"
#include "game/progress/tasks/daily_task_manager.h"
#include "game/progress/tasks/week_task_manager.h"
#include "game/progress/tour/world_tour_manager.h"
#include "player_fixture.h"

using namespace Proj_Pvlo;

namespace {

// A level without notes.
class EmptyLevel : public Level::PlayModeBase {
  void InitGameMode(int levelId) override { LevelId = levelId; }
  void InitAudioOver() override {}
  void ResourceLoadOver() override {}
  void InitKeyArrange(int) override {}
  void InitModeInfo() override {}
  // The lone co_return is what makes this a coroutine; it plays nothing and ends as soon as it is
  // run.
  engine::Routine PlayMode_PlayPause(bool, bool) override { co_return; }
};

// Play() sends a win through the real level control, and wonLevels and wins keep the two counts
// from which a test can work out what is due.
class MonthTest : public PlayerTest {
 protected:
  MonthTest() {
    LoadShippedTables();
    RegisterActivities();
    for (const GamePlayMode mode : {GamePlayMode::LevelPlay, GamePlayMode::MusicPlay})
      Level::PlayModeRegistry::Add<EmptyLevel>(mode);
    // Every run gets an S.
    for (const int grade : {1, 2, 4, 5, 6}) MusicTables::Instance().dicSettleScore.Remove(grade);
    // Must come last. The base constructor has already started a player on the small tables, and
    // only this restart builds one on the tables loaded above.
    Begin();
  }
  // A new player on a Monday.
  static void Begin() {
    // The order matters: the running game ends before its folder goes, and the clock is back at
    // kStart before the new player's data are made. Otherwise a case would begin on the day where
    // an earlier one stopped.
    Kill();
    std::filesystem::remove_all(engine::files::UserFolder());
    engine::Clock::SetDate(kStart);
    Enter();
  }
  // The tour is set up after Start(), which brings up the managers again. The frame at the end
  // lets the managers notice a new day before a test looks at them.
  static void Enter() {
    Start();
    Tour().InitWorldTourUserData();
    Run(1);
  }

  static PlayFun_BreakLevelManager& Ladder() { return Data<PlayFun_BreakLevelManager>(); }
  static PlayFun_DailyTaskManager& Day() { return Data<PlayFun_DailyTaskManager>(); }
  static PlayFun_WeekSTaskManager& Week() { return Data<PlayFun_WeekSTaskManager>(); }
  static PlayFun_WorldTourManager& Tour() { return Data<PlayFun_WorldTourManager>(); }
  static Reward_WeeksRewardManager& SignIn() { return Data<Reward_WeeksRewardManager>(); }

  // From the start to the win. The id is what the activity calls its level.
  void Play(GamePlayFun activity, int id) {
    // Set before GameStart, because it decides how the id is read: 1 is the second task with
    // DailyTask, but a level id with SelectLevel. After the start, levels.LevelId holds the level
    // itself.
    GameDefine::PlayFun = activity;
    auto& levels = Level::LevelControl::I();
    levels.GameStart(id);
    // Stands in for the touches of a real run. The grade is left at 0 and settled by Succeed();
    // with the other grades removed in the constructor it comes out as 3.
    Touch::TouchControl::I().LevelDataPlaying() = Won(levels.LevelId, 800, 0);
    if (const auto* ladder = levels.PlayFunInstances.Find(GamePlayFun::BraekLevel))
      Meet(dynamic_cast<PlayFun_BreakLevel&>(**ladder).Condition());
    // Comes after the ladder's condition is met, since a step that asks for more than a win would
    // otherwise stay where it is.
    levels.PlayModeInstance->Succeed();
    // A set, so a level won twice counts once here but twice in wins. The two roads are reckoned
    // by different levels, the gold by runs.
    wonLevels.insert(levels.LevelId);
    ++wins;
  }
  // And further ones while their songs have been won elsewhere.
  static void ChooseNextStop() {
    // Asks again while a song is due, but at most 12 times, so that a tour that never settles
    // fails the test instead of hanging it.
    for (int asked = 0; Tour().IsSongDue() && asked < 12; ++asked) {
      Tour().ShowWorldTourSelectMusic();
      const int stop = Tour().userData.selectWorldTourId;
      // Zero means that nothing was offered this time; the loop then simply asks again.
      if (stop)
        Tour().SelectWorldTourMuisc(stop, WorldTourTables::Instance().dicWorldTour.At(stop).musicId.back());
    }
  }
  void PlayNextStop() {
    // A level id is the song's id with the difficulty as its last digit, so song 7 is played as
    // level 71.
    Play(GamePlayFun::WorldTour, 10 * Tour().GetWorldTourShowMusicId(Tour().GetWorldTourCurrentId()) + 1);
  }

  // A Monday, so that 28 days from here are four whole weeks.
  static inline const engine::DateTime kStart{2024, 12, 16, 20};
  std::set<int> wonLevels;
  int wins = 0;

 private:
  static void Meet(const BreakLevelConditionBase* condition) {
    // Plays the part of the touches: the combo grows by one each round until the condition is met.
    // No condition means nothing to do, and the limit ends the loop after 999 rounds if one cannot
    // be met.
    for (int hits = 1; condition && !condition->IsBreakLevel() && hits < 1000; ++hits) {
      Msg::Touch_Combo.Send(hits);
      // All four are sent in each round, so it does not matter which judgement the condition
      // counts.
      for (const auto* judgement :
           {&Msg::Touch_Perfect, &Msg::Touch_Great, &Msg::Touch_Good, &Msg::Touch_Miss})
        judgement->Send();
    }
  }
};

// Whatever there is to take, due or not.
void TakeAll() {
  // One day's gift asked for seven times. A repeated gift would show up as too much in the final
  // sums.
  for (int day = 1; day <= 7; ++day) Data<Reward_WeeksRewardManager>().GetWeekSigninReward();
  Data<OfflineRewardManager>().GetOfflineReward();
  // Goes through all rows, also those not reached yet. They have to refuse, and still be there to
  // take on the day they are reached.
  for (const auto& [id, row] : RewardTables::Instance().dicDebutRoad) Data<DebutRoadManager>().GetReward(id);
  for (const auto& [id, row] : RewardTables::Instance().dicLimitPalace)
    Data<LimitPalaceManager>().GetReward(id);
  auto& day = Data<PlayFun_DailyTaskManager>();
  for (const int task : {0, 1}) day.GetDailyTaskReward(task);
  for (const auto& [id, row] : DailyTaskTables::Instance().dicDailyTaskWeekReward)
    day.GetDailyTaskWeeklyReward(id);
  auto& week = Data<PlayFun_WeekSTaskManager>();
  // The table counts its rows from 1 and the tasks count from 0, so row 1 is claimed as task 0.
  for (const auto& [id, row] : WeekTaskTables::Instance().dicWeekSTask)
    for (const int step : {1, 2, 3}) week.GetWeekSTaskReward(id - 1, step);
  for (const auto& [id, row] : WeekTaskTables::Instance().dicWeekSReward) week.GetWeekSCountReward(id);
  for (const auto& [id, row] : BreakLevelTables::Instance().dicBreakLevelReward) {
    Data<PlayFun_BreakLevelManager>().GetBreakLevelReward_Free(id);
    Data<PlayFun_BreakLevelManager>().GetBreakLevelReward_Extra(id);
  }
}

// The player's files. Where a crash has left a list, those beside them count.
engine::files::Contents Saved() {
  const std::string folder = GameFrame::GamePath::Instance().MineGameDataPath();
  engine::files::Contents saved;
  // Looks at the .txt files directly in the folder, so a damaged copy ending in .bad or a
  // half-written file of another name makes no difference. A file that can't be read counts as
  // empty.
  for (const auto& file : std::filesystem::directory_iterator(folder))
    if (file.path().extension() == ".txt")
      saved[file.path().filename()] = engine::files::Read(file.path()).value_or("");
  return saved;
}

bool IsCalled(const char* dot) {
  return GameFrame::RedDotModule::IsCalled(dot);
}

}  // namespace

TEST_F(MonthTest, GivesWhatTheTablesSay) {
  constexpr int kGold = 1000, kStone = 1001, kParcel = 1401, kDays = 28;
  SettingConfig& setting = SystemTables::Instance().settingConfig;
  // With a payment for repeated items the gold would depend on what the player already had. It is
  // switched off for the month and used at the end instead.
  setting.RepeatReward_AddItemCount = 0;
  // From here on a parcel is handed out as gold, one for one, because what a real parcel holds is
  // not fixed by these sums. The check at the end therefore adds both counts together.
  GameItemConfig parcel = ItemTables::Instance().dicGameItem.At(kGold);
  ItemTables::Instance().dicGameItem.At(kParcel) = parcel;
  // Started again because the tables have just changed; the gold and stones noted next are what
  // the new player is given at the beginning.
  Begin();
  const int gold = Player().PlayerGold(), stones = Player().PlayerStone();
  for (int day = 0; day < kDays; ++day) {
    SCOPED_TRACE(day);
    // On odd days the game ends before the clock moves and meets the new day at its start. On even
    // days it runs on and has to notice the change in a frame.
    if (day % 2) Kill();  // before midnight
    engine::Clock::SetDate(kStart.AddDays(day));
    day % 2 ? Enter() : Run(1);
    EXPECT_TRUE(IsCalled("Reward_CheckEnter"));
    // At most two steps a day, which allows 56 in the month; the ladder has to be finished within
    // that.
    for (int step = 0; step < 2 && Ladder().NextStep(); ++step)
      Play(GamePlayFun::SelectLevel, Ladder().NextStep()->levelId);
    PlayNextStop();
    for (const int task : {0, 1}) Play(GamePlayFun::DailyTask, task);
    // Any seven days in a row contain all four tasks: the first week plays 0, 1, 2, 3, 0, 1, 2 and
    // the second 3, 0, 1, 2, 3, 0, 1.
    Play(GamePlayFun::WeekSTask, day % 4);
    EXPECT_TRUE(IsCalled("Activity_Enter"));
    TakeAll();
    // Kill() saves nothing, so a claim that had not reached the disk would be lost or could be
    // made twice. The second TakeAll() would then change the sums.
    Kill();
    Enter();
    TakeAll();
    ChooseNextStop();
    // With everything taken and the next stop chosen, neither entry may still call the player.
    EXPECT_FALSE(IsCalled("Reward_CheckEnter") || IsCalled("Activity_Enter"));
  }
  EXPECT_FALSE(Ladder().NextStep());
  EXPECT_TRUE(Tour().CheckWorldTourOver(Tour().GetWorldTourCurrentId())) << "the last stop";

  std::map<int, int> due{{kGold, wins * setting.LevelOver_GoldBase}};
  // Between 28 days lie 27 absences. Each is longer than the time that is paid for, so each counts
  // with the full maximum.
  due[kGold] += (kDays - 1) * setting.OfflineRewardMaxTime * 60 * setting.OfflineBaseRewardCount;
  // A rung is due when its threshold is reached, equality included: 14 finished tasks also earn
  // the rung at 14. The times are the weeks in which it could be earned anew.
  const auto add = [&due](const std::vector<Rung>& rungs, int reached, int times) {
    for (const Rung& rung : rungs)
      if (rung.threshold <= reached) due[rung.reward.itemId] += times * rung.reward.itemCount;
  };
  // The roads look at different levels won. The 1000 is for tables whose rows are all due and need
  // no real count.
  const int levels = static_cast<int>(wonLevels.size()), all = 1000;
  add(RungsOf(RewardTables::Instance().dicDebutRoad), levels, 1);
  add(RungsOf(RewardTables::Instance().dicLimitPalace), levels, 1);
  // Two tasks on seven days make 14 a week, over four weeks.
  add(RungsOf(DailyTaskTables::Instance().dicDailyTaskWeekReward), 14, 4);
  add(RungsOf(WeekTaskTables::Instance().dicWeekSReward), 4, 4);
  for (const int task : {0, 1, 2, 3}) add(PlayFun_WeekSTaskManager::StepsOf(task), 1, 4);
  for (const auto& [id, row] : BreakLevelTables::Instance().dicBreakLevelReward)
    add({RungOf(row), ExtraRungOf(row)}, all, 1);
  // One row is given per day, so row 28 is still due and row 29 is not.
  for (const auto& [id, row] : RewardTables::Instance().dicWeeksSignin)
    if (id <= kDays) add({RungOf(row)}, all, 1);
  const auto& tasks = DailyTaskTables::Instance().stDailyTaskConfig;
  // Each of these rewards is a pair: the item first, then its count.
  for (const auto& reward : {tasks.dayReward_A, tasks.dayReward_B}) due[reward[0]] += kDays * reward[1];

  EXPECT_EQ(Player().PlayerGold() - gold, due[kGold] + due[kParcel]);
  EXPECT_EQ(Player().PlayerStone() - stones, due[kStone]);
  // Of what the player has, another one pays.
  setting.RepeatReward_AddItemCount = 1;
  // Things that are owned rather than counted are checked by giving them once more. If the month
  // did give the item, the new one is a repetition and pays exactly one gold; if not, the gold
  // stays the same.
  for (const auto& [item, count] : due) {
    if (item == kGold || item == kStone || item == kParcel) continue;
    const int before = Player().PlayerGold();
    FactoryBase(item).Produce()->AddItem(1);
    EXPECT_EQ(Player().PlayerGold(), before + 1) << item;
  }
}

TEST_F(MonthTest, OnePlainRunCountsForTheLadderAndBothTasks) {
  const int level = Ladder().NextStep()->levelId;
  // The first task gets a different level and has to stay open; the second and one task of the
  // week get the level of the ladder.
  Day().userData.taskDatas[0].levelId = 1022;
  Day().userData.taskDatas[1].levelId = Week().userData.taskDatas[2].levelId = level;
  // Played as a plain level, not as a task, so the tasks have to recognise it by its id.
  Play(GamePlayFun::SelectLevel, level);
  KillAndStart();
  EXPECT_EQ(Player().playerLevelDatas.At(level).SettleScoreId, 3);
  EXPECT_EQ(Ladder().BreakLevelId(), 2);
  EXPECT_FALSE(Day().userData.taskDatas[0].isTaskOver);
  EXPECT_TRUE(Day().userData.taskDatas[1].isTaskOver);
  EXPECT_EQ(Week().userData.weekGetSCount, 1);
  EXPECT_TRUE(Day().CanGetReward());
  EXPECT_TRUE(Week().CanGetReward());
}

TEST_F(MonthTest, ACrashAfterAnyWriteLeavesAllOfAClaimOrNothing) {
  const auto finishTasks = [] {
    for (const int task : {0, 1}) Day().SettleDailyTask(task, 1);
    // Set by hand, as seven days of two tasks would otherwise have to be played.
    Day().userData.getTaskWeeklyCount = 14;
    for (const int task : {0, 1, 2, 3}) Week().SettleWeekSTask(task, 1);
  };
  const auto winLevels = [this] {
    for (const auto& [id, level] : MusicTables::Instance().dicLevel) control.SettleLevelInfo(Won(id, 800, 3));
  };
  // Gives back a function for the table of cases. The step is captured by value, because the
  // argument is gone by the time the case runs.
  const auto climbTo = [](int step) {
    return [step] {
      while (Ladder().BreakLevelId() < step) Ladder().SettleBreakLevelInfo();
    };
  };
  const auto rich = [this] {
    control.ChangeGold(5000);
    control.ChangeStone(500);
  };
  const auto buy = [](int product) {
    // The product is looked up when the claim runs, not when the table of cases is built.
    return [product] {
      ItemConst::GetProduct(ItemTables::Instance().dicGameProduct.At(product), 1)->BuyAndUse();
    };
  };
  const auto playOver = [=](int days) {
    finishTasks();
    Day().userData.isPlayedOverEnd = Week().userData.isPlayedOverEnd = true;
    // The clock moves last and no frame follows, so the end of the day is still unnoticed when the
    // state is saved. The Run(1) of the claim is what triggers it.
    engine::Clock::SetDate(kStart.AddDays(days));
  };
  // What prepare does is saved before the watching begins; only the writes of claim are followed
  // by a crash.
  const struct {
    const char* what;
    std::function<void()> prepare, claim;
  } cases[] = {
      {"a portrait for coming by", [] {}, [] { SignIn().GetWeekSigninReward(); }},
      {"a song for coming by", [] { SignIn().userData.currentWeekRewardCount = 6; },
       [] { SignIn().GetWeekSigninReward(); }},
      {"time away", [] { Data<OfflineRewardManager>().userData.offlineTotleTime_minuate = 90; },
       [] { Data<OfflineRewardManager>().GetOfflineReward(); }},
      {"a task of the day", finishTasks, [] { Day().GetDailyTaskReward(1); }},
      {"a parcel for many tasks", finishTasks, [] { Day().GetDailyTaskWeeklyReward(3); }},
      {"a star of the week", finishTasks, [] { Week().GetWeekSTaskReward(3, 2); }},
      {"a parcel for many stars", finishTasks, [] { Week().GetWeekSCountReward(3); }},
      {"the debut road", winLevels, [] { Data<DebutRoadManager>().GetReward(4); }},
      {"the palace", winLevels, [] { Data<LimitPalaceManager>().GetReward(7); }},
      {"the ladder", climbTo(31), [] { Ladder().GetBreakLevelReward_Free(13); }},
      {"the ladder, for a video", climbTo(31), [] { Ladder().GetBreakLevelReward_Extra(2); }},
      {"a day that ended during a level", [=] { playOver(1); }, [] { Run(1); }},
      {"a week that ended during a level",
       [=] {
         playOver(7);
         // Moves the day's own date along by the same week, so that only the week's change is left
         // to be noticed.
         Day().userData.updateData_day += 7;
       },
       [] { Run(1); }},
      {"a song of the tour", [this] { PlayNextStop(); },
       [] { Tour().SelectWorldTourMuisc(2, Tour().GetWorldTourShowMusicId(2)); }},
      {"a won stop", [] { VIP().AddVIP(3600); }, [this] { PlayNextStop(); }},
      {"gold for stones", rich, buy(100002)},
      {"a parcel for gold", rich, buy(100006)},
      {"a day as a VIP for gold", rich, buy(100003)},
      {"a larger reserve of energy", rich, buy(100403)},
      {"gold for a video", [] {}, buy(100001)},
      {"some parcels at once", [] {}, [] { FactoryBase(1401).Produce()->AddItem(4); }},
      {"a scene for stones", [this] { control.ChangeStone(100); },
       [] { Proj_Pvlo::Player::BuySkinScene(3); }},
      {"the first name", [] {}, [] { Profile().Rename("Ada"); }},
      {"a name for stones", [] { Profile().Rename("Ada"); }, [] { Profile().Rename("Mira"); }},
      {"a lent icon", [] {}, [] { Profile().UnlockUserIcon(3, 3 * 3600); }},
      {"a scene for a video", [] {}, [] { Skins().UnlockSkinSceneLimit(3, 86400); }},
      {"a won step that opens a scene", climbTo(5),
       [this] { Play(GamePlayFun::SelectLevel, Ladder().NextStep()->levelId); }},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(one.what);
    // Each case gets a new player, so nothing claimed in an earlier one can count here.
    Begin();
    one.prepare();
    Save();
    const auto before = Saved();
    const int writes = NoteEachWrite(one.claim);
    const auto after = Saved();
    // A claim that does nothing would leave no torn state and pass unseen.
    EXPECT_NE(before, after);
    std::vector<int> torn;
    for (int write = 1; write <= writes; ++write) {
      CrashAfterWrite(write);
      Start();
      const auto found = Saved();
      // Compares all files together. If the gold were already paid but the gift still open, the
      // state would match neither side and the write would be listed.
      if (found != before && found != after) torn.push_back(write);
    }
    EXPECT_EQ(torn, std::vector<int>()) << "of " << writes << " writes";
  }
}
