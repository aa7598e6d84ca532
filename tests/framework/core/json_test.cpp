/*
 * Checks how records become JSON and come back, and how config tables become rows found by key.
 * GF_RECORD names the fields that take part, and a JsonTextOf specialisation turns a whole type
 * into one string. The Config tests replace the loader of ConfigRead with a lookup in a map, so a
 * table has to be put there before it is read, and complaints are collected by the base fixture.
 */
#include "framework/core/data/json.h"

#include <map>
#include <memory>

#include "fixture.h"
#include "framework/core/data/config_read.h"

namespace GameFrame::Tools {

struct Point {
  int x = 0, y = 0;
};
// Makes a Point a single JSON string, "3;-4", instead of an object. It must be declared before
// anything converts a type that holds a Point, or the general template would be used.
template <>
struct JsonTextOf<Point> {
  static std::string Write(const Point& point) { return Utility::Text::Format("{0};{1}", point.x, point.y); }
  static bool Read(const std::string& text, Point& point) {
    // Both numbers must be found. On failure x may already have been overwritten.
    return std::sscanf(text.c_str(), "%d;%d", &point.x, &point.y) == 2;
  }
};

namespace {

enum class Hand { Left = 1, Right = 2 };

struct Note {
  int time = 0;
  Hand hand = Hand::Left;
  GF_RECORD(time, hand)
};

// Has a field of each kind the converter is tested with. The unique_ptr makes it movable but not
// copyable, so reading has to hand the result over by moving.
struct Song {
  std::string name = "untitled";
  float speed = 1.5f;
  double length = 0.1;
  bool open = false;
  int64_t big = 0;
  std::vector<Note> notes;
  OrderedMap<std::string, int> best;
  std::map<int, bool> seen;
  std::optional<int> rank;
  std::unique_ptr<Note> last;
  Point place;
  // Left out of GF_RECORD on purpose: it must be neither written, read nor cleared.
  int hidden = 5;
  GF_RECORD(name, speed, length, open, big, notes, best, seen, rank, last, place)
};

TEST(Json, WritesFieldsInOrderAndReadsThemBack) {
  Song song;
  song.name = "He said \"go\\stop\"\n\t七";
  song.big = INT64_MIN;
  song.notes = {{3, Hand::Right}, {4, Hand::Left}};
  song.best = {{"z", 1}, {"a", 2}};
  song.seen = {{-7, true}};
  song.last = std::make_unique<Note>(Note{9});
  song.place = {3, -4};
  song.hidden = 99;
  const std::string text = Json::ToJson(song);
  EXPECT_EQ(
      text,
      "{\"name\":\"He said \\\"go\\\\stop\\\"\\n\\u0009七\",\"speed\":1.5,\"length\":0.1,\"open\":false,"
      "\"big\":-9223372036854775808,\"notes\":[{\"time\":3,\"hand\":2},{\"time\":4,\"hand\":1}],"
      "\"best\":{\"z\":1,\"a\":2},\"seen\":{\"-7\":true},\"rank\":null,\"last\":{\"time\":9,\"hand\":1},"
      "\"place\":\"3;-4\"}");
  const auto read = Json::ToObject<Song>(text);
  ASSERT_TRUE(read);
  // Song has no comparison, so writing it again and comparing the texts stands in for comparing
  // field by field.
  EXPECT_EQ(Json::ToJson(*read), text);
  EXPECT_EQ(read->hidden, 5);
}

TEST(Json, ABrokenLetterDoesNotBreakTheRecord) {
  // Each stray byte gets its own mark: two for the character cut short after "Ann", one for the
  // last byte. The letters around them survive.
  EXPECT_EQ(Json::ToJson(std::string("Ann\xE4\xBD 七\xFF")), "\"Ann\uFFFD\uFFFD 七\uFFFD\"");
}

TEST(Json, WrongKindsKeepTheConstructorsValue) {
  // One unsuitable value must not spoil the others. 1 is no bool and stays false, but 2.0 is whole
  // and fits an integer. Unknown names are skipped with all they contain.
  const auto song = Json::ToObject<Song>(
      R"({"name":7,"speed":"fast","open":1,"notes":{"a":1},"big":2.0,"unknown":[[]],"length":3,"rank":4})");
  ASSERT_TRUE(song);
  EXPECT_EQ(song->name, "untitled");
  EXPECT_EQ(song->speed, 1.5f);
  EXPECT_FALSE(song->open);
  EXPECT_EQ(song->big, 2);
  EXPECT_EQ(song->length, 3);
  EXPECT_EQ(song->rank, 4);

  // An int ends at 2147483647, so time keeps its 0, and hand after it is still read.
  const auto note = Json::ToObject<Note>(R"({"time":3000000000,"hand":2})");
  EXPECT_EQ(note->time, 0);  // does not fit
  EXPECT_EQ(note->hand, Hand::Right);
}

TEST(Json, NoObjectFromTextsThatAreNone) {
  // Even valid JSON fails if it is no object or if text follows it. The last case nests 100000
  // deep and must be refused without exhausting the stack.
  for (const std::string& text : {std::string(), std::string("null"), std::string("{\"time\":1"),
                                  std::string("[1]"), std::string("{\"time\":1} x"), std::string("\"{}\""),
                                  std::string(100000, '[') + std::string(100000, ']')}) {
    EXPECT_FALSE(Json::ToObject<Note>(text)) << text.substr(0, 20);
  }
}

TEST(Json, NumbersReadBackEqual) {
  // Includes the largest finite double and the smallest one above zero, where too few digits would
  // change the value.
  for (const double value : {0.1, -1.0 / 3, 1e-300, 1.7976931348623157e308, 123456789012345.6, 4.9e-324}) {
    EXPECT_EQ(Json::ToObject<double>(Json::ToJson(value)), value);
  }
  // A float gets the shortest digits that suit a float. Widened to double first, it would show a
  // long tail.
  EXPECT_EQ(Json::ToJson(0.00012f), "0.00012");
  // JSON has no infinity, so it is written as null.
  EXPECT_EQ(Json::ToJson(std::vector<float>{1, 0.5f, 1.f / 0.f}), "[1,0.5,null]");
  EXPECT_EQ(Json::ToJson(UINT64_MAX), "18446744073709551615");
}

TEST(Json, LiteralIsAsciiWithoutQuotes) {
  const std::string name = "a\"b\\n é 𝄞";
  const std::string literal = Json::ToLiteral(name);
  // The last character lies beyond 16 bits and needs a surrogate pair: 1D11E less 10000 is D11E,
  // which splits into D834 and DD1E.
  EXPECT_EQ(literal, "\"a\\u0022b\\\\n \\u00e9 \\ud834\\udd1e\"");
  EXPECT_EQ(Json::FromLiteral(literal), name);
  EXPECT_EQ(Json::FromLiteral("\"open"), std::nullopt);
}

TEST(Records, ClearSetsEveryFieldToNothing) {
  Song song;
  song.notes.resize(3);
  ClearFields(song);
  EXPECT_EQ(song.name, "");
  // Clearing gives zero, not the 1.5 that a new Song starts with.
  EXPECT_EQ(song.speed, 0);
  EXPECT_TRUE(song.notes.empty());
  EXPECT_EQ(song.hidden, 5);
}

struct EffectRow : BaseConfig {
  int id = 0;
  std::string res;
  int UniqueID() const { return id; }
  GF_RECORD(id, res)
};

class Config : public CoreTest {
 protected:
  Config() {
    // The loader is static but refers to this fixture, so tables may be read only while the
    // fixture lives. Asking contains first keeps operator[] from adding an empty table for an
    // unknown name.
    ConfigRead::configRes = [this](const std::string& name) -> std::optional<std::string> {
      return tables.contains(name) ? std::optional(tables[name]) : std::nullopt;
    };
  }
  std::map<std::string, std::string> tables;
};

TEST_F(Config, TablesKeepFileOrderAndTheFirstRowOfAKey) {
  // Starts with a byte order mark, which the reader has to skip. Key 9 appears twice, and the last
  // row has no res.
  tables["Effect"] =
      "\xEF\xBB\xBF"
      R"([{"id":9,"res":"a"},{"id":2,"res":"b"},{"id":9,"res":"c"},{"id":1}])";
  const auto rows = ConfigRead::readConfig<EffectRow>("Effect");
  ASSERT_TRUE(rows);
  std::string order;
  for (const auto& [id, row] : *rows) order += std::to_string(id) + row.res + " ";
  // The rows keep file order instead of being sorted by id. The second 9 is dropped with one
  // complaint, and the missing res stays empty.
  EXPECT_EQ(order, "9a 2b 1 ");
  EXPECT_EQ(troubles, std::vector<std::string>{"表[Effect]中有相同键(9)"});
  EXPECT_EQ(ConfigRead::readConfigV<EffectRow>("Effect")->res, "a");
  EXPECT_FALSE(ConfigRead::readConfigList<EffectRow>("Missing"));

  ConfigRead::IsUserJsonUtility = true;
  // With the switch on, the rows are found inside an object, under Datas.
  tables["Effect"] = R"({"Datas":[{"id":4,"res":"d"}]})";
  EXPECT_EQ(ConfigRead::readConfigList<EffectRow>("Effect")->at(0).id, 4);
}

TEST_F(Config, BrokenTableIsNamed) {
  // The comma before the closing brace makes the text invalid. The whole table is refused, with a
  // single complaint that must name it.
  tables["Effect"] = "[{\"id\":9,}]";
  EXPECT_FALSE(ConfigRead::readConfigList<EffectRow>("Effect"));
  ASSERT_EQ(troubles.size(), 1u);
  EXPECT_NE(troubles[0].find("Effect"), std::string::npos);
}

}  // namespace
}  // namespace GameFrame::Tools
