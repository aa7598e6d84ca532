/*
 * Runs the judge without a screen, first straight through Play with its printed lines, then
 * through files. ReadNotes and ReadTouches get one good row and one bad, which must be named and
 * left out while the good one stays. The last tests go through Judge itself, which answers files
 * it will not play with 2 and a message in the error stream.
 */
#include "game/play/judge/judge.h"

#include <unistd.h>

#include <gmock/gmock.h>

#include <fstream>
#include <sstream>

#include "game/play/judge/judge_input.h"
#include "level_fixture.h"

namespace {

using Proj_Pvlo::Judge::Judge;
using Proj_Pvlo::Judge::ReadNotes;
using Proj_Pvlo::Judge::ReadTouches;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

class JudgeTest : public LevelTest {
 protected:
  static std::string File(const char* name, const std::string& text) {
    // The process id keeps test processes that run side by side off each other's files. The stream
    // below is a temporary, closed at the end of its statement, so the text is written before the
    // path is used.
    const std::string path = testing::TempDir() + std::to_string(getpid()) + name;
    std::ofstream(path) << text;
    return path;
  }
};

TEST_F(JudgeTest, PrintsEachJudgementAndTheResult) {
  std::ostringstream out;
  // Note 1 is touched 3 ms late and is Perfect. Nobody touches note 2, due at 2500, so it is
  // missed at 2500 + 216 = 2716 and takes 10 health.
  Proj_Pvlo::Judge::Play(Number({Tap(2, 2000), Tap(1, 2500)}), {{2, 2003, 2080}}, 60, 100, out);
  EXPECT_EQ(out.str(),
            R"({"note": 1, "clock": 2003, "type": "Perfect", "combo": 1, "score": 100, "health": 100}
{"note": 2, "clock": 2716, "type": "Miss", "combo": 0, "score": 100, "health": 90}
{"perfect": 1, "great": 0, "good": 0, "miss": 1, "maxCombo": 1, "score": 100, "full": 200, "grade": "C", "result": "success"}
)");
}

TEST_F(JudgeTest, EndsWhereHealthRunsOut) {
  std::ostringstream out;
  Notes notes;
  // At 10 health a miss, the tenth uses up the 100 and ends the level; the other 20 notes are not
  // judged.
  for (int i = 0; i < 30; ++i) notes.push_back(Tap(1, 1000 + 100 * i));
  Proj_Pvlo::Judge::Play(Number(notes), {}, 60, 100, out);
  EXPECT_THAT(out.str(), testing::EndsWith("\"miss\": 10, \"maxCombo\": 0, \"score\": 0, \"full\": 5000, "
                                           "\"grade\": \"C\", \"result\": \"failure\"}\n"));
}

TEST_F(JudgeTest, NamesBadRowsAndLeavesThemOut) {
  const std::string good = R"({"id":1,"time":100,"playType":1,"toneIndex":1})";
  // These follow a good row with id 1 and time 100, so a second id 1 or a time of 50 breaks the
  // rising order. 99999999999 does not fit an int of 32 bits.
  const std::pair<const char*, const char*> notes[] = {
      {R"({"id":2,"playType":1,"toneIndex":1})", "time is missing"},
      {R"({"id":2,"time":"soon","playType":1,"toneIndex":1})", "time is no whole number"},
      {R"({"id":2,"time":99999999999,"playType":1,"toneIndex":1})", "time is no whole number"},
      {R"({"id":2,"time":-5,"playType":1,"toneIndex":1})", "time is negative"},
      {R"({"id":2,"time":200,"playType":4,"toneIndex":1})", "playType 4"},
      {R"({"id":2,"time":200,"playType":1})", "toneIndex"},
      {R"({"id":1,"time":200,"playType":1,"toneIndex":1})", "ids must rise"},
      {R"({"id":2,"time":50,"playType":1,"toneIndex":1})", "its time lies before"},
      {R"({"id":2,"time":200,"playType":2,"toneIndex":1,"KeyParam":500,"KeyParam2":0})", "KeyParam2"},
      {R"({"id":2,"time":200,"playType":3,"toneIndex":1,"slideTones":[1,2],"slideTimes":[100],"slideDetectTime":50})",
       "differ in length"},
      {R"({"id":2,"time":200,"playType":3,"toneIndex":1,"slideTones":[1],"slideTimes":[100]})",
       "slideDetectTime"},
      {"17", "is no object"},
  };
  const std::pair<const char*, const char*> touches[] = {
      {R"({"key":1,"down":10})", "up is missing"},
      {R"({"key":0,"down":10,"up":20})", "key"},
      {R"({"key":1,"down":30,"up":20})", "up lies before down"},
      {R"({"key":1,"down":null,"up":20})", "down is no time"},
  };
  const auto check = [](const auto& rows, const std::vector<std::string>& problems, const char* problem) {
    EXPECT_EQ(rows.size(), 1u) << problem;
    EXPECT_THAT(problems, ElementsAre(AllOf(HasSubstr("row 2"), HasSubstr(problem))));
  };
  for (const auto& [row, problem] : notes) {
    std::vector<std::string> problems;
    // The file opens with a UTF-8 byte order mark and a name before the list, which the reader has
    // to pass over. check takes the problems by reference, so they are filled by the time it looks
    // at them.
    check(ReadNotes(File("notes.json", "\xEF\xBB\xBFnotes: [" + good + "," + row + "]"), problems), problems,
          problem);
  }
  for (const auto& [row, problem] : touches) {
    std::vector<std::string> problems;
    const std::string rows = R"([{"key":1,"down":1,"up":2},)" + std::string(row) + "]";
    check(ReadTouches(File("touches.json", rows), problems), problems, problem);
  }
}

TEST_F(JudgeTest, RefusesFilesThatWouldNeverEnd) {
  // A hold of 86400000 ms checked every millisecond makes as many judgements, and one more for its
  // head.
  const std::string day = File(
      "day.json", R"([{"id":1,"time":100,"playType":2,"toneIndex":1,"KeyParam":86400000,"KeyParam2":1}])");
  std::ostringstream out, errors;
  EXPECT_EQ(Judge({"--notes", day, "--touches", File("none.json", "[]")}, out, errors), 2);
  EXPECT_THAT(errors.str(), HasSubstr("it has 1 notes with 86400001 judgements"));
}

TEST_F(JudgeTest, RefusesFilesWithoutNotes) {
  const std::string touches = File("touches.json", "[]");
  // Each text leaves no note to play: nothing, an empty list, no list, a row cut short, and a lone
  // row whose playType is refused.
  for (const char* text : {"", "[]", "{}", R"([{"id":1,"time":1)", R"([{"id":1,"time":100,"playType":9}])"}) {
    std::ostringstream out, errors;
    EXPECT_EQ(Judge({"--notes", File("notes.json", text), "--touches", touches}, out, errors), 2) << text;
    EXPECT_THAT(errors.str(), HasSubstr("notes.json"));
    EXPECT_EQ(out.str(), "");
  }
}

}  // namespace
