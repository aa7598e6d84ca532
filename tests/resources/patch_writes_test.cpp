/*
 * Ends a patch run after its first file write, then after its second and so on, and checks that
 * the next start copes with what is left on disk. The fixture starts this same program again as a
 * child and passes folders, server address and number of writes through the environment. The
 * child's own rename ends it at that count, and its exit code tells the parent whether another
 * round is needed.
 */
#include <fcntl.h>
#include <spawn.h>
#include <stdio.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <cstdlib>
#include <filesystem>

#include "patch_fixture.h"

namespace {

std::atomic<int> writesLeft = -1;  // then the program ends; below 0: never
constexpr int kEnded = 9;

}  // namespace

// Every file that is written takes its place by this call.
extern "C" int rename(const char* from, const char* to) noexcept {
  // Calls renameat, since rename would land in this function again. Counting comes afterwards, so
  // the last file is already in place when the program ends.
  const int result = ::renameat(AT_FDCWD, from, AT_FDCWD, to);
  if (writesLeft > 0 && --writesLeft == 0) ::_exit(kEnded);
  return result;
}

namespace GameFrame {
namespace {

// Run by the test below as a program of its own, on the same folders.
TEST(PatchProgram, DISABLED_EndsAfterSoMany) {
  engine::files::SetUserFolder(std::getenv("PATCH_USER"));
  engine::files::SetContentFolder(std::getenv("PATCH_CONTENT"));
  PatchHelper::BaseUrl = std::getenv("PATCH_SERVER");
  // Set last, so that only renames from here on are counted.
  writesLeft = std::atoi(std::getenv("PATCH_WRITES"));
  PatchGame().Start();
  ::_exit(0);
}

class PatchWrites : public PatchTest {
 protected:
  // Whether the program was ended.
  bool RunUntil(int writes) {
    ::setenv("PATCH_USER", engine::files::UserFolder().c_str(), 1);
    ::setenv("PATCH_CONTENT", engine::files::ContentFolder().c_str(), 1);
    ::setenv("PATCH_SERVER", server.Url().c_str(), 1);
    ::setenv("PATCH_WRITES", std::to_string(writes).c_str(), 1);
    std::string program = std::filesystem::read_symlink("/proc/self/exe").string(),
                filter = "--gtest_filter=PatchProgram.DISABLED_*", also = "--gtest_also_run_disabled_tests";
    char* const arguments[] = {program.data(), filter.data(), also.data(), nullptr};
    pid_t process = 0;
    int status = 0;
    EXPECT_EQ(::posix_spawn(&process, program.c_str(), nullptr, nullptr, arguments, environ), 0);
    ::waitpid(process, &status, 0);
    // A child killed by a signal fails here; a run that finishes exits with 0, which ends the
    // caller's loop.
    EXPECT_TRUE(WIFEXITED(status));
    return WEXITSTATUS(status) == kEnded;
  }
  static std::vector<std::string> Fetched() {
    std::vector<std::string> names;
    const std::filesystem::path folder = GamePath::Instance().PatchAseetsPath();
    for (const auto& file : std::filesystem::directory_iterator(folder))
      if (file.path().extension() == ".dat") names.push_back(file.path().filename());
    return names;
  }
};

TEST_F(PatchWrites, EachMayBeTheLast) {
  Ship({{"a", "a1"}, {"b", "b1"}});
  Publish(7, {{"a", "a7"}, {"b", "b7"}, {"c", "c7"}});
  int writes = 0;
  for (bool isEnded = true; isEnded;) {
    SCOPED_TRACE(++writes);
    Begin();
    engine::files::Flush();
    engine::files::Delete(GamePath::Instance().PatchMainfestPath());
    isEnded = RunUntil(writes);
    Begin();
    const auto fetched = Fetched();
    const std::string found = Text("a") + Text("b") + Text("c");
    // Old or new as a whole: a mix such as a7b1none fails. c isn't shipped, so it reads none
    // before the patch.
    EXPECT_TRUE(found == "a1b1none" || found == "a7b7c7") << found;
    EXPECT_EQ(Start(), "1234567 success");
    EXPECT_EQ(Text("a") + Text("b") + Text("c"), "a7b7c7");
    for (const std::string& name : fetched) EXPECT_EQ(server.Count("/res/7/" + name), 0);
  }
  // With six writes, rounds 1 to 6 are ended and round 7 comes through, which leaves 7, the least
  // that passes.
  EXPECT_GT(writes, 6);
}

}  // namespace
}  // namespace GameFrame
