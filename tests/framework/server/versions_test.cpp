/*
 * Tests which state wins when devices, accounts and the server disagree. Most tests start a
 * device, win something, log in and compare what is owned with what the server holds. The last two
 * concern a sudden end: one runs only as a child process that takes states without pause, the
 * other kills it and checks what is left on the disk.
 */
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "fixture.h"
#include "framework/core/storage/global_data.h"

namespace GameFrame {
namespace {

TEST_F(ServerTest, DevicesOfOneAccountHaveTheStateThatWasStoredLast) {
  Start("phone");
  Win(5);
  ASSERT_TRUE(LogIn("ann"));  // new to the server: what she has reached here comes along
  EXPECT_EQ(Owned(), 5);
  WinAndUpload(6);

  Start("tablet");
  Win(2);
  // The 2 won here before the login gives way to the 6 that the server already has.
  ASSERT_TRUE(LogIn("ann"));
  EXPECT_EQ(Owned(), 6);
  WinAndUpload(8);
  Start("tablet");
  EXPECT_EQ(Owned(), 8) << "without a server";

  Start("phone");
  // Built on the 6 that the phone knew, while the server has moved on to 8, so the 8 wins.
  Win(7);  // without a net
  ASSERT_TRUE(LogIn("ann"));
  EXPECT_EQ(Owned(), 8);
  // Built on the 8 that the server still holds, so this time the device's number stays, although
  // it was never sent before the restart.
  Win(9);  // the game ends before this is sent
  Start("phone");
  ASSERT_TRUE(LogIn("ann"));
  EXPECT_EQ(Owned(), 9);

  // One record alone has changed on the server, as a present of the makers.
  WinAndUpload(10);
  const int64_t ann = server.NumberOf(":ann");
  server.Change(ann, "GoldManager", R"({"count":11})");
  Start("phone");
  Win(1);
  ASSERT_TRUE(LogIn("ann"));
  // Read one by one, because Owned would object to 11 gold beside 10 stars.
  EXPECT_EQ(Pool().GetModel<GoldManager>()->data.count, 11);
  EXPECT_EQ(Pool().GetModel<StarsManager>()->data.count, 10);
}

TEST_F(ServerTest, AnotherAccountBeginsWithItsOwn) {
  Start("phone");
  Win(5);
  ASSERT_TRUE(LogIn("ann"));
  WinAndUpload(6);
  ASSERT_TRUE(LogIn("bob"));
  // The 6 on this device belongs to the first account and must not come along, unlike the 5 that
  // had no account yet.
  EXPECT_EQ(Owned(), 0);
  WinAndUpload(3);
  ASSERT_TRUE(LogIn("ann"));
  EXPECT_EQ(Owned(), 6);
  ASSERT_TRUE(LogIn("bob"));
  EXPECT_EQ(Owned(), 3);
}

TEST_F(ServerTest, WhatTheServerHasStoredWithoutAnAnswerIsNobodyElses) {
  Start("phone");
  ASSERT_TRUE(LogIn("ann"));
  WinAndUpload(4);
  // The server stores the 5, but the device never hears of it. At the next login it must know that
  // version as its own, or the 5 would replace the 6.
  server.LoseAnswer("/data/private/update");
  WinAndUpload(5);
  EXPECT_TRUE(WaitFor([] { return GameDataVersionMgr::Instance().IsSynchronizeDue(); }));
  Start("phone");
  Win(6);
  ASSERT_TRUE(LogIn("ann"));
  EXPECT_EQ(Owned(), 6);
}

TEST_F(ServerTest, WhatDoesNotGetThroughIsSentAgain) {
  Start("phone");
  ASSERT_TRUE(LogIn("ann"));
  WinAndUpload(4);
  const auto& versions = GameDataVersionMgr::Instance();
  // Two uploads fail. Each round below waits until the failure is noticed and asks for another
  // try, so the third one gets through.
  for (int i = 0; i < 2; ++i) server.web.ServeOnce("/mini-data/data/private/update", {.status = 500});
  Win(5);
  for (int trouble = 0; trouble < 2; ++trouble) {
    ASSERT_TRUE(WaitFor([&] { return versions.IsSynchronizeDue(); }));
    GameDataVersionMgr::Instance().Synchronize();
    ASSERT_TRUE(WaitFor([&] { return !versions.IsSynchronizeDue(); }));
  }
  const int64_t ann = server.NumberOf(":ann");
  // Nothing is saved again after Win(5), so the 5 can only come from the repeated sending.
  EXPECT_TRUE(WaitFor([&] { return server.RecordsOf(ann).at("GoldManager").text == R"({"count":5})"; }));
}

TEST_F(ServerTest, AStateFromElsewhereWaitsWhileThePlayerIsInside) {
  Start("phone");
  ASSERT_TRUE(LogIn("ann"));
  WinAndUpload(4);
  Start("tablet");
  Win(1);
  // Stands for a player in the middle of a game, when the state must not change under them.
  GameDataVersionMgr::mayReplace = [] { return false; };
  const auto& versions = GameDataVersionMgr::Instance();
  // False because the server's state is now waiting, not because a request failed.
  EXPECT_FALSE(LogIn("ann"));
  EXPECT_TRUE(versions.IsStateWaiting());
  // Saving goes on locally, but must not overwrite the 4 on the server before the waiting state
  // has been taken.
  Win(2);
  for (int i = 0; i < 20; ++i) Frame();
  EXPECT_EQ(server.RecordsOf(server.NumberOf(":ann")).at("GoldManager").text, R"({"count":4})");
  GameDataVersionMgr::Instance().TakeOver();
  EXPECT_EQ(Owned(), 4);
}

// A phone lies open on the table while its player goes on elsewhere.
TEST_F(ServerTest, ADeviceThatWasSilentAsksBeforeItStores) {
  Start("phone");
  ASSERT_TRUE(LogIn("ann"));
  WinAndUpload(4);
  const int64_t ann = server.NumberOf(":ann");
  // Both records change, as another device would do it, so the state stays whole.
  for (const char* key : {"GoldManager", "StarsManager"}) server.Change(ann, key, R"({"count":9})");
  engine::Clock::Advance(600);
  Win(5);
  // The 5 is given up for the newer 9. Owned runs in each frame here and would report a mixture on
  // the way.
  EXPECT_TRUE(WaitFor([] { return Owned() == 9; }));
  // Silent again, but this time nothing has changed elsewhere, so the 10 is stored.
  engine::Clock::Advance(600);
  WinAndUpload(10);
  EXPECT_EQ(server.RecordsOf(ann).at("StarsManager").text, R"({"count":10})");
}

// Whatever comes in place of the records costs nothing: neither here nor, with the next save, there.
TEST_F(ServerTest, BadAnswersChangeNothing) {
  Start("phone");
  ASSERT_TRUE(LogIn("ann"));
  WinAndUpload(4);
  const std::string base = "/mini-data/data/private/";
  // The upload of the 4 above must not count in the last check.
  server.web.Forget();
  const std::string versions = R"({"msg":"","code":0,"data":{"version":{"GoldManager":9,"StarsManager":9}}})";
  // Builds an answer to "get" that announces two records. The parameters leave out or spoil one
  // piece at a time: the data of a record, or the version of the stars.
  const auto records = [](const std::string& data, const std::string& stars = R"(,"StarsManager":9)") {
    return R"({"code":0,"data":{"data":{"GameDataVer":"{\"device\":\"a\",\"records\":2}",)" + data +
           R"(},"version":{"GameDataVer":9,"GoldManager":9)" + stars + "}}}";
  };
  const std::string gold = R"("GoldManager":"{\"count\":1}")";
  // The first word tells which of the two requests is answered badly. Among the answers are a
  // megabyte of open brackets, ten gigabytes announced for one byte, a body without end, and
  // records whose own text breaks off inside sound JSON.
  const std::pair<std::string, WebServer::Reply> faults[] = {
      {"version", {.status = 500}},
      {"version", {.body = "<html>Welcome to our hotel</html>"}},
      {"version", {.body = "{}"}},
      {"version", {.body = R"({"code":0})"}},
      {"version", {.body = R"({"code":7,"msg":"busy"})"}},
      {"version", {.body = std::string(1 << 20, '[')}},
      {"version", {.body = versions, .closeAfter = 20}},
      {"version", {.body = "x", .announced = int64_t{10} << 30}},
      {"get", {.body = records(R"("a":"b")")}},
      {"get", {.body = records(gold, "")}},
      {"get", {.body = records(gold)}},
      {"get", {.body = records(gold + R"(,"StarsManager":"{\"cou")")}},
      {"get", {.body = records(gold + R"(,"StarsManager":7)")}},
      {"get", {.body = R"({"code":0,"data":{"data":[],"version":{}}})"}},
      {"get", {.body = std::string(1 << 20, ' '), .isEndless = true}},
  };
  for (const auto& [path, fault] : faults) {
    Start("phone");
    // Records are fetched only after newer versions were told, so a good answer has to come first.
    if (path == "get") server.web.ServeOnce(base + "version", {.body = versions});
    server.web.ServeOnce(base + path, fault);
    EXPECT_FALSE(LogIn("ann")) << path << fault.body.substr(0, 80);
    EXPECT_EQ(Owned(), 4);
    // Saves once more after the failed login. If the device took itself for up to date, this would
    // be uploaded and the count at the end would not be 0.
    Win(4);
    for (int i = 0; i < 10; ++i) Frame();
  }
  EXPECT_EQ(server.web.Count(base + "update"), 0);
}

// States with as much gold as stars come in, for two accounts in turn, until this is killed.
TEST_F(ServerTest, DISABLED_TakesStatesUntilItIsKilled) {
  engine::files::SetUserFolder(::getenv("KEYLIGHT_TEST_DEVICE"));
  Restart();
  Pool().OnInit();
  // Goes on from what the last kill left, so the numbers rise over all rounds.
  const int first = Owned() + 1;
  for (int count = first;; ++count) {
    const std::string text = R"({"count":)" + std::to_string(count) + "}";
    auto& versions = GameDataVersionMgr::Instance();
    // The account changes every three states: 3, 4 and 5 go to 8, then 6, 7 and 8 go to 7.
    versions.UserLogin(7 + count / 3 % 2);
    versions.ReceivePlayerData(
        {{{"GameDataVer", R"({"device":"a","records":2})"}, {"GoldManager", text}, {"StarsManager", text}},
         {{"GameDataVer", count}, {"GoldManager", count}, {"StarsManager", count}}});
    EXPECT_EQ(Owned(), count);
    // Written after the fourth state, which tells the waiting parent that states are coming in.
    if (count == first + 3) engine::files::Replace(engine::files::UserFolder() + "/sign", "taking");
  }
}

TEST_F(ServerTest, AKillWhileAStateComesInLeavesAWholeOne) {
  const std::string device = engine::files::UserFolder() + "/phone";
  int last = 0;
  for (int round = 0; round < 8; ++round) {
    // Releases the device before the child works in the same folder.
    End();
    const pid_t other = ::fork();
    // The child starts this program afresh with the disabled test alone, and does not go on with a
    // copy of the parent's state.
    if (other == 0) {
      ::setenv("KEYLIGHT_TEST_DEVICE", device.c_str(), 1);
      ::execl("/proc/self/exe", "test", "--gtest_filter=ServerTest.DISABLED_TakesStatesUntilItIsKilled",
              "--gtest_also_run_disabled_tests", "--gtest_brief=1", nullptr);
      ::_exit(1);
    }
    // Waits a minute at most, so a child that fails early does not block the test.
    for (int i = 0; i < 6000 && !engine::files::Exists(device + "/sign"); ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    engine::files::Delete(device + "/sign");
    // From 0 to 49 ms in steps of 7, so the kills meet the writing at different moments.
    std::this_thread::sleep_for(std::chrono::milliseconds(7 * round));
    ::kill(other, SIGKILL);
    ::waitpid(other, nullptr, 0);
    Start("phone");
    // At least four newer states were taken before the sign, so the number must have grown. Owned
    // checks at the same time that gold and stars belong together.
    EXPECT_GT(Owned(), last);
    last = Owned();
  }
}

}  // namespace
}  // namespace GameFrame
