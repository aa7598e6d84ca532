/*
 * Sets up a small game in a temporary folder and runs it frame by frame. Store, StoreAtlas and Add
 * write bundles into the content folder and note them in the manifest, which StartGame writes out
 * before it starts the modules. So everything a test needs is stored first, then the game starts,
 * then Frame and Tap drive it. Time moves only through Frame, which makes frame counts repeatable.
 */
#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <string>
#include <vector>

#include "engine/app/engine_components.h"
#include "engine/app/loop.h"
#include "engine/assets/template.h"
#include "engine/base/reset.h"
#include "engine/base/workers.h"
#include "engine/files/files.h"
#include "engine/input/input.h"
#include "engine/time/game_time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/controls.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/modules/join_frames.h"
#include "framework/core/storage/app_setting.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_module.h"
#include "resources/bundles/atlas_file.h"
#include "resources/bundles/bundle_file.h"
#include "resources/bundles/bundle_names.h"
#include "resources/bundles/patch_manifest.h"
#include "resources/loading/assetbundle_module.h"
#include "resources/loading/resources_module.h"
#include "resources/loading/version_mondule.h"

// A game that has its windows, its languages and a few templates, on a clock of its own.
class WindowsTest : public testing::Test {
 protected:
  // The folders are set first, since the Store at the end already writes below the content folder.
  WindowsTest() {
    engine::files::SetUserFolder(folder_ + "/user");
    engine::files::SetContentFolder(folder_ + "/content");
    // Each game in this process has a name of its own, "Windows1", "Windows2" and so on, which is
    // also the name of its manifest bundle.
    static int games = 0;
    GameFrame::AppSetting::SetMineGameName("Windows" + std::to_string(++games));
    engine::GameTime().Begin(0);
    engine::RegisterEngineComponents();
    GameFrame::JoinFrames();
    Store("UIRoot",
          "<Node><Node name='UIWindow'/><Node name='UIPopup' layer='Top'/><Node name='UITip' layer='Top' "
          "order='1'/>"
          "<Node name='UIAlert' layer='Top' order='2'/><Node name='Loading' scale='0'/></Node>");
  }
  ~WindowsTest() override {
    // The engine ends while its files still exist, and the folder goes afterwards.
    engine::Reset();
    std::filesystem::remove_all(folder_);
  }

  // A template below "UI/".
  void Store(const std::string& path, const std::string& xml) {
    // One template for each bundle: "Test/PopupUI" lies in the prefab bundle of "UI/Test/PopupUI".
    bundles::BundleWriter writer;
    writer.Add(std::string(bundles::BundleNames::Last(path)), bundles::AssetType::Template, xml);
    Add(bundles::BundleNames::Prefab("UI/" + path), writer);
  }
  // Sprites of one texel each.
  void StoreAtlas(const std::string& name, const std::vector<std::string>& sprites) {
    bundles::AtlasContent atlas;
    // A single white picture of 1 x 1 serves all sprites of the atlas.
    atlas.pictures = {{1, 1, {255, 255, 255, 255}}};
    for (const auto& sprite : sprites) atlas.sprites.push_back({sprite, 0, 0, 0, 1, 1, {20, 10}});
    bundles::BundleWriter writer;
    writer.Add(name, bundles::AssetType::Atlas, bundles::WriteAtlas(atlas));
    Add(bundles::BundleNames::Atlas(name), writer);
  }
  void StartGame() {
    bundles::BundleWriter writer;
    writer.Add("manifest", bundles::AssetType::Manifest, bundles::BundleManifest().ToText());
    // The manifest bundle is added before the list is written, so the list contains it too.
    Add(GameFrame::AppSetting::MineGameName(), writer);
    engine::files::Replace(folder_ + "/content/ABFiles.txt", manifest_.GetText());
    StartModules();
  }
  void StartModules() {
    using GameFrame::GameFrameEntry;
    // The modules are asked for before the loop goes over all of them, and Start comes only after
    // each one has reported that it is done.
    GameFrameEntry::GetModule<GameFrame::VersionMondule>();
    GameFrameEntry::GetModule<GameFrame::AssetbundleModule>();
    GameFrameEntry::GetModule<GameFrame::ResourcesModule>();
    GameFrameEntry::GetModule<GameFrame::UIModule>();
    GameFrameEntry::GetModule<GameFrame::LangModule>();
    for (GameFrame::GameFrameModule* module : GameFrameEntry::GetAllModule()) {
      bool done = false;
      GameFrameEntry::Initialize(module, [&done] { done = true; });
      // Five frames at most, so a module that never reports fails the test instead of hanging it.
      // The assertion leaves this method only, and Start is then not reached.
      for (int i = 0; i < 5 && !done; ++i) Frame();
      ASSERT_TRUE(done);
    }
    GameFrameEntry::Start();
  }

  // Background work is finished before the step, so its results do not depend on how fast the
  // machine is. The default of 1/64 s adds up without rounding.
  void Frame(double seconds = 1.0 / 64) {
    engine::Workers::Finish();
    engine::Loop::Step(clock_ += seconds);
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) Frame();
  }
  // From the upper left corner of 1920 x 1080.
  void Tap(float x, float y) {
    // Touches count y from below: 100 from the top becomes 980. Began and Ended need a frame each,
    // so a tap takes two frames.
    engine::Input::PushTouch(0, engine::TouchPhase::Began, {x, 1080 - y});
    Frame();
    engine::Input::PushTouch(0, engine::TouchPhase::Ended, {x, 1080 - y});
    Frame();
  }

  static GameFrame::UIModule& Windows() {
    return *GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>();
  }
  static GameFrame::LangModule& Languages() {
    return *GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  }

  // Any bundle, before the game starts.
  void Add(const std::string& bundle, bundles::BundleWriter& writer) {
    const std::string file = bundles::BundleNames::StoredName(bundle);
    const std::string bytes = writer.Bytes();
    // The file has the stored name, while the manifest links it to the bundle's own name.
    engine::files::Replace(folder_ + "/content/System/" + file, bytes);
    // A bundle is listed once, with the size it had when it was first added.
    if (!manifest_.ContainsByBundleName(bundle)) manifest_.Add({bundle, file, "", bytes.size(), 1});
  }

 private:
  // The process number keeps test programs that run side by side out of each other's folders. The
  // tests of one program use the same folder in turn.
  const std::string folder_ = testing::TempDir() + "windows_" + std::to_string(getpid());
  GameFrame::PatchManifest manifest_{1, "test", true};
  // Seconds since the start; Frame adds to it and hands the sum to the loop.
  double clock_ = 0;
};
