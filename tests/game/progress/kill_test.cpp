// The operating system may end the game between any two steps.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "player_fixture.h"

namespace {

// This test program once more, running one test in the same user folder.
pid_t StartOther(const char* test) {
  const std::string folder = engine::files::UserFolder();
  const std::string filter = std::string("--gtest_filter=") + test;
  const pid_t other = ::fork();
  if (other != 0) return other;
  ::setenv("KEYLIGHT_TEST_PLAYER", folder.c_str(), 1);
  ::execl("/proc/self/exe", "test", filter.c_str(), "--gtest_also_run_disabled_tests", "--gtest_brief=1",
          nullptr);
  ::_exit(1);
}

// Tells that the other process has won, and that this is on the disk.
std::string Sign() {
  return engine::files::UserFolder() + "/playing";
}

void WaitForSign() {
  for (int i = 0; i < 6000 && !engine::files::Exists(Sign()); ++i)
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  engine::files::Delete(Sign());
}

}  // namespace

// Wins levels until it is killed; each win pays 20 gold, raises the best score by 1 and uses up a product,
// which stands in another file.
TEST_F(PlayerTest, DISABLED_WinsUntilItIsKilled) {
  for (bool isFirst = true;; isFirst = false) {
    const int score = Player().playerLevelDatas.At(11).BestScore + 1;
    Items().BuyProduct(100);
    control.SettleLevelInfo(Won(11, score, 1));
    Proj_Pvlo::SavePlayer();
    if (isFirst) {
      engine::files::Flush();
      engine::files::Replace(Sign(), "playing");
    }
    std::this_thread::sleep_for(std::chrono::milliseconds(3));
  }
}

TEST_F(PlayerTest, ProgressSurvivesAKillAtAnyMoment) {
  int wins = 0;
  for (int round = 0; round < 8; ++round) {
    Kill();
    const pid_t other = StartOther("PlayerTest.DISABLED_WinsUntilItIsKilled");
    WaitForSign();
    std::this_thread::sleep_for(std::chrono::milliseconds(20 + 17 * round));
    ::kill(other, SIGKILL);
    ::waitpid(other, nullptr, 0);
    Start();
    const int best = Player().playerLevelDatas.At(11).BestScore;
    EXPECT_GT(best, wins);
    EXPECT_EQ(Player().PlayerGold(), 100 + 20 * best);
    EXPECT_EQ(Items().GetProductLastBuyCount(100), 2 - best);
    wins = best;
  }
  EXPECT_EQ(troubles, std::vector<std::string>()) << "no file was damaged";
}
