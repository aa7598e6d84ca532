/*
 * Runs updates from start to end and looks at how they ended, what the server was asked for and
 * which content would be loaded. The content mostly names its origin: "b7" is bundle b of version
 * 7, "b1" the shipped one. Start updates and confirms, while Begin only starts the game, so tests
 * use Begin to see what is stored or to play a game that ends early. The last tests load bundles
 * through AssetBundleManager as well, since an unreadable bundle can end an update and a new
 * manifest can change what loaded ones need.
 */
#include "patch_fixture.h"

#include <gmock/gmock.h>

#include "framework/core/storage/file_manager.h"
#include "resources/bundles/bundle_file.h"
#include "resources/loading/asset_bundle_manager.h"

namespace GameFrame {
namespace {

using testing::HasSubstr;

class PatchRuns : public PatchTest {
 protected:
  PatchRuns() { Ship({{"a", "a1"}, {"b", "b1"}, {"c", "c1"}}); }

  static std::string Stored(const char* file) { return GamePath::Instance().PatchMainfestPath() + file; }
  // Brings the game back to its shipped bundles. The flush comes first, or a write still under way
  // could bring a deleted file back.
  static void ForgetUpdates() {
    engine::files::Flush();
    engine::files::Delete(GamePath::Instance().PatchMainfestPath());
  }
  // The bundle name can stay empty, since the address depends on version and content only.
  std::string FileUrl(int version, const std::string& content) {
    return "/res/" + std::to_string(version) + "/" + ElementOf("", content, 1).ObfuscatorName;
  }
};

// "a" has its shipped content and is not fetched, "b" and "new" are, and "c" is missing from the
// published list but keeps its shipped file. The cache therefore counts two.
TEST_F(PatchRuns, FetchOnlyWhatIsNew) {
  Publish(7, {{"a", "a1"}, {"b", "b7"}, {"new", "n7"}});
  EXPECT_EQ(Start(), "1234567 success");
  EXPECT_EQ(Asked(), "record list file file media ");
  EXPECT_EQ(Text("a") + Text("b") + Text("c") + Text("new"), "a1b7c1n7");
  EXPECT_EQ(PatchManager::Instance().PatchCache.DicPatchInfo().Count(), 2u);

  EXPECT_EQ(Start(), "1234567 success");
  EXPECT_EQ(Asked(), "record media ");
  // With a library version older than the stored one, not even the media list is asked for.
  SetRecord(7, 6);
  Start();
  EXPECT_EQ(Asked(), "record ");

  // Only "n8" is new content; "b7" has the same digest as in version 7 and is kept.
  Publish(8, {{"a", "a1"}, {"b", "b7"}, {"new", "n8"}});
  Start();
  EXPECT_EQ(Asked(), "record list file media ");
  EXPECT_EQ(Text("b") + Text("new"), "b7n8");
}

// Each case begins with the shipped bundles, publishes version 7 and then spoils one thing. A
// second start without an update must show the same content, so nothing half done may be stored.
TEST_F(PatchRuns, EndWhateverTheServerAnswers) {
  const std::string bad = FileUrl(7, "b7");
  struct Case {
    const char* what;
    std::function<void()> put;
    const char* result;
    const char* asked;
    const char* b;
  };
  const Case cases[] = {
      {"trouble that passes",
       [&] {
         // A file is tried three times. Two failures still let "b" through: three requests for it
         // and one for "new" make the four. With lasting trouble the count is the same, but the
         // run fails and "b1" stays.
         server.ServeOnce(bad, {.status = 500});
         server.ServeOnce(bad, {.status = 500});
       },
       "1234567 success", "record list file file file file media ", "b7"},
      {"a file that breaks off once", [&] { server.ServeOnce(bad, {.body = "b7", .closeAfter = 1}); },
       "1234567 success", "record list file file file media ", "b7"},
      {"lasting trouble", [&] { server.Serve(bad, {.status = 500}); },
       "1234567 failure: ", "record list file file file file media ", "b1"},
      {"other content", [&] { server.Serve(bad, {.body = "xx"}); },
       "1234567 failure: ", "record list file file file file media ", "b1"},
      {"an endless file", [&] { server.Serve(bad, {.body = "b7", .isEndless = true}); },
       "1234567 failure: ", "record list file file file file media ", "b1"},
      {"no record", [&] { server.Serve(kRecord, {.body = "null"}); }, "17 failure: AppVersionInfo解析异常",
       "record ", "b1"},
      {"no JSON", [&] { server.Serve(kRecord, {.body = "<html>"}); }, "1234567 success", "record ", "b1"},
      {"addresses of this device",
       [&] { server.Serve(kRecord, {.body = R"({"ResVersion": 7, "ResURL": "file:///etc/"})"}); },
       "1234567 success", "record ", "b1"},
      {"a slow record", [&] { server.Serve(kRecord, {.delaySeconds = 60}); }, "1234567 success", "record ",
       "b1"},
      {"no list", [&] { server.Serve("/res/7/ABFiles.txt", {.body = "<html>"}); }, "1234567 success",
       "record list media ", "b1"},
      {"half a list", [&] { server.Serve("/res/7/ABFiles.txt", {.body = "7|x\nb|f|d", .closeAfter = 5}); },
       "1234567 success", "record list media ", "b1"},
      {"a file outside",
       [&] { server.Serve("/res/7/ABFiles.txt", {.body = "7|x\nb|../x|" + std::string(32, '0') + "|2|7"}); },
       "1234567 success", "record list media ", "b1"},
      {"a file without a digest", [&] { server.Serve("/res/7/ABFiles.txt", {.body = "7|x\nb|x||2|7"}); },
       "1234567 success", "record list media ", "b1"},
      {"a file of 10 GB",
       [&] {
         // 10737418240 bytes are 10 times 2 to the 30th. The list is refused for it, so no file is
         // asked for.
         server.Serve("/res/7/ABFiles.txt", {.body = "7|x\nb|x|" + std::string(32, '0') + "|10737418240|7"});
       },
       "1234567 success", "record list media ", "b1"},
      {"no media", [&] { server.Serve("/lib/AssetFile_Server.db", {.status = 404}); }, "1234567 success",
       "record list file file media ", "b7"},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.what);
    ForgetUpdates();
    Publish(7, {{"b", "b7"}, {"new", "n7"}});
    // Has to follow Publish, which would serve the proper answer again.
    one.put();
    EXPECT_EQ(Start(), one.result);
    EXPECT_EQ(Asked(), one.asked);
    EXPECT_EQ(Text("b"), one.b);
    Begin();
    EXPECT_EQ(Text("b"), one.b);
  }
}

// Without a server the run still succeeds, first with the shipped bundles and later, offline, with
// those fetched before.
TEST_F(PatchRuns, NeedNoServer) {
  PatchHelper::BaseUrl = "http://127.0.0.1:1/";
  EXPECT_EQ(Start(), "1234567 success");
  PatchHelper::BaseUrl = server.Url();
  Publish(7, {{"b", "b7"}});
  Start();
  PatchHelper::BaseUrl = "http://127.0.0.1:1/";
  EXPECT_EQ(Start(false), "1234567 success");
  EXPECT_EQ(Text("b"), "b7");
}

// A damaged list is fetched again, but the bundles it names are still here and are not. Damage to
// the other stored files costs no download either.
TEST_F(PatchRuns, MendWhatWasDamagedHere) {
  Publish(7, {{"b", "b7"}});
  Start();
  FileManager::SaveFile(Stored("Mainfest.fest"), "damaged");
  EXPECT_EQ(Start(), "1234567 success");
  EXPECT_EQ(Asked(), "record list media ");
  for (const char* const file : {"PatchCache.Cache", "InUse.fest", "Plibr.fest"}) {
    FileManager::SaveFile(Stored(file), "damaged");
    EXPECT_EQ(Start(), "1234567 success") << file;
    EXPECT_THAT(Asked(), testing::Not(HasSubstr("file"))) << file;
    EXPECT_EQ(Text("b"), "b7") << file;
  }
  const std::string fetched = PatchManager::Instance().GetAssetBundleInfo("b").LocalPath;
  // With its file gone, "b" falls back to the shipped content until the next update fetches it
  // again.
  engine::files::Delete(fetched);
  Begin();
  EXPECT_EQ(Text("b"), "b1");
  Start();
  EXPECT_EQ(Text("b"), "b7");
}

// "b8" arrives but "c8" doesn't, so both bundles stay at version 7, also after a new start. The
// next run asks for one file only: the list and "b8" were kept from the failed one.
TEST_F(PatchRuns, CountWhenTheyAreWhole) {
  Publish(7, {{"b", "b7"}, {"c", "c7"}});
  Start();
  Publish(8, {{"b", "b8"}, {"c", "c8"}});
  server.Serve(FileUrl(8, "c8"), {.status = 404});
  EXPECT_EQ(Start(), "1234567 failure: ");
  EXPECT_EQ(Text("b") + Text("c"), "b7c7");
  Begin();
  EXPECT_EQ(Text("b") + Text("c"), "b7c7");
  server.Serve(FileUrl(8, "c8"), {.body = "c8"});
  Start();
  EXPECT_EQ(Asked(), "record file media ");
  EXPECT_EQ(Text("b") + Text("c"), "b8c8");
}

// The update runs to its end, yet this game goes on with "b1", and the next start has "b7".
TEST_F(PatchRuns, MayTakeEffectAtTheNextStart) {
  Publish(7, {{"b", "b7"}});
  Begin();
  PatchManager& patches = PatchManager::Instance();
  patches.UpdateCorePatch(true);
  patches.KeepForNextStart();
  while (patches.IsUpdating()) Frame();
  EXPECT_EQ(Text("b"), "b1");
  Begin();
  EXPECT_EQ(Text("b"), "b7");
}

TEST_F(PatchRuns, AreGivenUpWhenTheGameCantRunWithThem) {
  Publish(7, {{"b", "b7"}});
  Start();
  Publish(8, {{"b", "b8"}});
  Start();
  EXPECT_EQ(Text("b"), "b8");
  // Goes back one update, from 8 to 7. The server still offers 8, but the next run doesn't take it
  // again.
  EXPECT_TRUE(PatchManager::Instance().GoBack());
  EXPECT_EQ(Text("b"), "b7");
  Start();
  EXPECT_EQ(Text("b"), "b7");

  Publish(9, {{"b", "b9"}});
  Begin();
  PatchManager::Instance().UpdateCorePatch(true);
  PatchManager::Instance().KeepForNextStart();
  while (PatchManager::Instance().IsUpdating()) Frame();
  // Begin doesn't confirm, so version 9 gets two starts and the third returns to version 7, which
  // was confirmed and stays.
  for (const char* const b : {"b9", "b9", "b7", "b7"}) {  // it ends twice before its title
    Begin();
    EXPECT_EQ(Text("b"), b);
  }
  // Before version 7 there are only the shipped bundles, and before those nothing, so the second
  // call returns false.
  EXPECT_TRUE(PatchManager::Instance().GoBack());
  EXPECT_EQ(Text("b"), "b1");
  EXPECT_FALSE(PatchManager::Instance().GoBack());
}

// The shipped list still says version 1 and the update 7, but the shipped "b" has changed since
// that update and wins. A record with the older version 1 changes nothing.
TEST_F(PatchRuns, LeaveNewerShippedBundlesAlone) {
  Publish(7, {{"b", "b7"}});
  Start();
  Ship({{"a", "a1"}, {"b", "b of a new version of the game"}});
  Begin();
  EXPECT_EQ(Text("b"), "b of a new version of the game");
  SetRecord(1, 1);
  Start();
  EXPECT_EQ(Text("b"), "b of a new version of the game");
}

// "media/old" was shipped and is brought up to date during the run, which is the one file asked
// for. "media/new" is only known by its address until something puts it in place.
TEST_F(PatchRuns, BringMediaWhenTheyAreWanted) {
  Ship({{"a", "a1"}, {"media/old", "o1"}});
  Publish(7, {{"a", "a1"}}, {{"media/old", "o7"}, {"media/new", "n7"}});
  EXPECT_EQ(Start(), "1234567 success");
  EXPECT_EQ(Asked(), "record list media file ");
  EXPECT_EQ(Text("media/old"), "o7") << "it was here before";
  PatchManager& patches = PatchManager::Instance();
  EXPECT_FALSE(patches.CheckHaveLocalAsset("media/new"));
  const BundleAssetInfo wanted = patches.GetAssetBundleInfo("media/new");
  EXPECT_EQ(wanted.RemoteURL, server.Url("/lib/" + ElementOf("", "n7", 7).ObfuscatorName));
  EXPECT_EQ(wanted.Size, 2);
  // "xx" has the right size of 2 but the wrong digest, so size alone is not enough. With "n7" in
  // place the next start takes it as local, and its address is empty.
  for (const char* const content : {"xx", "n7"}) {
    engine::files::Replace(wanted.LocalPath, content);
    EXPECT_EQ(patches.CheckContentIntegrity("media/new"), content == std::string("n7"));
  }
  Begin();
  EXPECT_EQ(Text("media/new"), "n7");
  EXPECT_EQ(PatchManager::Instance().GetAssetBundleInfo("media/new").RemoteURL, "");
}

std::string Bundle(const std::string& asset, bundles::AssetType type, const std::string& content) {
  bundles::BundleWriter writer;
  writer.Add(asset, type, content);
  return writer.Bytes();
}

// The update passes its own checks, as the digest of "root" matches, and Start has confirmed it.
// Only loading shows that the file is no bundle; the update is then given up, "root" comes from
// the shipped file, and "b" goes back with it. The next run doesn't take version 7 again.
TEST_F(PatchRuns, AreGivenUpWhenTheFirstBundlesCantBeRead) {
  const std::string game =
                        Bundle("manifest", bundles::AssetType::Manifest, bundles::BundleManifest().ToText()),
                    text = Bundle("text", bundles::AssetType::Text, "text");
  Ship({{"TestGame", game}, {"root", text}, {"b", "b1"}});
  Publish(7, {{"TestGame", game}, {"root", "no bundle at all"}, {"b", "b7"}});
  Start();
  Begin();
  EXPECT_EQ(Text("b"), "b7");
  AssetBundleManager::LoadManifest("TestGame", nullptr);
  for (int i = 0; i < 30; ++i) Frame();
  AssetBundleManager::LoadAssetBundleAsync("root", nullptr);
  for (int i = 0; i < 30; ++i) Frame();
  EXPECT_TRUE(AssetBundleManager::GetLoadedAssetBundle("root"));
  EXPECT_EQ(Text("b"), "b1");
  Start();
  EXPECT_EQ(Text("b"), "b1");
}

TEST_F(PatchRuns, TellLoadedBundlesWhatTheyNeed) {
  bundles::BundleManifest needs;
  const std::string text = Bundle("text", bundles::AssetType::Text, "text");
  // Packs needs as it is at the moment of the call, so the shipped manifest has none and the
  // published one ties "screen" to "new".
  const auto game = [&] { return Bundle("manifest", bundles::AssetType::Manifest, needs.ToText()); };
  Ship({{"TestGame", game()}, {"screen", text}});
  needs.needs["screen"] = {"new"};
  Publish(7, {{"TestGame", game()}, {"screen", text}, {"new", text}});
  Begin();
  AssetBundleManager::LoadManifest("TestGame", nullptr);
  for (int i = 0; i < 30; ++i) Frame();
  AssetBundleManager::LoadAssetBundleAsync("screen", nullptr);
  for (int i = 0; i < 30; ++i) Frame();
  ASSERT_TRUE(AssetBundleManager::GetLoadedAssetBundle("screen"));
  EXPECT_FALSE(AssetBundleManager::GetLoadedAssetBundle("new"));
  PatchManager::Instance().UpdateCorePatch(true);
  while (PatchManager::Instance().IsUpdating()) Frame();
  // Nobody asks for "new" here. It is loaded because the updated manifest says that "screen",
  // loaded long before, needs it.
  for (int i = 0; i < 30; ++i) Frame();
  EXPECT_TRUE(AssetBundleManager::GetLoadedAssetBundle("new"));
}

}  // namespace
}  // namespace GameFrame
