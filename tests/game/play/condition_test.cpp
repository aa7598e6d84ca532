// What the steps of the ladder ask for, along a run.
#include "game/config/tables/break_level_tables.h"
#include "game/play/touch/lines/level_messages.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/playfun/break_level_condition.h"
#include "level_fixture.h"

namespace {

using namespace Proj_Pvlo;

struct Asked {
  const char* name;
  int param;
  const char* shown;  // whether it holds before the run and after each judgement
};

TEST_F(LevelTest, EveryConditionTurnsAtTheJudgementThatDecidesIt) {
  // Perfect, Perfect, Great, Good, Miss, Perfect, Miss, Great, Perfect
  const double late[] = {0, 0, 100, 180, -1, 0, -1, 100, 0};
  Notes notes;
  Touches touches;
  // Note n falls at n * 1000 ms and its touch comes that many ms later; -1 gives no touch, so the
  // note is missed.
  for (const double by : late) {
    const int time = 1000 * (static_cast<int>(notes.size()) + 1);
    notes.push_back(Tap(1, time));
    if (by >= 0) touches.push_back({1, time + by, time + by + 80});
  }
  // Ten marks a row: one before the run, nine after the judgements. The misses are the 5th and
  // 7th, so MissCountDown with 1 bears the first and turns to 0 after the 7th. CompleteHit with 7
  // is lost at the 5th already: the four notes left cannot make a run of 7.
  const Asked asked[] = {
      {"BreakLevel_MissCountDown", 1, "1111111000"},    {"BreakLevel_MissCountUp", 1, "0000011111"},
      {"BreakLevel_GoodCountDown", 0, "1111000000"},    {"BreakLevel_GoodCountUp", 1, "0000111111"},
      {"BreakLevel_GreatCountDown", 1, "1111111100"},   {"BreakLevel_GreatCountUp", 2, "0000000011"},
      {"BreakLevel_PerfectCountDown", 3, "1111111110"}, {"BreakLevel_PerfectCountUp", 3, "0000001111"},
      {"BreakLevel_CompleteHit", 7, "1111100000"},      {"BreakLevel_TargetSettle", 2, "0000000001"},
      {"BreakLevel_TargetHit", 3, "0001111111"},
  };
  for (const Asked& row : asked) {
    BreakLevelConditionConfig kind;
    kind.conditionId = 1, kind.className = row.name;
    BreakLevelTables::Instance().dicBreakLevelCondition = {{1, kind}};
    BreakLevelConfig step;
    step.conditionId = 1, step.paramInt = row.param;
    const auto condition = PlayFun_BreakLevelConst::GetBreakLevelCondition(step);
    ASSERT_TRUE(condition) << row.name;

    Start(notes, touches);
    bool isMet = false;
    // Must listen before InitCondition, whose first message sets the mark that stands before the
    // run.
    const auto screen = Msg::UI_RefreshBreakLevelCondition.Listen(
        [&isMet](const std::string&, bool holds) { isMet = holds; });
    condition->InitCondition();
    std::string shown = isMet ? "1" : "0";
    // Writes down the last state the condition has sent, so a judgement adds its mark even when it
    // changes nothing.
    const auto each = Msg::Touch_ShowTouchDetect.Listen([&] { shown += isMet ? '1' : '0'; });
    while (level->GetResult() == QuietLevel::Result::None) level->Frame(1 / 60.0);
    EXPECT_EQ(shown, row.shown) << row.name;

    condition->OverCondition();
    // After OverCondition nothing may be counted any more: nine further misses must leave the
    // answer as it was.
    for (int i = 0; i < 9; ++i) Msg::Touch_Miss.Send();
    EXPECT_EQ(condition->IsBreakLevel(), isMet) << row.name << " goes on after the run";
  }
}

}  // namespace
