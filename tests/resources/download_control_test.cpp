/*
 * Checks fetching songs on demand from a local web server. Library stands in for the bundle
 * services: it tells where a song lies and remembers those found intact. A test asks through
 * DownloadControl, runs frames until nothing is being fetched and compares the answers, which are
 * gathered in one string. The control is shared by the program, so the fixture starts and disposes
 * of it around each test.
 */
#include "resources/media/download_control.h"

#include <set>

#include "../sdk/fixture.h"
#include "engine/base/workers.h"
#include "engine/net/net.h"
#include "framework/core/storage/md5_utils.h"
#include "resources/loading/resources_module.h"
#include "resources/net/download_manager.h"
#include "support/web_server.h"

namespace GameFrame {
namespace {

// Songs that lie on a server until they have been fetched and found intact.
class Library : public IBundleServices {
 public:
  explicit Library(const WebServer& server) : server_(server) {}

  // This is the only way for a song to become kept, so a file with the wrong content stays wanted.
  // The name must be a published one, since InfoOf throws for others.
  bool CheckContentIntegrity(const std::string& name) override {
    if (!InfoOf(name).IsIntact()) return false;
    kept_.insert(name);
    return true;
  }
  BundleAssetInfo GetAssetBundleInfo(const std::string& name) override {
    // An unknown song gets nothing but its name, and a kept one loses its remote address, as it
    // need not be fetched again.
    BundleAssetInfo info = songs.contains(name) ? InfoOf(name) : BundleAssetInfo{name};
    if (kept_.contains(name)) info.RemoteURL.clear();
    return info;
  }
  bool CheckHaveLocalAsset(const std::string& name) override { return kept_.contains(name); }

  std::map<std::string, std::string> songs;  // their content by name; "a" and "a#2" are one file

 private:
  BundleAssetInfo InfoOf(const std::string& name) const {
    // "a#2" leads to "/a", both on the server and on disk, while a name without '#' is taken
    // whole.
    const std::string &song = songs.at(name), file = "/" + name.substr(0, name.find('#'));
    return {.BundleName = name,
            .LocalPath = engine::files::UserFolder() + file,
            .RemoteURL = server_.Url(file),
            .Size = static_cast<int64_t>(song.size()),
            .MD5 = MD5Utils::MD5(song)};
  }
  const WebServer& server_;
  std::set<std::string> kept_;
};

class MediaOnDemand : public DeviceTest {
 protected:
  MediaOnDemand() {
    GameFrameEntry::GetModule<ResourcesModule>()->bundleServices = library;
    for (const char name : std::string("abcdefgh")) Publish({name}, std::string(200'000, name));
    control.OnInit();
  }
  ~MediaOnDemand() override { control.OnDispose(); }

  void Publish(const std::string& name, const std::string& song) {
    library->songs[name] = song;
    server.Serve("/" + name, {.body = song});
  }
  // Answers are noted as "a+ " for a song that is here and "a- " for one that could not be had.
  // The result is the path of a kept song, or empty while it has yet to come.
  std::string Ask(const std::string& name) {
    return control.RequestLoadAseet(
        name, [this](const std::string& asked, bool isHere) { answers += asked + (isHere ? "+ " : "- "); });
  }
  // Until nothing is fetched any more.
  void Finish() {
    // The limit is 640 frames of 1/64 second, which is ten seconds, so a download that hangs fails
    // the test instead of blocking it.
    for (int frame = 0; frame < 640 && control.IsDownloading(); ++frame) RealFrame();
    EXPECT_FALSE(control.IsDownloading());
  }
  void RealFrame() {
    // Work in the background is finished first, so that the frame can pick up its results.
    engine::Workers::Finish();
    engine::Net::KeepPace(1.0 / 64);
    Frame();
  }

  WebServer server;
  std::shared_ptr<Library> library = std::make_shared<Library>(server);
  DownloadControl& control = DownloadControl::I();
  std::string answers;
};

TEST_F(MediaOnDemand, AFileComesOnceForAllWhoAskAndIsKept) {
  control.RequestLoadAseet("a");  // ahead, before anybody waits for it
  // There is no progress to tell while the song is only fetched ahead; it starts at 0 once
  // somebody waits.
  EXPECT_FALSE(control.DownProgress("a"));
  EXPECT_EQ(Ask("a"), "");
  EXPECT_EQ(Ask("a"), "");
  EXPECT_EQ(control.DownProgress("a"), 0);
  Finish();
  EXPECT_EQ(answers, "a+ a+ ");
  EXPECT_EQ(Ask("a"), engine::files::UserFolder() + "/a");
  // The answer for a kept song comes within the call, without a frame in between.
  EXPECT_EQ(answers, "a+ a+ a+ ");
  EXPECT_EQ(server.Count("/a"), 1);
}

TEST_F(MediaOnDemand, AFailureIsToldAndTheNextTryIsAFreshOne) {
  server.ServeOnce("/a", {.status = 500});
  server.ServeOnce("/a", {.status = 500});
  server.ServeOnce("/b", {.body = std::string(200'000, 'x')});  // the right length, but not the song
  // Each round uses up one bad reply for each song. So a fails twice and comes in the third round,
  // while b fails once, comes in the second and is already kept in the third.
  for (int i = 0; i < 3; ++i) {
    for (const std::string name : {"a", "b"}) {
      Ask(name);
      Finish();
    }
  }
  EXPECT_EQ(answers, "a- b- a- b+ a+ b+ ");
  answers.clear();
  Ask("unknown");
  ASSERT_TRUE(device->ReadScript(R"({"device": {"online": 0}})"));
  Ask("c");
  // No frames were run, so an unknown song and a missing network are both refused at once.
  EXPECT_EQ(answers, "unknown- c- ");
}

TEST_F(MediaOnDemand, WhatIsCalledOffIsNotAnswered) {
  // The delay lasts about 13 frames, so after a single one the song is still on its way when it is
  // called off.
  server.Serve("/a", {.body = library->songs["a"], .delaySeconds = 0.2});
  Ask("a");
  RealFrame();
  control.StopBigPictureDownTask("a");
  EXPECT_FALSE(control.IsDownloading());
  EXPECT_FALSE(control.DownProgress("a"));
  Ask("a");
  Finish();
  EXPECT_EQ(answers, "a+ ");
}

TEST_F(MediaOnDemand, AFileOfTwoNamesComesForTheOneThatIsStillWanted) {
  // The same content gives both names the same size and checksum, as they share one file.
  library->songs["a#2"] = library->songs["a"];
  Ask("a");
  Ask("a#2");
  RealFrame();
  control.StopBigPictureDownTask("a");
  Finish();
  EXPECT_EQ(answers, "a#2+ ");
  // Calling off one name neither stops nor restarts the download they share.
  EXPECT_EQ(server.Count("/a"), 1);
}

TEST_F(MediaOnDemand, SongsAheadLeaveRoomForTheOneThatIsWanted) {
  for (const char name : std::string("abcdefg")) control.RequestLoadAseet({name});
  // Of seven songs asked for ahead only two are under way, so the wanted one can join as a third
  // instead of waiting behind them.
  EXPECT_EQ(DownloadManager::Instance().GetAllDownloadInfos().size(), 2u);
  Ask("h");
  EXPECT_EQ(DownloadManager::Instance().GetAllDownloadInfos().size(), 3u);
  Finish();
  EXPECT_EQ(answers, "h+ ");
  // The songs that had to wait were fetched too before Finish came to its end.
  for (const auto& [name, song] : library->songs) EXPECT_TRUE(library->CheckHaveLocalAsset(name)) << name;
}

TEST_F(MediaOnDemand, TheDeviceTellsTheNetwork) {
  // The type has to be exactly "wifi" in small letters, and without a network there is no wifi
  // either.
  const struct {
    int online;
    std::string type;
    bool hasNetwork, hasWifi;
  } cases[] = {
      {1, "wifi", true, true}, {1, "WIFI", true, false}, {1, "4g", true, false}, {0, "wifi", false, false}};
  for (const auto& [online, type, hasNetwork, hasWifi] : cases) {
    device->ReadScript(R"({"device": {"online": )" + std::to_string(online) + R"(, "network": ")" + type +
                       "\"}}");
    EXPECT_EQ(DownloadControl::GetNetworkingState(), hasNetwork) << type;
    EXPECT_EQ(DownloadControl::GetWifiState(), hasWifi) << type;
  }
}

}  // namespace
}  // namespace GameFrame
