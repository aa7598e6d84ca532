/*
 * Checks the debugger's window tree, byte formatting, log reporter and memory snapshots. The
 * window test counts the calls that a stub page receives. The log tests write to the process-wide
 * log, partly from other threads, and then call the reporter's Update before they read its rows.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <string>
#include <thread>

#include "debugger/debugger_manager.h"
#include "debugger/log_reporter.h"
#include "debugger/memory_windows.h"
#include "engine/files/files.h"
#include "framework/core/text/game_frame_exception.h"

namespace debugger {
namespace {

using engine::Log;
using engine::LogKind;

// Counts its calls, so that a test can tell whether a page was opened, run or closed.
struct Page : IDebuggerWindow {
  void Initialize() override { ++initialized; }
  void Shutdown() override { ++ended; }
  void OnUpdate(float, float) override { ++updated; }
  int initialized = 0, ended = 0, updated = 0;
};

TEST(DebuggerManager, PathsLeadThroughGroups) {
  DebuggerManager manager;
  const auto touch = std::make_shared<Page>(), settings = std::make_shared<Page>();
  manager.RegisterDebuggerWindow("Other/Settings", settings);
  manager.RegisterDebuggerWindow("Information/Input/Touch", touch);
  EXPECT_THROW(manager.RegisterDebuggerWindow("Other/Settings", settings), GameFrame::GameFrameException);
  // "Settings" is already a page, so it can't serve as a group with something below it.
  EXPECT_THROW(manager.RegisterDebuggerWindow("Other/Settings/Below", touch), GameFrame::GameFrameException);
  // Still one: the refused second registration must not initialize the page again.
  EXPECT_EQ(settings->initialized, 1);

  DebuggerWindowGroup& root = manager.DebuggerWindowRoot();
  manager.ActiveWindow = true;
  EXPECT_TRUE(root.SelectDebuggerWindow("Information/Input/Touch"));
  manager.Update(0, 0);
  EXPECT_EQ(touch->updated, 1) << "only the selected page runs";
  EXPECT_EQ(settings->updated, 0);

  // An unknown path under an existing group is answered with false, not with an exception.
  EXPECT_FALSE(root.UnregisterDebuggerWindow("Information/Input/Pen"));
  EXPECT_TRUE(root.UnregisterDebuggerWindow("Information/Input/Touch"));
  EXPECT_EQ(touch->ended, 1);
  // The page just removed was the selected one, so this update must cope with the loss of the
  // selection.
  manager.Update(0, 0);
  EXPECT_EQ(root.GetDebuggerWindow("Information/Input/Touch"), nullptr);
}

TEST(ScrollableDebuggerWindow, ShortensByteCounts) {
  // The cases sit on the borders between units. 1536 is 1.5 times 1024, and 5 << 29 is 2.5 times
  // 2^30. INT64_MAX falls just short of 8 times 2^60 and is rounded up to 8.00; a negative count
  // stays in bytes.
  const std::pair<int64_t, const char*> cases[] = {{-5, "-5 Bytes"},
                                                   {0, "0 Bytes"},
                                                   {1023, "1023 Bytes"},
                                                   {1024, "1.00 KB"},
                                                   {1536, "1.50 KB"},
                                                   {1 << 20, "1.00 MB"},
                                                   {int64_t{5} << 29, "2.50 GB"},
                                                   {int64_t{1} << 60, "1.00 EB"},
                                                   {INT64_MAX, "8.00 EB"}};
  for (const auto& [bytes, text] : cases)
    EXPECT_EQ(ScrollableDebuggerWindowBase::GetByteLengthString(bytes), text);
}

// One function holds the call, so that each thread writes the same kind and text from the same
// place.
void Complain() {
  Log::Write(LogKind::Warning, "the same complaint");
}

class LogReporterTest : public testing::Test {
 protected:
  LogReporterTest() {
    // The process id keeps the folders of test runs apart that go on at the same time.
    engine::files::SetUserFolder(testing::TempDir() + "debugger-" + std::to_string(::getpid()));
    Log::SetPrinted(LogKind::Exception);
  }
  ~LogReporterTest() override {
    Log::SetPrinted(LogKind::Info);
    std::filesystem::remove_all(engine::files::UserFolder());
  }
  // As a member it is constructed before the constructor's body sets the folder, and destroyed
  // after the destructor's body has removed it.
  LogReporter reporter;
};

TEST_F(LogReporterTest, EqualLinesOfTwoThreadsAreOneRow) {
  // Each thread is joined before the next step, so the order of the lines is fixed and nobody is
  // still writing when Update runs.
  std::thread(Complain).join();
  std::thread(Complain).join();
  Log::Write(LogKind::Error, "something else");
  reporter.Update(60);
  EXPECT_EQ(reporter.Shown().size(), 3u);
  EXPECT_EQ(reporter.AllCounts().warning, 2);

  reporter.Choose({.collapse = true});
  ASSERT_EQ(reporter.Shown().size(), 2u);
  // The two warnings share the first row; the error has the second.
  EXPECT_EQ(reporter.At(reporter.Shown()[0]).count, 2);
  std::thread(Complain).join();
  reporter.Update(60);
  EXPECT_EQ(reporter.Shown().size(), 2u) << "also when it comes later";

  // Collapsing changes only what is shown: the export still has all three warnings one by one.
  reporter.SaveLogsToDevice();
  const std::string saved = engine::files::Read(LogReporter::ExportPath()).value();
  size_t times = 0;
  // The step by one moves past the start of the last match, or find would return the same place
  // for ever.
  for (size_t at = 0; (at = saved.find("Warning\nthe same complaint\n", at)) != std::string::npos; ++at)
    ++times;
  EXPECT_EQ(times, 3u) << "the file has each of them";
}

TEST_F(LogReporterTest, ShowsWhatIsSearchedFor) {
  Log::Write(LogKind::Info, "Opening the Hall\nCPAPI:{\"cmd\":\"Filter\"}");
  Log::Write(LogKind::Error, "no hall here");
  Log::Write(LogKind::Info, "something else");
  reporter.Update(60);
  reporter.Choose({.filter = "HALL"});
  EXPECT_EQ(reporter.Shown().size(), 2u);
  reporter.Choose({.error = false, .filter = "HALL"});
  // With errors switched off "no hall here" drops out, and of the remaining entry only the text
  // before the line break is expected.
  ASSERT_EQ(reporter.Shown().size(), 1u);
  EXPECT_EQ(reporter.TextOf(reporter.At(reporter.Shown()[0])), "Opening the Hall");
}

TEST_F(LogReporterTest, BeginsAnewBeforeItTakesTooMuch) {
  // Thirty lines of 1 MiB each, made different by the number at their end. The loop writes no
  // warning, so the one counted below is the reporter's own.
  for (int i = 0; i < 30; ++i) Log::Write(LogKind::Info, std::string(1 << 20, 'a') + std::to_string(i));
  reporter.Update(60);
  reporter.Update(60);
  EXPECT_LT(reporter.LineCount(), 15u);
  EXPECT_EQ(reporter.AllCounts().warning, 1) << "and says so";
}

TEST(MemorySnapshot, MarksTheLikeOfWhatStandsBefore) {
  const LoadedObject wall{"Wall", "Texture", 4096};
  const MemorySnapshot snapshot =
      MemorySnapshot::Of({wall, {"Door", "Texture", 8192}, wall, {"Wall", "Paint", 4096}, wall});
  EXPECT_EQ(snapshot.samples[0].name, "Door");
  EXPECT_EQ(snapshot.duplicateCount, 2);
  EXPECT_EQ(snapshot.duplicateSize, 2 * 4096);
  const auto types = snapshot.ByType();
  ASSERT_EQ(types.size(), 2u);
  EXPECT_EQ(types[0].name, "Texture");
  EXPECT_EQ(types[0].count, 4);
}

}  // namespace
}  // namespace debugger
