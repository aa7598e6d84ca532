// The game may end between any two steps of its writing; the next start shows all of what the player did, or
// nothing.
#include <fcntl.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include "player_fixture.h"

namespace {

constexpr int kEnded = 3;
int stepsLeft = -1;  // -1: it never ends

void Step() {
  if (stepsLeft >= 0 && stepsLeft-- == 0) ::_exit(kEnded);
}

}  // namespace

// In place of the system's own: each is a step after which the disk holds something else.
extern "C" int fsync(int file) {
  Step();
  return static_cast<int>(::syscall(SYS_fsync, file));
}
extern "C" int rename(const char* from, const char* to) noexcept {
  Step();
  return static_cast<int>(::syscall(SYS_renameat, AT_FDCWD, from, AT_FDCWD, to));
}
extern "C" int unlink(const char* path) noexcept {
  Step();
  return static_cast<int>(::syscall(SYS_unlinkat, AT_FDCWD, path, 0));
}

class EachStepTest : public PlayerTest {
 protected:
  struct Story {
    const char* name;
    void (*act)();
  };
  static constexpr Story kStories[] = {
      {"the first rename", [] { Profile().Rename("Ada"); }},
      {"a rename for stones",
       [] {
         Profile().userInfoData.firstRename = true;
         Profile().Rename("Ada");
       }},
      {"an icon", [] { Profile().UnlockUserIcon(2, 0); }},
      {"a lent frame", [] { Profile().UnlockUserIconFrame(2, 3600); }},
  };

  // What belongs together.
  static std::string State() {
    const auto& user = Profile().userInfoData;
    return user.UserName.substr(0, 4) + (user.firstRename ? " renamed, " : ", ") +
           std::to_string(Player().PlayerStone()) + " stones, icon " +
           std::to_string(Profile().UserIconDatas.At(2).isUnlock) + ", frame " +
           std::to_string(Profile().UserIconFrameDatas.At(2).lastUseTime);
  }

  static void StartAnew() {
    Kill();
    std::filesystem::remove_all(engine::files::UserFolder());
    Start();
    Save();
  }

  // Another process goes on from here, and ends after so many steps. False when it came to its own end.
  static bool EndsAfter(size_t story, int steps) {
    const std::string folder = engine::files::UserFolder();
    const pid_t other = ::fork();
    if (other == 0) {
      ::setenv("KEYLIGHT_TEST_PLAYER", folder.c_str(), 1);
      ::setenv("KEYLIGHT_TEST_STORY", std::to_string(story).c_str(), 1);
      ::setenv("KEYLIGHT_TEST_STEPS", std::to_string(steps).c_str(), 1);
      ::execl("/proc/self/exe", "test", "--gtest_filter=EachStepTest.DISABLED_Ends",
              "--gtest_also_run_disabled_tests", "--gtest_brief=1", nullptr);
      ::_exit(1);
    }
    int status = 0;
    ::waitpid(other, &status, 0);
    EXPECT_TRUE(WIFEXITED(status) && (WEXITSTATUS(status) == 0 || WEXITSTATUS(status) == kEnded));
    return WEXITSTATUS(status) == kEnded;
  }
};

TEST_F(EachStepTest, DISABLED_Ends) {
  stepsLeft = std::atoi(std::getenv("KEYLIGHT_TEST_STEPS"));
  kStories[std::atoi(std::getenv("KEYLIGHT_TEST_STORY"))].act();
  engine::files::Flush();
  ::_exit(0);
}

TEST_F(EachStepTest, TheNextStartShowsAllOrNothing) {
  for (size_t story = 0; story < std::size(kStories); ++story) {
    SCOPED_TRACE(kStories[story].name);
    StartAnew();
    const std::string before = State();
    kStories[story].act();
    const std::string after = State();
    ASSERT_NE(before, after);
    int steps = 0;
    for (bool isEnded = true; isEnded && !HasFailure(); ++steps) {
      StartAnew();
      Kill();
      isEnded = EndsAfter(story, steps);
      Start();
      if (isEnded)
        EXPECT_THAT(State(), testing::AnyOf(before, after)) << "ended after " << steps << " steps";
      else
        EXPECT_EQ(State(), after);
    }
    EXPECT_GT(steps, 5) << "the steps are not seen";
  }
}
