/*
 * Checks small helpers: text formatting and conversion, tagged log lines, random draws, ordered
 * maps and permission thresholds. The tests need no fixture and build their own data. Some helpers
 * keep static state, such as the screen density, the log switch and the random seed, so a test
 * that changes it can affect those that run later.
 */
#include <map>
#include <set>

#include "fixture.h"
#include "framework/core/data/multi_key_dictionary.h"
#include "framework/core/modules/permission_request.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/random_helper.h"

namespace GameFrame {
namespace {

using Utility::Converter;
using Utility::Text;

TEST(Texts, Format) {
  // A placeholder that can't be filled stays as it is written: an index beyond the arguments, a
  // negative or huge one, a name, or a lone brace. An unknown format on a text is ignored, and
  // nullptr becomes nothing. D2 counts digits without the sign, so -5 gives "-05".
  const struct {
    std::string result, expected;
  } cases[] = {
      {Text::Format("{1}/{0}", 3, "a"), "a/3"},
      {Text::Format("{0:F2} {0:F0} {1:F1}", 2.345, 7), "2.35 2 7.0"},
      {Text::Format("{0:D2}:{1:D2}", 5, -5), "05:-05"},
      {Text::Format("{0:x2}{1:X2}", 10, 171), "0aAB"},
      {Text::Format("{{0}} {0}", true), "{0} True"},
      {Text::Format("{0} {2} {x} {", 1, 2), "1 {2} {x} {"},
      {Text::Format("{0} {-1} {99999999999999999999}", 0.1f), "0.1 {-1} {99999999999999999999}"},
      {Text::Format("{0:zz}|{1}|", "text", nullptr), "text||"},
  };
  for (const auto& test : cases) EXPECT_EQ(test.result, test.expected);
}

TEST(Texts, Converter) {
  // With no known density the conversion must throw instead of dividing by zero.
  Converter::ScreenDpi = 0;
  EXPECT_THROW(Converter::GetInchesFromPixels(96), GameFrameException);
  Converter::ScreenDpi = 96;
  // 192 / 96 = 2 inches, times 2.54.
  EXPECT_FLOAT_EQ(Converter::GetCentimetersFromPixels(192), 5.08f);
  // The last byte opens a character that never continues, and it turns into one replacement mark.
  EXPECT_EQ(Converter::GetStringFromBytes("\xE4\xB8\x83\xE4"), "七\xEF\xBF\xBD");
}

TEST(Lines, CarryTheirTagAndOnlyErrorsPassTheSwitch) {
  std::vector<std::string> lines;
  const auto listening = engine::Log::Listen([&](const engine::LogLine& line) {
    lines.push_back(line.text);
    // Writing from inside a listener must neither hang nor call the listener again, or this line
    // would turn up in the list below.
    engine::Log::Write(engine::LogKind::Info, "a listener may write");
    if (lines.size() == 1) {
      EXPECT_NE(engine::DescribeLogStack(*line.stack).find("clog.cpp:"), std::string::npos);
    }
  });
  CLog::Log("gold", 5, nullptr);
  // The colour parts are scaled to 255 and rounded: 0.5 gives 127.5, then 128, which is 80 in hex.
  CLog::LogCodeByColor({1, 0.5f, 0}, 2.5);
  CLog::SetIsShowLog(false);
  CLog::Warning("hidden");
  CLog::Error("seen");
  // The switch is static, so it has to be turned on again for whatever logs next.
  CLog::SetIsShowLog(true);
  EXPECT_EQ(lines, (std::vector<std::string>{
                       "gold, 5, null\nCPAPI:{\"cmd\":\"Filter\" \"name\":\"MyGame\"}",
                       "<color=#FF8000>2.5</color>\nCPAPI:{\"cmd\":\"Filter\" \"name\":\"Code\"}", "seen"}));
}

struct Candidate : RandomObject {
  int id = 0;
};

TEST(Chance, WeightedDrawGivesDifferentOnesAndPrefersTheHeavy) {
  RandomHelper::Seed(1);
  std::vector<Candidate> list;
  // The inner braces fill the base class with the weight: three candidates of 1 and one of 50.
  for (int id = 0; id < 4; ++id) list.push_back({{id == 3 ? 50 : 1}, id});
  std::map<int, int> count;
  for (int draw = 0; draw < 4000; ++draw) {
    const auto drawn = RandomHelper::GetRandomWeight(list, 2);
    ASSERT_TRUE(drawn && drawn->size() == 2);
    EXPECT_NE(drawn->at(0).id, drawn->at(1).id);
    ++count[drawn->at(0).id];
  }
  // If first places followed the weights exactly, id 3 would get about 4000 * 50 / 53 = 3774 and
  // id 0 about 75. The bounds leave ample room for chance.
  EXPECT_GT(count[3], 3000);
  EXPECT_GT(count[0], 5);
  EXPECT_FALSE(RandomHelper::GetRandomWeight(list, 5));
  EXPECT_FALSE(RandomHelper::GetRandomWeight(list, 0));
  // Asking for all four still succeeds, and the heavy one is last, as in the list. Five or none
  // give no result at all.
  EXPECT_EQ(RandomHelper::GetRandomWeight(list, 4)->at(3).id, 3);
}

TEST(Chance, PicksDoNotRepeat) {
  for (int draw = 0; draw < 100; ++draw) {
    const auto picked = RandomHelper::RandomGetNum(std::vector{1, 2, 3, 4}, 3);
    EXPECT_EQ(picked.size(), 3u);
    EXPECT_EQ(std::set<int>(picked.begin(), picked.end()).size(), 3u);
  }
  // Unlike the weighted draw, asking for too many is no failure here: everything there is comes
  // back.
  EXPECT_EQ(RandomHelper::RandomGetNum(std::vector{7}, 3), std::vector{7});
}

TEST(Chance, FreeIdsOnly) {
  std::set<int> seen;
  // The upper bound is excluded, so with 2 taken only 1, 3 and 4 are left. 200 draws make it all
  // but certain that each turns up.
  for (int draw = 0; draw < 200; ++draw) seen.insert(RandomHelper::RandomId(1, 5, {2}));
  EXPECT_EQ(seen, (std::set<int>{1, 3, 4}));
  // Both possible ids are taken, and the call must throw instead of searching forever.
  EXPECT_THROW(RandomHelper::RandomId(1, 3, {1, 2}), GameFrameException);
  std::vector<int> none;
  EXPECT_THROW(RandomHelper::Random(none), GameFrameException);
}

TEST(OrderedMaps, KeepTheirOrderAndTheirValuesPlaces) {
  OrderedMap<std::string, int> map{{"b", 1}, {"a", 2}};
  // This pointer has to stay valid through a thousand insertions and a removal, so the map may not
  // move its values as it grows.
  int* const kept = map.Find("a");
  for (int i = 0; i < 1000; ++i) map["key " + std::to_string(i)] = i;
  EXPECT_FALSE(map.Add("a", 9));
  EXPECT_TRUE(map.Remove("b"));
  // A key that was removed and added again goes to the end, which makes "a" the first.
  EXPECT_TRUE(map.Add("b", 3));
  EXPECT_EQ(map.Find("a"), kept);
  OrderedMap<std::string, int> copy = map;
  map.Clear();
  EXPECT_EQ(copy.begin()->first, "a");
  EXPECT_EQ(std::prev(copy.end())->first, "b");
  EXPECT_EQ(copy.At("key 999"), 999);
  // Moving a map onto itself must lose nothing: the 1000 numbered keys and "a" and "b" remain.
  copy = std::move(copy);
  EXPECT_EQ(copy.Count(), 1002u);
  EXPECT_THROW(copy.At("c"), std::out_of_range);
}

TEST(OrderedMaps, OfMaps) {
  MultiKeyDictionary<int, std::string, int> maps;
  EXPECT_FALSE(maps.ContainsKey(1, "a"));
  // The question above must not create the outer entry it asked about.
  EXPECT_EQ(maps.Count(), 0u);
  maps[1]["a"] = 5;
  EXPECT_TRUE(maps.ContainsKey(1, "a"));
  EXPECT_FALSE(maps.ContainsKey(1, "b"));
}

class TestRequest : public PermissionRequestBase {
 public:
  int32_t Priority() const override { return 0; }
  // Both thresholds are inclusive.
  bool CanRequest(int32_t entries, float seconds) override {
    return entries >= needOpenUICount && seconds >= needGameTimes;
  }
  void Request() override {}
};

TEST(Permissions, ThresholdsChangeAsAWholeOrNotAtAll) {
  TestRequest request;
  EXPECT_TRUE(request.CanRequest(2, 60));
  EXPECT_TRUE(request.ParsingParams("1_12.5"));
  EXPECT_TRUE(request.CanRequest(1, 12.5f));
  for (const char* text : {"", "5", "5_6_7", "5_x", "_", "5_6 "})
    EXPECT_FALSE(request.ParsingParams(text)) << text;
  // If any refused text had stored its leading 5, one entry would no longer be enough here.
  EXPECT_TRUE(request.CanRequest(1, 12.5f));
}

}  // namespace
}  // namespace GameFrame
