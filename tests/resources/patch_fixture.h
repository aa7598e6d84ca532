/*
 * Plays whole updates against a local web server. PatchTest writes shipped bundles to a folder,
 * publishes newer ones on the server and names the files by the digest of their content; PatchGame
 * starts the game from them as often as a test wants. Start runs an update to its end and sums it
 * up in a string, while Begin stops before the update. What was fetched is read from the server's
 * notes, and what would be loaded from the files.
 */
#pragma once

#include <chrono>
#include <map>
#include <memory>
#include <string>
#include <thread>

#include "../framework/core/fixture.h"
#include "engine/app/loop.h"
#include "framework/core/data/json.h"
#include "framework/core/modules/fsm.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/modules/join_frames.h"
#include "framework/core/storage/md5_utils.h"
#include "resources/patch/patch_manager.h"
#include "support/shipped_list.h"
#include "support/web_server.h"

namespace GameFrame {

// Starts the game again and again, each time as a new program would.
class PatchGame {
 public:
  // Begins anew and updates. Returns the steps and the end: "1234567 success", "17 failure: why".
  std::string Start(bool isOnline = true) {
    Begin();
    std::string told, result;
    PatchManager& patches = PatchManager::Instance();
    const auto doing = patches.PatchUpdateDoing.Subscribe([&](PatchDownStatus status, const DownPatchInfo&) {
      // One digit stands for a status, which holds for values up to 9. A status reported several
      // times in a row is written once.
      const char step = static_cast<char>('0' + static_cast<int>(status));
      if (told.empty() || told.back() != step) told += step;
    });
    const auto success = patches.PatchUpdateSuccess.Subscribe([&] { result += " success"; });
    const auto failure =
        patches.PatchUpdateFailure.Subscribe([&](const std::string& why) { result += " failure: " + why; });
    patches.UpdateCorePatch(isOnline);
    // 5000 frames are 50 seconds of game time. If no end comes by then, the steps alone are
    // returned.
    for (int frame = 0; frame < 5000 && result.empty(); ++frame) Frame();
    // Marks the update as one that the game runs with. Begin doesn't do this, and an update begun
    // twice without it is dropped at the start after that.
    patches.Confirm();
    engine::files::Flush();
    return told + result;
  }
  // As far as the first bundle can be loaded.
  void Begin() {
    // Writes still under way are finished before the reset, because the next program would find
    // them on the disk.
    engine::files::Flush();
    engine::Reset();
    UserDataPrefs::Forget();
    GamePath::Forget();
    AppSetting::SetMineGameName("TestGame");
    JoinFrames();
    GamePath::Instance().FindMineGamePath();
    // Needs a shipped list: value() throws if Ship was not called before.
    ReadShippedList(engine::files::Read(engine::files::ContentFolder() + "/ABFiles.txt").value());
    GameFrameEntry::GetModule<FsmManager>();
    GameFrameEntry::Start();
    PatchManager::Instance().TakeOver();
    // Both values are part of kRecord, where the record is looked for.
    PatchHelper::InitPatchHelper("package", "1.0");
  }
  // Time-outs come ten times as soon.
  void Frame() {
    // The pause gives the server real time to answer: at least 1 millisecond for 10 of the game.
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    engine::Loop::Step(clock_ += 0.01);
  }

  // What the game would load.
  static std::string Text(const std::string& name) {
    const BundleAssetInfo info =
        GameFrameEntry::GetModule<ResourcesModule>()->bundleServices->GetAssetBundleInfo(name);
    return engine::files::Read(info.PlainPath()).value_or("none");
  }

 private:
  double clock_ = 0;
};

// A game with shipped bundles and a server that publishes new ones.
class PatchTest : public CoreTest, public PatchGame {
 protected:
  using Files = std::map<std::string, std::string>;  // content by bundle name

  PatchTest() {
    engine::files::SetContentFolder(engine::files::UserFolder() + "/shipped");
    PatchHelper::BaseUrl = server.Url();
  }
  // BaseUrl is static and would otherwise still point to this server in the next test.
  ~PatchTest() override { PatchHelper::BaseUrl.clear(); }

  // Hides PatchGame::Start, so that Asked tells of this start only.
  std::string Start(bool isOnline = true) {
    server.Forget();
    return PatchGame::Start(isOnline);
  }

  // The file name comes from the content alone: equal content has the same name, whatever bundle
  // or version it belongs to.
  static PatchElement ElementOf(const std::string& name, const std::string& content, int32_t version) {
    const std::string digest = MD5Utils::MD5(content);
    return {name, digest + ".dat", digest, content.size(), version};
  }
  static PatchManifest ListOf(const Files& files, int32_t version) {
    PatchManifest list(version, "list", true);
    for (const auto& [name, content] : files) list.Add(ElementOf(name, content, version));
    return list;
  }

  // Replaces both lists but removes no bundle file; a bundle left out is merely no longer listed.
  void Ship(const Files& files) {
    const std::string folder = engine::files::ContentFolder();
    for (const auto& [name, content] : files)
      engine::files::Replace(folder + "/System/" + ElementOf(name, content, 1).ObfuscatorName, content);
    for (const char* const list : {"/ABFiles.txt", "/AssetFile_Local.db"})
      engine::files::Replace(folder + list, ListOf(files, 1).GetText());
  }
  // Bundles lie in a folder for each version, media in one for all. Lists and record are served
  // anew too, which undoes what an earlier case broke there.
  void Publish(int32_t version, const Files& bundles, const Files& media = {{"media/a", "a"}}) {
    const std::string folder = "/res/" + std::to_string(version) + "/";
    for (const auto& [name, content] : bundles)
      server.Serve(folder + ElementOf(name, content, 1).ObfuscatorName, {.body = content});
    for (const auto& [name, content] : media)
      server.Serve("/lib/" + ElementOf(name, content, 1).ObfuscatorName, {.body = content});
    server.Serve(folder + "ABFiles.txt", {.body = ListOf(bundles, version).GetText()});
    server.Serve("/lib/AssetFile_Server.db", {.body = ListOf(media, version).GetText()});
    SetRecord(version, version);
  }
  // Bundles and media have separate versions, so a test can move one without the other.
  void SetRecord(int32_t version, int32_t libraryVersion) {
    const AppVersionInfo record{
        "", "", version, server.Url("/res/"), false, libraryVersion, server.Url("/lib/")};
    server.Serve(kRecord, {.body = Tools::Json::ToJson(record)});
  }

  // What the server was asked for, each with how often: "record list a media ". Bundles go by their content.
  std::string Asked() const {
    std::string told;
    for (const auto& request : server.Asked()) {
      const std::string name = request.path.substr(request.path.rfind('/') + 1);
      // Bundle files are named by digest and fall through to "file ", so the string tells how many
      // were fetched, not which.
      told += name == "AppVersionInfo.txt"    ? "record "
              : name == "ABFiles.txt"         ? "list "
              : name == "AssetFile_Server.db" ? "media "
                                              : "file ";
    }
    return told;
  }

  static constexpr const char* kRecord = "/Release/TestGame/Linux/package/1.0/AppVersionInfo.txt";
  WebServer server;
};

}  // namespace GameFrame
