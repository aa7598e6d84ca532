// Slips in the tables are told with their line and what is expected.
#include <gmock/gmock.h>

#include <fstream>

#include "pack/program.h"
#include "pack/songs/song_tables.h"
#include "pack/table_check.h"

namespace pack {
namespace {

namespace fs = std::filesystem;

const fs::path kContent = fs::path(KEYLIGHT_TEST_DATA) / "../../content";

// The game's own content, in which a table can be changed.
class TableCheckTest : public testing::Test {
 protected:
  TableCheckTest() {
    std::string name = (fs::temp_directory_path() / "tables-XXXXXX").string();
    // mkdtemp writes the final name over the X's, so it needs a buffer that can be changed, not a
    // temporary path.
    folder_ = mkdtemp(name.data());
    // The targets are made absolute, because a relative link would be resolved from the temporary
    // folder. These folders are only linked, while the tables are copied so that a case can
    // rewrite them without touching the real ones.
    for (const char* same : {"lang", "scenes", "effects", "sounds", "films"})
      fs::create_symlink(fs::canonical(kContent / same), folder_ / same);
    fs::copy(kContent / "tables", folder_ / "tables");
  }
  // remove_all deletes the links themselves and doesn't follow them, so the real content stays.
  ~TableCheckTest() override { fs::remove_all(folder_); }

  // Problems and Tables are built anew for each call, so nothing told in one case carries over to
  // the next. The song tables must be added before the check, which sees them together with the
  // others.
  std::string Faults() const {
    Problems problems;
    Tables tables(folder_, problems);
    AddSongTables(songs_, ReadSongs(songs_), compiled_, tables);
    CheckTables(tables, kit_, folder_, problems);
    return problems.ToText();
  }
  // What is told when the first such text of the table is another.
  std::string FaultsWith(const std::string& table, const std::string& from, const std::string& to) const {
    const fs::path file = folder_ / "tables" / (table + ".json");
    const std::string before = ReadFile(file);
    const size_t at = before.find(from);
    // This answer doesn't contain the expected message, so a case whose text has gone from the
    // table fails instead of passing unnoticed.
    if (at == before.npos) return "There is no " + from;
    // Works on a copy, since the old text is needed to restore the file. The stream closes with
    // the statement, before Faults reads the folder.
    std::ofstream(file) << std::string(before).replace(at, from.size(), to);
    const std::string told = Faults();
    std::ofstream(file) << before;
    return told;
  }

  fs::path folder_;
  const Kit kit_{kContent / "art"};
  const fs::path songs_ = kContent / "songs/songs.json";
  // Members are initialised in the order of their declaration, so this one must stay below songs_.
  const std::vector<CompiledSong> compiled_ =
      CompileSongs(songs_, fs::path(KEYLIGHT_CONTENT) / ".cache/songs");
};

TEST_F(TableCheckTest, SlipsAreReportedWithTheirLineAndWhatIsExpected) {
  const struct {
    const char *table, *from, *to, *told;
  } cases[] = {
      {"ProductChannelConfig", "\"keylight.week\"", "\"keylight.weak\"",
       "ProductChannelConfig.json:3: productGameKey: there is no product \"keylight.weak\" in "},
      {"GameItemConfig", "\"itemType\"", "\"itemTyp\"",
       "GameItemConfig.json:2: GameItemConfig has no column \"itemTyp\", expected \"itemType\""},
      {"GameItemConfig", "\"itemType\": 0, ", "",
       "GameItemConfig.json:2: the column \"itemType\" is missing"},
      {"GameItemConfig", "\"itemType\": 1", "\"itemType\": \"1\"",
       "GameItemConfig.json:3: itemType: expected a whole number, not \"1\""},
      {"GameItemConfig", "\"id\": 1001", "\"id\": 1000",
       "GameItemConfig.json:3: there is a row 1000 already, in line 2"},
      {"GameItemConfig", "\"Item.Gold\"", "\"Item.Gould\"", "did you mean \"Item.Gold\"?"},
      {"GameItemConfig", "cur_gold", "cur_gould", "did you mean \"cur_gold\"?"},
      {"NoLineNoKeyArtConfig", "221", "99",
       "NoLineNoKeyArtConfig.json:2: hitEffectId: there is no effect 99"},
      {"VideoBtnConfig", "-1", "99", "VideoBtnConfig.json:2: AudioId: there is no sound 99"},
      // Rules of the game itself.
      {"WeekSRewardConfig", "\"itemId\": 1", "\"itemId\": 9",
       "WeekSRewardConfig.json:2: WeekSRewardConfig 1, itemId"},
      {"AudioConfig", "\"id\": 1003", "\"id\": 1999", "AudioConfig.json: AudioConfig 1003, id"},
      {"EffectConfig", "\"id\": 1701", "\"id\": 1799", "EffectConfig.json: EffectConfig 1701, id"},
  };
  // The unchanged content must be free of faults, otherwise a message that was there already could
  // satisfy a case below.
  EXPECT_EQ(Faults(), "");
  for (const auto& [table, from, to, told] : cases)
    EXPECT_THAT(FaultsWith(table, from, to), testing::HasSubstr(told));
}

}  // namespace
}  // namespace pack
