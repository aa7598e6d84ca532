/*
 * Checks the event records by themselves and then the manager that sends them. The EventRecords
 * tests need no device and compare the JSON text directly. ReportTest starts the framework and the
 * SDK, fetches a record from the manager, fills it and hands it back to a report method; the
 * result is read from the lines the device has noted. Time passes through Play, so durations are
 * exact numbers of seconds. Reported lines pile up during a test, which is why the expected counts
 * grow.
 */
#include <regex>

#include "fixture.h"
#include "framework/core/events/msg_dispatcher.h"
#include "framework/core/storage/game_path.h"
#include "sdk/report/report_helper.h"
#include "sdk/report/report_manager.h"

using KRMSDK::ReportHelper;
using KRMSDK::ReportManager;
using KRMSDK::UseReportType;
using namespace KRMSDK::NewReport::JsonProperties;

namespace {

class ReportTest : public DeviceTest {
 protected:
  ReportTest() {
    GameFrame::GameFrameEntry::Initialize(GameFrame::GameFrameEntry::GetModule<GameFrame::TimeModule>(),
                                          nullptr);
    GameFrame::GameFrameEntry::Start();
    KRMSDK::KRMSDKManager::InitSDK();
    // These settings are static and outlast a test, so each one begins with both report schemes on
    // and no game model.
    ReportManager::useReportType = UseReportType::ALL;
    GameFrame::AppSetting::mineGameModelName = "None";
  }

  void StartLevel(int level) {
    const auto record = Reports().GetNewReportJsonData<game_start>();
    record->mode_level = level;
    Reports().NewReportGameStart(record, level);
  }
  void CompleteLevel(int level) {
    const auto record = Reports().GetNewReportJsonData<game_complete>();
    record->mode_level = level;
    Reports().NewReportGameComplete(record, level);
  }
  static ReportManager& Reports() { return ReportManager::Instance(); }

  // "level_gaming 7 30" for each report of a level so far.
  static std::vector<std::string> LevelReports() {
    std::vector<std::string> told;
    // The third group matches only if _duration comes right after mode_level. Without it the group
    // is empty and the entry ends in a space, as in "game_start 7 ".
    static const std::regex form(
        "\"event\":\"((?:level|game)_\\w+)\".*\"mode_level\":(\\d+)(?:,\"_duration\":(\\d+))?");
    // A wide filter: the names sought all hold an underscore, and the expression below drops the
    // other lines.
    for (const std::string& line : Reported("_")) {
      std::smatch parts;
      if (std::regex_search(line, parts, form))
        told.push_back(parts[1].str() + " " + parts[2].str() + " " + parts[3].str());
    }
    return told;
  }
};

// Keys of a record in the order in which they are sent.
std::string KeysOf(const std::string& json) {
  std::string keys;
  // The colon after the closing quote tells a key from a text value. Each key found is followed by
  // a space, so the expected lists end in one too.
  static const std::regex key("\"(\\w+)\":");
  for (std::sregex_iterator it(json.begin(), json.end(), key), end; it != end; ++it)
    keys += (*it)[1].str() + " ";
  return keys;
}

}  // namespace

TEST(EventRecords, KeysAreSentInTheirOrder) {
  // The common tail of the level records. What differs comes before it: game_fail puts _duration
  // between mode_level and these keys.
  const std::string level =
      "activity_name activity_mode activity_param activity_step_old mode_difficulty mode_maxscore "
      "mode_startnum "
      "mode_currentnum mode_maxnum mode_level_error mode_level_skin mode_level_progress mode_level_score "
      "game_name ";
  EXPECT_EQ(KeysOf(game_start().ToReport()), "mode_name mode_level " + level);
  EXPECT_EQ(KeysOf(game_fail().ToReport()), "mode_name mode_level _duration " + level);
  EXPECT_EQ(KeysOf(item_cost().ToReport()),
            "item_id item_game item_type1 item_type2 item_type3 item_number item_count mode_name mode_level "
            "activity_name activity_mode activity_param activity_step_old game_name ");
  EXPECT_EQ(KeysOf(activity_success().ToReport()),
            "activity_name activity_mode activity_param activity_step_old activity_step_new game_name ");
  EXPECT_EQ(KeysOf(tools_fail().ToReport()),
            "tools_name tools_usetimes _case mode_name mode_level game_name ");
}

TEST(EventRecords, TextsAreEscapedAndNothingIsLeftOut) {
  start record;
  // The two forms treat unset texts differently: ToReport writes them as null, while ToJson leaves
  // them out and gives an empty string if nothing remains.
  EXPECT_EQ(record.ToReport(), R"({"game_name_last":null,"game_name":null})");
  EXPECT_EQ(record.ToJson(), "");
  record.game_name("a");
  record.game_name_last = "a\"b中\n\x01😀\\";
  EXPECT_EQ(record.ToReport(), R"({"game_name_last":"a\"b\u4E2D\n\u0001\uD83D\uDE00\\","game_name":"a"})");
  record.ClearProperties();
  // Clearing leaves an empty text rather than null and does not touch game_name. ToJson skips the
  // empty text as well.
  EXPECT_EQ(record.ToReport(), R"({"game_name_last":"","game_name":"a"})");
  EXPECT_EQ(record.ToJson(), R"({"game_name":"a"})");
  EXPECT_EQ(video_noAds().GetEventKey(), "video_noAds");
}

// A record outside the report classes. GF_RECORD names the fields to go through; in the short form
// the number turns into the text "5" and the empty field is left out.
struct Pair {
  int32_t n = 5;
  std::string s = "x\"", none;
  GF_RECORD(n, s, none)
};

TEST(EventRecords, AnyRecordHasAShortFormOfTexts) {
  const Pair pair;
  EXPECT_EQ(ReportHelper::ToNewReportJsonProperties(&pair), R"({"n":"5","s":"x\""})");
  EXPECT_EQ(ReportHelper::ToNewReportJsonProperties<Pair>(nullptr), "");
  start record;
  // An empty record gives "{}" here, though its own ToJson gives an empty string. Only a null
  // pointer gives an empty string in this form.
  EXPECT_EQ(ReportHelper::ToNewReportJsonProperties(&record), "{}");
  record.game_name("a");
  EXPECT_EQ(ReportHelper::ToNewReportJsonProperties(&record), R"({"game_name":"a"})");
}

TEST_F(ReportTest, RecordsAreReusedUnlessAFreshOneIsAskedFor) {
  // Without arguments the manager hands out one shared record per type and resets it: the last
  // call returns the same pointer with item_id back at 0. Values must therefore be sent before the
  // type is asked for again. A fresh record leaves the shared one alone.
  const auto first = Reports().GetNewReportJsonData<item_get>();
  first->item_id = 5;
  const auto fresh = Reports().GetNewReportJsonData<item_get>(true, true);
  EXPECT_NE(first, fresh);
  EXPECT_EQ(first->item_id, 5);
  EXPECT_EQ(*fresh->game_name(), "TestGame");
  EXPECT_EQ(Reports().GetNewReportJsonData<item_get>(), first);
  EXPECT_EQ(first->item_id, 0);
}

TEST_F(ReportTest, LevelOf65SecondsTellsItsTimeInSteps) {
  StartLevel(7);
  Frame();
  Play(65);
  CompleteLevel(7);
  // Each level_gaming report carries the time since the one before, so 65 seconds are told as 30,
  // 30 and a rest of 5. The final report carries the whole 65.
  EXPECT_EQ(LevelReports(),
            (std::vector<std::string>{"game_start 7 ", "level_gaming 7 30", "level_gaming 7 30",
                                      "level_gaming 7 5", "game_complete 7 65"}));
}

TEST_F(ReportTest, LevelsWithoutAnEndKeepTheirOwnNumber) {
  StartLevel(7);
  Play(10);
  StartLevel(8);
  Play(2);
  Reports().NewReportGameQuit(Reports().GetNewReportJsonData<game_quit>());
  const auto told = LevelReports();
  ASSERT_EQ(told.size(), 5u);
  // Starting level 8 first settles the time of the open level, which must still be told under
  // number 7.
  EXPECT_TRUE(told[1].starts_with("level_gaming 7 ")) << told[1];
  EXPECT_EQ(told[2], "game_start 8 ");

  // The quit above has ended the level, so a foul has nothing to belong to. It is not sent, and
  // the log says that a level must be started first.
  Reports().NewReportGameFoul(Reports().GetNewReportJsonData<game_foul>());
  EXPECT_TRUE(Reported("game_foul").empty());
  EXPECT_TRUE(Logged("关卡犯规[GameFoul]上报不合法，请先开始关卡GameStart上报"));
}

TEST_F(ReportTest, ClocksStandWhileTheGameHasNoFocus) {
  Reports().StartGameModel("LevelModel");
  StartLevel(1);
  Frame();
  Play(10);
  // Losing the focus reports the time so far for both the level and the mode, then stops their
  // clocks.
  GameFrame::MsgDispatcher::SendMessage("GamePause", true);
  EXPECT_EQ(LevelReports().back(), "level_gaming 1 10");
  EXPECT_NE(Reported("mode_gaming").back().find("\"_duration\":10"), std::string::npos);
  Play(100);
  GameFrame::MsgDispatcher::SendMessage("GamePause", false);
  Play(5);

  // The player's pause and the lost focus are separate states. Getting the focus back must not end
  // a pause that the player has begun.
  Reports().NewReportGamePause(Reports().GetNewReportJsonData<game_pause>());
  GameFrame::MsgDispatcher::SendMessage("GamePause", true);
  GameFrame::MsgDispatcher::SendMessage("GamePause", false);
  Play(50);  // the player's own pause goes on
  Reports().NewReportGameContinue(Reports().GetNewReportJsonData<game_continue>());
  Play(5);
  CompleteLevel(1);
  // 10 seconds, then 5 after the focus returned and 5 after the player went on. The 100 and the 50
  // in between are not counted.
  EXPECT_EQ(LevelReports().back(), "game_complete 1 20");
}

TEST_F(ReportTest, OnlyTheLiveSchemeIsSent) {
  const auto send = [this](UseReportType type) {
    ReportManager::useReportType = type;
    Reports().ReportEvent("counted", "label", 3);
    Reports().NewReport_item_get(Reports().GetNewReportJsonData<item_get>());
    return std::pair(Reported("counted").size(), Reported("item_get").size());
  };
  // The counts add up over the three calls: the old scheme sends only the counted event, the new
  // one only the record, and ALL sends one of each.
  EXPECT_EQ(send(UseReportType::OldReport), std::pair(size_t{1}, size_t{0}));
  EXPECT_EQ(send(UseReportType::NewReport), std::pair(size_t{1}, size_t{1}));
  EXPECT_EQ(send(UseReportType::ALL), std::pair(size_t{2}, size_t{2}));
  EXPECT_NE(Reported("counted")[0].find(R"("call":"onEvent","event":"counted","label":"label","n":3})"),
            std::string::npos);
}

TEST_F(ReportTest, GameStartsAndGuidesAreCountedOverAllRuns) {
  Reports().StartMineGame();
  Reports().StartMineGame();
  // The quotes belong to the search text, so "start" does not also find "start_first".
  EXPECT_EQ(Reported("\"start_first\"").size(), 1u);
  ASSERT_EQ(Reported("\"start\"").size(), 2u);
  EXPECT_NE(Reported("\"start\"")[0].find(R"("game_name_last":"")"), std::string::npos);
  EXPECT_NE(Reported("\"start\"")[1].find(R"("game_name_last":"TestGame")"), std::string::npos);

  Reports().NewReportGuideStart(3, "Home", 1);
  Reports().NewReportGuideStart(3, "Home", 1);
  // Skipping counts as completing: the skip makes the count 1 and the completion below makes it 2,
  // kept apart from the count of starts.
  Reports().NewReportGuideSkip(3, "Home", 1);
  Reports().NewReportGuideComplete(3, "Home", 1);
  EXPECT_NE(Reported("guide_start")[1].find("\"guide_count\":2"), std::string::npos);
  EXPECT_NE(Reported("guide_complete")[0].find("\"guide_count\":2"), std::string::npos);

  const std::string path = GameFrame::GamePath::Instance().UserDataPath() + "TestGameCashData.txt";
  EXPECT_EQ(
      engine::files::Read(path),
      R"({"GameIsplayed":["TestGame"],"lastGameName":"TestGame","StartguideCount":[{"guideId":3,"count":2}],)"
      R"("CompleteguideCount":[{"guideId":3,"count":2}]})");
  // Cuts the file off inside a key. The damaged file is moved to a name ending in .bad, and the
  // start is still reported.
  engine::files::Replace(path, "{\"GameIs");
  Reports().StartMineGame();  // the damaged file stops no report
  EXPECT_EQ(Reported("\"start\"").size(), 3u);
  EXPECT_TRUE(engine::files::Exists(path + ".bad"));
}
