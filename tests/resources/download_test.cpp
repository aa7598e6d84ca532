/*
 * Checks DownloadManager against a local web server: resuming, refusing wrong files, priorities
 * and many downloads at once. Add only queues a file; the work goes on in the frames that Results
 * runs until enough downloads have ended. Results also gathers the outcomes as text in the order
 * of their ending, which the tests compare along with the files on disk and the requests the
 * server saw.
 */
#include <filesystem>
#include <functional>

#include "../framework/core/fixture.h"
#include "engine/app/loop.h"
#include "engine/base/workers.h"
#include "engine/net/net.h"
#include "framework/core/modules/join_frames.h"
#include "framework/core/storage/file_manager.h"
#include "resources/net/download_manager.h"
#include "support/web_server.h"

namespace GameFrame {
namespace {

// Downloads from a server on this machine. A frame takes as long as it does for a player.
class DownloadTest : public CoreTest {
 protected:
  DownloadTest() { JoinFrames(); }

  // The priority is 0, and a size of -1 stands for one that is not given.
  int32_t Add(const std::string& path, int64_t size = -1) {
    return Manager().AddDownload(Folder() + path, server.Url(path), 0, {}, size);
  }
  // What became of all downloads: "1.mp3 " or "1.mp3:error ".
  std::string Results(size_t count, double seconds = 5) {
    // Successes and failures both count as ended. If time runs out first, the text is simply
    // shorter, and the comparison in the test fails.
    std::string told;
    size_t ended = 0;
    const auto success = Manager().DownloadSuccess.Subscribe([&](const DownloadSuccessEventArgs& args) {
      told += std::filesystem::path(args.DownloadPath).filename().string() + " ";
      ++ended;
    });
    const auto failure = Manager().DownloadFailure.Subscribe([&](const DownloadFailureEventArgs& args) {
      told += std::filesystem::path(args.DownloadPath).filename().string() + ":" + args.ErrorMessage + " ";
      ++ended;
    });
    Frames(seconds, [&] { return ended >= count; });
    return told;
  }
  void Frames(double seconds, const std::function<bool()>& isEnough) {
    // The clock goes on from call to call, so the loop never sees time run backwards.
    for (double end = clock_ + seconds; clock_ < end && !isEnough();) {
      engine::Workers::Finish();
      engine::Net::KeepPace(0.01);
      engine::Loop::Step(clock_ += 0.01);
    }
  }
  static DownloadManager& Manager() { return DownloadManager::Instance(); }
  static std::string Folder() { return engine::files::UserFolder(); }
  static std::string Text(const std::string& path) { return FileManager::ReadFileText(Folder() + path); }

  WebServer server;
  double clock_ = 0;
};

std::string Song(size_t size) {
  std::string song(size, '\0');
  // The pattern repeats every 23 bytes, so a part put in the wrong place shows. Byte 150000 is at
  // 17 in its round, and 17 * 17 % 23 = 13 gives 'n', while a file begun anew would put 'a' there.
  for (size_t i = 0; i < size; ++i) song[i] = static_cast<char>('a' + i * i % 23);
  return song;
}

TEST_F(DownloadTest, FileThatBreaksOffGoesOnWhereItStopped) {
  const std::string song = Song(400'000);
  server.ServeOnce("/1.mp3", {.body = song, .headers = {{"ETag", "\"v1\""}}, .closeAfter = 150'000});
  server.Serve("/1.mp3", {.body = song, .headers = {{"ETag", "\"v1\""}}});
  Add("/1.mp3", 400'000);
  EXPECT_EQ(Results(1), "1.mp3 ");
  EXPECT_TRUE(Text("/1.mp3") == song);
  const auto asked = server.Asked();
  ASSERT_EQ(asked.size(), 2u);
  // Bytes count from 0, so 150000 is the first one missing. The If-Range header makes the server
  // send the whole file if its version has changed, so parts of two versions are not joined.
  EXPECT_EQ(asked[1].headers.at("range"), "bytes=150000-");
  EXPECT_EQ(asked[1].headers.at("if-range"), "\"v1\"");
}

TEST_F(DownloadTest, FileThatFallsSilentGoesOnOverAnotherConnection) {
  const std::string song = Song(40'000);
  const std::map<std::string, std::string> version{{"Last-Modified", "Mon, 03 May 2027 10:00:00 GMT"}};
  // The connection stays open but silent for 60 seconds, while Results waits only 20. So the file
  // can arrive in time only if the silent connection is given up.
  server.ServeOnce("/1.mp3", {.body = song, .headers = version, .closeAfter = 10'000, .silentSeconds = 60});
  server.Serve("/1.mp3", {.body = song, .headers = version});
  Add("/1.mp3", 40'000);
  EXPECT_EQ(Results(1, 20), "1.mp3 ");
  EXPECT_TRUE(Text("/1.mp3") == song);
}

TEST_F(DownloadTest, NothingButTheRightFileTakesThePlace) {
  const std::string song = Song(50'000);
  // One byte too few here and one too many in the next; both must be refused against the 50,000
  // bytes that Add is told.
  server.Serve("/short.mp3", {.body = song.substr(1)});
  server.Serve("/long.mp3", {.body = song + "x"});
  server.Serve("/endless.mp3", {.body = song, .isEndless = true});
  server.Serve("/huge.mp3", {.body = song, .announced = int64_t{10} << 30});
  server.Serve("/cut.mp3", {.body = song, .closeAfter = 100});  // of no known version
  server.Serve("/moved.mp3", {.status = 302, .headers = {{"Location", "file:///etc/hostname"}}});
  server.Serve("/late.mp3", {.body = song, .delaySeconds = 3});
  // The last name is not served at all.
  for (const std::string name : {"short", "long", "endless", "huge", "cut", "moved", "late", "none"}) {
    const std::string path = "/" + name + ".mp3";
    // Each download starts with a file already in its place, which must outlive the failure.
    FileManager::SaveFile(Folder() + path, "old");
    // Half a second is less than the 3 seconds of delay, and only this case may end with
    // "Timeout".
    Manager().Timeout = name == "late" ? 0.5f : 5;
    Add(path, 50'000);
    const std::string result = Results(1);
    EXPECT_TRUE(result.starts_with(name + ".mp3:")) << result;
    EXPECT_EQ(result == "late.mp3:Timeout ", name == "late") << result;
    EXPECT_EQ(Text(path), "old") << name;
  }
}

TEST_F(DownloadTest, WaitingFilesComeByPriorityAndRemovedOnesNot) {
  Manager().Tasks().Capacity = 0;  // one after the other
  for (const std::string name : {"/a", "/b", "/c", "/d"}) server.Serve(name, {.body = "text"});
  Add("/a");
  const int32_t b = Add("/b"), c = Add("/c"), d = Add("/d");
  EXPECT_EQ(Manager().HaveDownTask(server.Url("/c")), c);
  // No frame has run yet, so d overtakes even a, which was added first. The others keep their
  // order.
  Manager().ChangeDownTaskPriority(d, 5);
  EXPECT_TRUE(Manager().RemoveDownload(b));
  // A second removal finds nothing, and the address no longer leads to a task.
  EXPECT_FALSE(Manager().RemoveDownload(b));
  EXPECT_EQ(Manager().HaveDownTask(server.Url("/b")), -1);
  EXPECT_EQ(Results(3), "d a c ");
  EXPECT_EQ(Manager().HaveDownTask(server.Url("/c")), -1);
  EXPECT_EQ(server.Count("/b"), 0);
}

TEST_F(DownloadTest, ManyComeAtOnceOverAFewConnections) {
  int most = 0;
  for (int i = 0; i < 60; ++i) {
    const std::string name = "/" + std::to_string(i);
    server.Serve(name, {.body = name, .delaySeconds = 0.01});
    Add(name);
  }
  // The count is taken whenever a download starts, which is when it can reach its peak.
  const auto started = Manager().DownloadStart.Subscribe(
      [&most] { most = std::max(most, Manager().Tasks().WorkingAgentCount()); });
  Results(60);
  EXPECT_EQ(most, 21);
  // With 21 downloads at work and at most 12 connections in all, they cannot each have one of
  // their own.
  EXPECT_LE(server.Connections(), 12);
  // Each file holds its own name, so replies that were mixed up would show.
  for (int i = 0; i < 60; ++i) EXPECT_EQ(Text("/" + std::to_string(i)), "/" + std::to_string(i));
}

}  // namespace
}  // namespace GameFrame
