// The tables that the game ships pass the checks, and rows that would harm it are refused by name.
#include <gtest/gtest.h>

#include <functional>

#include "engine/base/log.h"
#include "framework/core/text/game_frame_exception.h"
#include "game/config/tables/config_checks.h"
#include "game/config/tables/config_mgr.h"
#include "shipped_tables.h"

using Proj_Pvlo::ConfigMgr;

namespace {

// Loads the shipped tables anew for each test, so what a test changes in the shared instance does
// not reach the next one.
class TablesTest : public testing::Test {
 protected:
  // Runs after the members are set up, so the listener already hears what is logged during
  // loading.
  TablesTest() { LoadShippedTables(); }

  // What the check says about the tables after the change, "" when it is content.
  std::string Refusal(const std::function<void(ConfigMgr&)>& change) {
    // Works on a copy, so the cases do not add up and the same change can be tried twice.
    ConfigMgr changed = tables;
    change(changed);
    try {
      Proj_Pvlo::CheckTables(changed);
      return "";
    } catch (const GameFrame::GameFrameException& error) {
      return error.what();
    }
  }

  // Declared before the listener that writes into it, and so destroyed after it.
  std::vector<std::string> troubles;
  engine::Subscription log = engine::Log::Listen([this](const engine::LogLine& line) {
    if (line.kind != engine::LogKind::Info) troubles.push_back(line.text);
  });
  ConfigMgr& tables = ConfigMgr::Instance();
};

}  // namespace

TEST_F(TablesTest, TheShippedTablesHaveNoFault) {
  EXPECT_EQ(troubles, std::vector<std::string>());
}

TEST_F(TablesTest, HarmfulRowsAreNamed) {
  // The row named is the one where the fault shows, not always the one changed: without level 1012
  // it is music 101 that is refused, and a wrong type at item 1001 is reported at row 1000. The
  // price "1O" ends in a letter, not a zero.
  const std::vector<std::pair<std::string, std::function<void(ConfigMgr&)>>> cases = {
      {"GameModeConfig, row 1, column DownTime", [](auto& t) { t.dicGameMode.At(1).DownTime = 0; }},
      {"LevelConfig, row 1011, column levelMusicId", [](auto& t) { t.dicLevel.At(1011).levelMusicId = 555; }},
      {"LevelConfig, row 1011, column keyArrangeId", [](auto& t) { t.dicLevel.At(1011).keyArrangeId = 7; }},
      {"MusicConfig, row 101, column id", [](auto& t) { t.dicLevel.Remove(1012); }},
      {"MusicConfig, row 103, column BPM", [](auto& t) { t.dicMusic.At(103).BPM = 0; }},
      {"MusicConfig, row 103, column lockParams",
       [](auto& t) {
         t.dicMusic.At(103).lockParams = {77, 0};
       }},
      {"KeyArrangeConfig, row 1, column id", [](auto& t) { t.dicKeyArrange.Remove(1001); }},
      {"KeyArrangeConfig, row 99, column keyArranges",
       [](auto& t) { t.dicKeyArrange.At(99).keyArranges[0] = '0'; }},
      {"SettleScoreConfig, row 2, column scorePercent",
       [](auto& t) { t.dicSettleScore.At(2).scorePercent = 99; }},
      {"GameItemConfig, row 1000, column itemType", [](auto& t) { t.dicGameItem.At(1001).itemType = 0; }},
      {"GameProductConfig, row 100002, column price",
       [](auto& t) { t.dicGameProduct.At(100002).price = "1O"; }},
      {"GameProductConfig, row 100501, column price",
       [](auto& t) { t.dicGameProduct.At(100501).price = "unknown"; }},
      {"SkinSceneConfig, row 1, column unlockType", [](auto& t) { t.dicSkinScene.At(1).unlockType = 2; }},
      {"UserLevelConfig, row 4, column id", [](auto& t) { t.dicUserLevel.Remove(3); }},
      {"WorldTourConfig, row 2, column musicId", [](auto& t) { t.dicWorldTour.At(2).musicId = {103}; }},
      {"DebutRoadConfig, row 2, column levelCount", [](auto& t) { t.dicDebutRoad.At(2).levelCount = 1; }},
      {"WeeksSigninConfig, row 8, column id", [](auto& t) { t.dicWeeksSignin.Remove(7); }},
      {"SettingConfig, row 1, column Energy_Recover_MM",
       [](auto& t) { t.settingConfig.Energy_Recover_MM = 0; }},
  };
  for (const auto& [named, change] : cases)
    EXPECT_NE(Refusal(change).find(named), std::string::npos) << named << "\nbut: " << Refusal(change);
}

TEST_F(TablesTest, AReleaseLeavesFaultyRowsOutWhileOthersRemain) {
  using GameFrame::ConfigRead;
  // The reader is shared by all tables, so the shipped one is kept and put back at the end.
  const auto shipped = ConfigRead::configRes;
  // Swaps the text of one table and takes the others from the shipped reader. A second call starts
  // from there too, so the changes do not pile up.
  const auto useWith = [&](const char* table, const std::string& text) {
    ConfigRead::configRes = [=](const std::string& name) {
      return name == table ? std::optional(text) : shipped(name);
    };
  };
  auto rates = *ConfigRead::readConfigList<Proj_Pvlo::PlayRateConfig>("PlayRateConfig");
  // A row with nothing but its id is refused. It alone is left out, with one line in the log, and
  // the shipped rows stay.
  rates.push_back({});
  rates.back().id = 99;
  useWith("PlayRateConfig", GameFrame::Tools::Json::ToJson(rates));
  ConfigMgr changed;
  changed.Load();
  EXPECT_EQ(changed.dicPlayRate.Count(), rates.size() - 1);
  EXPECT_EQ(troubles.size(), 1u);

  auto tips = *ConfigRead::readConfigList<Proj_Pvlo::LoadingTipConfig>("LoadingTipConfig");
  // Names a text that does not exist. Loading goes on, but the log has to name it.
  tips[0].des = "Tip.Unknown";
  useWith("LoadingTipConfig", GameFrame::Tools::Json::ToJson(tips));
  changed.Load();
  EXPECT_NE(troubles.back().find("Tip.Unknown"), std::string::npos) << troubles.back();

  // The only row is faulty. Leaving it out would empty the table, so Load throws.
  useWith("PlayRateConfig", R"([{"id": 1, "blockRate": 0}])");
  EXPECT_THROW(changed.Load(), GameFrame::GameFrameException);
  ConfigRead::configRes = shipped;
}

// A missing video button is no reason to refuse the tables: the check points the product back to
// 11000, restores that row and logs what it did.
TEST_F(TablesTest, SmallFaultsAreMended) {
  ConfigMgr changed = tables;
  changed.dicVideoBtn.Remove(11000);
  changed.dicGameProduct.At(100001).videoBtnId = 5;
  Proj_Pvlo::CheckTables(changed);
  EXPECT_EQ(changed.dicGameProduct.At(100001).videoBtnId, 11000);
  EXPECT_TRUE(changed.dicVideoBtn.ContainsKey(11000));
  EXPECT_FALSE(troubles.empty());
}

TEST_F(TablesTest, TheBackEndReplacesATableThatTheGameCanRunWith) {
  const int speed = tables.dicPlayRate.At(1).blockRate;
  // Nothing, no JSON, no rows, or only a row that the check refuses: each must leave the table in
  // use as it is.
  for (const char* const useless : {"", "no table", "[]", "[{\"id\": 1, \"blockRate\": 0}]"})
    tables.ReplaceTable("PlayRateConfig", useless);
  EXPECT_EQ(tables.dicPlayRate.At(1).blockRate, speed);

  auto rows = *GameFrame::ConfigRead::readConfigList<Proj_Pvlo::PlayRateConfig>("PlayRateConfig");
  rows[0].blockRate = speed + 1;
  tables.ReplaceTable("PlayRateConfig", GameFrame::Tools::Json::ToJson(rows));
  EXPECT_EQ(tables.dicPlayRate.At(1).blockRate, speed + 1);

  const auto texts = *GameFrame::ConfigRead::configRes("LanguageConfig");
  tables.ReplaceTable("LanguageConfig", "garbage");
  // Readable, but without the texts that the shipped table has, so the old table stays.
  tables.ReplaceTable("LanguageConfig", R"([{"id": "Tip.Later", "en": "Later"}])");
  EXPECT_EQ(GameFrame::ConfigRead::configRes("LanguageConfig"), texts);
  // The same texts with a blank at the end: the game can run with them, and the blank shows that
  // the new text was really taken.
  tables.ReplaceTable("LanguageConfig", texts + " ");
  EXPECT_EQ(GameFrame::ConfigRead::configRes("LanguageConfig"), texts + " ");
  // A table that the game does not know is not kept, so the reader still finds nothing under its
  // name.
  tables.ReplaceTable("NoTable", "[]");
  EXPECT_EQ(GameFrame::ConfigRead::configRes("NoTable"), std::nullopt);
}
