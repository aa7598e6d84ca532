/*
 * Runs a level from two files on a simulated clock and writes each judgement, then the result, as
 * a line of JSON. Judge reads the options and both files, checks their size, loads the tables,
 * sets the play mode and calls Play. Play steps a QuietLevel until it has a result or waits for a
 * finger that won't come. The figures printed are read from the shared TouchControl, not passed
 * along. Failures below Judge travel as exceptions and become an error line and an exit code
 * there.
 */
#include "game/play/judge/judge.h"

#include <cmath>
#include <cstdio>
#include <numeric>
#include <ostream>
#include <stdexcept>

#include "engine/base/numbers.h"
#include "engine/files/files.h"
#include "framework/core/data/config_read.h"
#include "framework/core/text/game_frame_exception.h"
#include "game/config/tables/config_mgr.h"
#include "game/config/tables/note_rows.h"
#include "game/play/judge/judge_input.h"
#include "game/play/judge/quiet_level.h"
#include "game/play/touch/lines/level_messages.h"
#include "game/play/touch/lines/touch_const.h"
#include "resources/bundles/bundle_file.h"
#include "resources/bundles/bundle_names.h"

namespace Proj_Pvlo::Judge {

using Touch::TouchControl;
using Touch::TouchDetectType;

namespace {

// Exit codes beside 0.
constexpr int kRowsRefused = 1, kNothingPlayed = 2;

constexpr const char* kHelp =
    R"(keylight judge --notes FILE --touches FILE [--mode N] [--fps N] [--rate PERCENT]

Plays touches against the notes of a level without drawing and prints one line of JSON for every judgement
and one for the result.

  --notes FILE      a JSON array of note rows, as in level files
  --touches FILE    [{"key": 2, "down": 2000, "up": 2080}, …]: keys count from 1, times are ms on the level's
                    clock, any number of fingers
  --mode N          play mode (1): 1 a song whose notes the player sounds, 2 one that waits for them, 5 one on short
                    keys, 6 one of chords, 7 one with a recording
  --fps N           frames a second, 10 to 1000 (60)
  --rate PERCENT    speed at which notes fall, 10 to 1000 (100)

Rows that can't be played are named and left out; the exit code is 1 then, and 2 when nothing was played.
)";

// The defaults are repeated in kHelp, so both must change together.
struct Options {
  std::string notes, touches;
  GamePlayMode mode = GamePlayMode::LevelPlay;
  double fps = 60;
  int rate = 100;
  bool help = false;
};

template <class Number>
Number ReadNumber(const std::string& name, const std::string& text) {
  const auto value = engine::ToNumber<Number>(text);
  // The range is tested as a negated "inside", because comparisons with NaN are false: "outside"
  // tests would let a NaN through.
  if (!value || !(*value >= 10 && *value <= 1000))
    throw std::invalid_argument(name + " wants a number from 10 to 1000, not '" + text + "'");
  return *value;
}

// Compares text, not numbers, so "01" or "+1" is refused although it would read as 1.
GamePlayMode ReadMode(const std::string& text) {
  for (const GamePlayMode mode :
       {GamePlayMode::LevelPlay, GamePlayMode::PausePlay, GamePlayMode::NoLineKeyPlay,
        GamePlayMode::NoLineNoKeyPlay, GamePlayMode::MusicPlay})
    if (text == std::to_string(static_cast<int>(mode))) return mode;
  throw std::invalid_argument("--mode wants 1, 2, 5, 6 or 7, not '" + text + "'");
}

// Help ends the reading at once, so what follows it isn't checked. An option given twice keeps its
// last value.
Options ReadOptions(const std::vector<std::string>& args) {
  Options options;
  for (size_t i = 0; i < args.size(); ++i) {
    const std::string& name = args[i];
    if (name == "--help" || name == "-h") {
      options.help = true;
      return options;
    }
    // Names are checked before their values, so an unknown word at the end is reported as unknown
    // and not as lacking a value.
    if (name != "--notes" && name != "--touches" && name != "--mode" && name != "--fps" && name != "--rate")
      throw std::invalid_argument("'" + name + "' is unknown; see keylight judge --help");
    // Steps on to the value; the loop's own increment then moves to the next name.
    if (++i == args.size()) throw std::invalid_argument(name + " wants a value");
    if (name == "--notes") options.notes = args[i];
    if (name == "--touches") options.touches = args[i];
    if (name == "--mode") options.mode = ReadMode(args[i]);
    if (name == "--fps") options.fps = ReadNumber<double>(name, args[i]);
    if (name == "--rate") options.rate = ReadNumber<int>(name, args[i]);
  }
  // An empty value counts as a missing one.
  if (options.notes.empty() || options.touches.empty())
    throw std::invalid_argument("--notes FILE and --touches FILE are needed; see keylight judge --help");
  return options;
}

// Files of any size come from outside. What lies on a key at one moment is compared with each other.
constexpr size_t kMostNotes = 20000;
constexpr int64_t kMostJudgements = 200000;

// Works on the rows that are left after reading, so a file whose rows were all refused ends here
// as one without notes.
void CheckSize(const std::string& path, const std::vector<MusicPlayConfig>& notes) {
  if (notes.empty()) throw std::runtime_error(path + " has no notes that can be played");
  // Starting from an int64_t makes the whole sum 64 bits wide; with a plain 0 it would be cut to
  // int after every note.
  const int64_t judgements =
      std::accumulate(notes.begin(), notes.end(), int64_t{0},
                      [](int64_t sum, const MusicPlayConfig& note) { return sum + HitCount(note); });
  if (notes.size() > kMostNotes || judgements > kMostJudgements)
    throw std::runtime_error(path + " is too large: it has " + std::to_string(notes.size()) + " notes with " +
                             std::to_string(judgements) + " judgements, and up to " +
                             std::to_string(kMostNotes) + " with " + std::to_string(kMostJudgements) +
                             " can be played");
}

void LoadTables() {
  std::string error;
  using bundles::BundleNames;
  const std::string path = engine::files::ContentFolder() + "/System/" +
                           BundleNames::StoredName(BundleNames::Asset("data/config"));
  const auto file = bundles::BundleFile::Open(path, bundles::kLeadingBytes, error);
  if (!file)
    throw std::runtime_error("the game's tables can't be read (" + error +
                             "); ./run packs them, --content DIR says where they are");
  // The reader stays set after this function returns, so it captures `file` by value; a reference
  // would dangle. A table that isn't in the bundle gives nullopt, and so the text in `trouble`
  // goes nowhere.
  GameFrame::ConfigRead::configRes = [file](const std::string& table) -> std::optional<std::string> {
    std::string trouble;
    const auto* const asset = file->Find(table);
    return asset ? file->Read(*asset, trouble) : std::nullopt;
  };
  ConfigMgr::Instance().Load();
}

// Takes everything from the current state of TouchControl, so it has to run while the judgement is
// being announced; later the note, combo and score may be those of another one.
void PrintJudgement(std::ostream& out) {
  TouchControl& control = TouchControl::I();
  char line[200];
  // llround rounds to whole ms and returns the long long that %lld needs. A line that outgrew the
  // buffer would be cut, not written past its end.
  std::snprintf(line, sizeof line,
                R"({"note": %d, "clock": %lld, "type": "%s", "combo": %d, "score": %d, "health": %d})",
                control.JudgedNote().noteId, std::llround(control.JudgedNote().clockMs),
                Touch::NameOf(control.PlayTouchDetectType()), control.HitCount(),
                control.LevelDataPlaying().BestScore, control.LevelHP());
  out << line << '\n';
}

// "waiting" stands for a level that Play left without a result, because a note still waits and no
// touches remain. The endl also flushes the judgement lines, which end in a plain newline.
void PrintResult(QuietLevel::Result result, std::ostream& out) {
  using enum QuietLevel::Result;
  TouchControl& control = TouchControl::I();
  const auto& data = control.LevelDataPlaying();
  out << R"({"perfect": )" << data.PerfectCount << R"(, "great": )" << data.GreatCount << R"(, "good": )"
      << data.GoodCount << R"(, "miss": )" << data.MissCount << R"(, "maxCombo": )" << data.MaxHitCount
      << R"(, "score": )" << data.BestScore << R"(, "full": )" << control.FullScore() << R"(, "grade": ")"
      << control.GetLevelScoreSettleConfig(data.BestScore).gradeText << R"(", "result": ")"
      << (result == Success ? "success"
          : result == None  ? "waiting"
                            : "failure")
      << "\"}" << std::endl;
}

}  // namespace

void Play(const std::vector<MusicPlayConfig>& notes, const std::vector<KeyTouch>& touches, double fps,
          int rate, std::ostream& out) {
  // The player's own settings don't count here.
  Touch::TouchConst::InitFallAndLines(rate, 0);
  // Made before the level, so it listens from the first frame on; as locals are destroyed in
  // reverse order, it also outlasts the level.
  const auto judgements = Msg::Touch_ShowTouchDetect.Listen([&out] { PrintJudgement(out); });
  // Each frame lasts 1 / fps seconds of level time, about 16.7 ms at 60, however long it takes to
  // compute. IsLeftWaiting has to end the loop too, since a note that waits for a finger would
  // hold the clock for ever.
  QuietLevel level(notes, touches);
  while (level.GetResult() == QuietLevel::Result::None && !level.IsLeftWaiting()) level.Frame(1 / fps);
  PrintResult(level.GetResult(), out);
}

int Judge(const std::vector<std::string>& args, std::ostream& out, std::ostream& errors) {
  try {
    const Options options = ReadOptions(args);
    if (options.help) {
      out << kHelp;
      return 0;
    }
    std::vector<std::string> problems;
    const auto notes = ReadNotes(options.notes, problems, options.mode);
    const auto touches = ReadTouches(options.touches, problems);
    // Printed before the size check, so that a file with no usable row still shows why each one
    // was refused.
    for (const std::string& problem : problems) errors << problem << '\n';
    CheckSize(options.notes, notes);
    LoadTables();
    // The reading above was given the mode as an argument; the level takes it from GameDefine, so
    // it must be set before Play builds one.
    GameDefine::SetPlayMode(options.mode);
    Play(notes, touches, options.fps, options.rate, out);
    // Refused rows don't stop the run: the others have been played and only the exit code tells.
    return problems.empty() ? 0 : kRowsRefused;
  } catch (const std::exception& error) {
    errors << "keylight judge: " << error.what() << '\n';
    return kNothingPlayed;
  }
}

}  // namespace Proj_Pvlo::Judge
