// Each shipped level has notes that its mode and its keys can play.
#include <gmock/gmock.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>
#include <utility>

#include "../config/shipped_tables.h"
#include "engine/base/reset.h"
#include "engine/files/files.h"
#include "engine/routine/routine.h"
#include "framework/core/storage/game_path.h"
#include "game/config/tables/config_mgr.h"
#include "game/config/tables/music_play_config.h"
#include "game/config/tables/note_file.h"
#include "game/config/tables/note_rows.h"
#include "game/play/judge/judge_input.h"
#include "game/play/level/media/shipped_files.h"
#include "support/shipped_list.h"

using namespace Proj_Pvlo;

namespace {

// By play mode; the last note of a level must be one to be played.
const std::map<int, std::set<int>> kPlayTypes = {{0, {0, 1, 2, 3}}, {1, {0, 1, 2, 3}}, {2, {0, 11}},
                                                 {5, {0, 1, 2}},    {6, {0, 1}},       {7, {1, 2, 3}},
                                                 {8, {1, 2, 3}}};

// Brings the level files to where the tests can read them. The user folder carries the process id,
// so two runs at the same time do not share one. Both folders are set before anything reads or
// starts. No game loop runs here, so the routine of InitZipConfig moves on only by the three frame
// ends stepped by hand.
void Unpack() {
  const std::string user = testing::TempDir() + "notes-" + std::to_string(::getpid());
  engine::files::SetContentFolder(KEYLIGHT_CONTENT);
  engine::files::SetUserFolder(user);
  engine::Reset();
  GameFrame::GamePath::Instance().FindMineGamePath();
  ReadShippedList(engine::files::Read(engine::files::ContentFolder() + "/ABFiles.txt").value());
  engine::StartRoutine(nullptr, ZipLevelConfig::InitZipConfig([] {}));
  for (int i = 0; i < 3; ++i) engine::RoutineScheduler::Step(engine::RoutineState::When::FrameEnd);
}

// Undoes Unpack for the next test in this process: the tables singleton is overwritten by an empty
// one. The folder goes last, because a write that ends after its removal would miss its place.
void Leave() {
  ConfigMgr::Instance() = ConfigMgr();
  engine::Reset();  // what is still being written comes first
  std::filesystem::remove_all(engine::files::UserFolder());
}

// A failed ASSERT returns from this function only, so the caller still goes on to the next level
// and to Leave.
void Check(const LevelConfig& level) {
  std::vector<std::string> problems;
  const auto notes = NoteFile::Read(ZipLevelConfig::GetUnzipConfig(level.levelPlayName + "Config.bytes"),
                                    problems, [](const MusicPlayConfig& row) { return NoteRowProblem(row); });
  EXPECT_EQ(problems, std::vector<std::string>());
  ASSERT_FALSE(notes.empty());
  // back() needs at least one note, hence the ASSERT before it.
  EXPECT_NE(notes.back().playType, 0) << "the level would never end";
  const int keyCount = MusicTables::Instance().dicKeyArrange.At(level.keyArrangeId).keyCount;
  int lastId = 0, lastTime = 0;
  for (const MusicPlayConfig& note : notes) {
    SCOPED_TRACE("note " + std::to_string(note.id));
    // exchange hands back the old value and stores the new one, so each note is compared with the
    // one before it. Ids must rise strictly and begin above 0; times may be equal, as when two
    // notes fall together.
    EXPECT_GT(note.id, std::exchange(lastId, note.id));
    EXPECT_GE(note.time, std::exchange(lastTime, note.time));
    EXPECT_TRUE(kPlayTypes.at(level.playMode).contains(note.playType));
    if (note.playType != 0) {
      EXPECT_LE(note.toneIndex, keyCount);
    }
    // Slide tones are checked for type 0 too, unlike toneIndex above.
    for (const int tone : note.slideTones) EXPECT_LE(tone, keyCount);
  }
}

}  // namespace

TEST(ShippedNotes, FitTheirLevels) {
  LoadShippedTables();
  Unpack();
  for (const auto& [id, level] : MusicTables::Instance().dicLevel) {
    SCOPED_TRACE("level " + std::to_string(id));
    // Check looks the mode up with at(), which throws for a mode that is not in the map.
    if (kPlayTypes.contains(level.playMode)) Check(level);
  }
  Leave();
}

// The tune decides which keys its notes fall onto; the finger must be there before them.
TEST(ShippedNotes, TheGuideRestsOnTheKeyOfTheNextNote) {
  LoadShippedTables();
  Unpack();
  std::vector<std::string> problems;
  std::vector<std::pair<int, int>> due;  // time and key
  const LevelConfig& level = MusicTables::Instance().dicLevel.At(9990);
  for (const auto& note :
       Judge::ReadNotes(ZipLevelConfig::GetUnzipConfig(level.levelPlayName + "Config.bytes"), problems)) {
    if (note.playType == 1 || note.playType == 2) due.emplace_back(note.time, note.toneIndex);
    int time = note.time;
    // A slide is due on each of its keys in turn. The time grows after the body, so a note at 1000
    // with tones 3, 4 and times 200, 300 gives (1000, 3) and (1200, 4). The last time is added as
    // well, so slideTimes may not be shorter than slideTones.
    for (size_t i = 0; i < note.slideTones.size(); time += note.slideTimes[i++])
      due.emplace_back(time, note.slideTones[i]);
  }
  double fromMs = -3000;  // the first note is on its way
  int fingers = 0;
  for (const auto& [id, step] : SystemTables::Instance().dicGuide) {
    if (step.overType != 2) continue;
    const auto next =
        std::find_if(due.begin(), due.end(), [&](const auto& one) { return one.first >= fromMs; });
    // The count goes up only for steps that show the finger, and it is never 0 here, so it does
    // not change the condition.
    if (step.useFinger && ++fingers) {
      ASSERT_NE(next, due.end()) << "step " << id;
      EXPECT_EQ(step.textParam, "ToneKey_" + std::to_string(next->second) + "_Pat") << "step " << id;
    }
    // Added after the check, because a finger is judged by the moment its step begins. A first
    // step of "3.5" seconds moves the start of the next from -3000 to 500.
    fromMs += std::stod(step.overParam) * 1000;
  }
  // Without this, a guide that shows no finger would pass unchecked.
  EXPECT_GT(fingers, 0);
  Leave();
}
