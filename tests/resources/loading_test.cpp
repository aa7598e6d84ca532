/*
 * Runs the loading of bundles from request to answer against real files in a temporary folder.
 * Tests with content first pack bundles through the Store helpers, which also enter them in the
 * list, and then call StartGame, which writes that list and the manifest of needs and brings up
 * the modules. Pending work moves on only in frames that the test passes itself, so the frame in
 * which an answer comes can be checked exactly. Time is the test's own as well, and waits of a
 * minute cost nothing.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <set>

#include "engine/app/loop.h"
#include "engine/assets/template.h"
#include "engine/base/log.h"
#include "engine/base/reset.h"
#include "engine/base/workers.h"
#include "engine/files/files.h"
#include "engine/scene/scenes.h"
#include "engine/time/game_time.h"
#include "engine/ui/canvas.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/modules/join_frames.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/text/game_frame_exception.h"
#include "resources/bundles/atlas_file.h"
#include "resources/bundles/bundle_names.h"
#include "resources/bundles/patch_manifest.h"
#include "resources/bundles/streaming_manifest_reader.h"
#include "resources/loading/asset_bundle_manager.h"
#include "resources/loading/load_helper.h"
#include "resources/loading/res_load_helper.h"
#include "resources/loading/version_mondule.h"

namespace GameFrame {
namespace {

using bundles::AssetType;
using bundles::BundleNames;
using testing::ElementsAre;

// A game with a content folder of its own. Frames pass when the test says so, and find all reading done.
class LoadingTest : public testing::Test {
 protected:
  // The folders are set first, so that what runs afterwards reads and writes below folder_. That
  // member is declared further down but is initialised before this body runs.
  LoadingTest() {
    engine::files::SetUserFolder(folder_ + "/user");
    engine::files::SetContentFolder(folder_ + "/content");
    engine::GameTime().Begin(0);
    JoinFrames();
    // The counter outlives the fixture, so each test in the process gets a name of its own: Game1,
    // Game2 and so on. StartGame stores the manifest bundle under that name.
    static int games = 0;
    AppSetting::SetMineGameName("Game" + std::to_string(++games));
  }
  ~LoadingTest() override {
    // The engine is reset while its files still exist; the folder goes only afterwards.
    engine::Reset();
    std::filesystem::remove_all(folder_);
  }

  void Store(const std::string& bundleName, AssetType type, const std::string& asset,
             const std::string& content) {
    bundles::BundleWriter writer;
    writer.Add(asset, type, content);
    StoreFile(bundleName, writer.Bytes());
  }
  // Puts raw bytes where the bundle is expected, which also lets a test store something that is no
  // bundle. A second call for the same name replaces the file but keeps the first entry, with the
  // size of the first bytes.
  void StoreFile(const std::string& bundleName, const std::string& bytes) {
    const std::string file = BundleNames::StoredName(bundleName);
    engine::files::Replace(folder_ + "/content/System/" + file, bytes);
    if (!manifest_.ContainsByBundleName(bundleName)) manifest_.Add({bundleName, file, "", bytes.size(), 1});
  }
  // The asset carries the last part of the name and the text the whole of it: "Texts/T5" holds the
  // asset "T5" with "text of Texts/T5".
  void StoreText(const std::string& name) {
    Store(BundleNames::Asset(name), AssetType::Text, std::string(BundleNames::Last(name)), "text of " + name);
  }
  // One picture of 2 by 1 pixels with four bytes each, which makes 8 bytes. "left" covers the
  // pixel at x 0 and "right" the one at x 1; their shown sizes, 10 by 10 and 20 by 10, are given
  // apart from the pixels.
  void StoreAtlas(const std::string& name) {
    bundles::AtlasContent atlas;
    atlas.pictures = {{2, 1, {1, 2, 3, 4, 5, 6, 7, 8}}};
    atlas.sprites = {{"left", 0, 0, 0, 1, 1, {10, 10}}, {"right", 0, 1, 0, 1, 1, {20, 10}}};
    Store(BundleNames::Atlas(name), AssetType::Atlas, name, bundles::WriteAtlas(atlas));
  }

  // Must come after the Store calls and after needs_ is filled, since both lists are written out
  // here. A module may answer its initialisation in a later frame, so each gets up to five frames
  // and has to call back exactly once before the next one begins.
  void StartGame() {
    Store(AppSetting::MineGameName(), AssetType::Manifest, "manifest", needs_.ToText());
    engine::files::Replace(folder_ + "/content/ABFiles.txt", manifest_.GetText());
    GameFrameEntry::GetModule<ResourcesModule>();
    GameFrameEntry::GetModule<AssetbundleModule>();
    GameFrameEntry::GetModule<VersionMondule>();
    for (GameFrameModule* module : GameFrameEntry::GetAllModule()) {
      int calls = 0;
      GameFrameEntry::Initialize(module, [&calls] { ++calls; });
      for (int i = 0; i < 5 && calls == 0; ++i) Frame();
      ASSERT_EQ(calls, 1);
    }
    GameFrameEntry::Start();
  }
  void Frame(double seconds = 0.02) {
    // Waiting for the workers before the step keeps the number of frames until an answer the same
    // from run to run.
    engine::Workers::Finish();
    // Step takes the time since the start, not the length of the frame, hence the running sum.
    engine::Loop::Step(clock_ += seconds);
  }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) Frame();
  }
  // Returns the record, or an empty one when loading failed. The callback writes to locals of this
  // method, so the answer has to arrive within the three frames passed here.
  ResourcesInfoRef Load(const std::string& name) {
    ResourcesInfoRef loaded;
    int answers = 0;
    ResLoadHelper::LoadAsset(name, [&](const ResourcesInfoRef& info) { loaded = info, ++answers; });
    EXPECT_EQ(answers, 0) << "an answer never comes within the request";
    Frames(3);
    EXPECT_EQ(answers, 1);
    return loaded;
  }

  // The process id keeps test programs that run at the same time out of each other's folders.
  const std::string folder_ = testing::TempDir() + "loading_" + std::to_string(getpid());
  double clock_ = 0;
  PatchManifest manifest_{1, "test", true};
  bundles::BundleManifest needs_;
};

// Of 101 requests the first frame answers none, the second 100 and the third the last one.
// Comparing the two lists as a whole also checks that answers keep the order of the requests.
TEST_F(LoadingTest, AHundredBundlesLoadAtOnceAndTheRestWaits) {
  std::vector<std::string> asked, answered;
  for (int i = 0; i < 101; ++i) asked.push_back("Texts/T" + std::to_string(i));
  for (const auto& name : asked) StoreText(name);
  StartGame();
  for (const auto& name : asked) {
    ResLoadHelper::LoadAsset(name, [&answered, name](const ResourcesInfoRef& info) {
      ASSERT_TRUE(info);
      EXPECT_EQ(info->LoadAsset<TextAsset>(std::string(BundleNames::Last(name)))->text, "text of " + name);
      answered.push_back(name);
    });
  }
  Frame();
  EXPECT_EQ(answered.size(), 0u);
  Frame();
  EXPECT_EQ(answered.size(), 100u);
  Frame();
  EXPECT_EQ(answered, asked);

  // All places are free again: a second hundred goes through at once.
  for (const auto& name : asked) GameFrameEntry::GetModule<ResourcesModule>()->UnloadUnusedBundle(name);
  answered.clear();
  for (const auto& name : asked)
    ResLoadHelper::LoadAsset(name, [&](const auto&) { answered.push_back(name); });
  // Had unloading left some places taken, fewer than 100 would be answered after these two frames.
  // Number 101 has to wait again.
  Frames(2);
  EXPECT_EQ(answered.size(), 100u);
}

// Two spellings, "UI/Main" as a prefab and "ui/main.prefab" as an asset, lead to the same bundle.
// Both callbacks get the same record, in the order of the requests.
TEST_F(LoadingTest, RequestsForOneBundleShareARecord) {
  Store(BundleNames::Prefab("UI/Main"), AssetType::Template, "Main", "<Object name=\"Main\"/>");
  StartGame();
  std::vector<std::pair<int, ResourcesInfoRef>> answers;
  auto& module = *GameFrameEntry::GetModule<ResourcesModule>();
  module.LoadPrefab("UI/Main", [&](const auto& info) { answers.emplace_back(1, info); },
                    {1, std::string("a")});
  module.LoadAsset("ui/main.prefab", [&](const auto& info) { answers.emplace_back(2, info); },
                   {2, std::string("b")});
  Frames(2);
  ASSERT_EQ(answers.size(), 2u);
  EXPECT_EQ(answers[0].first, 1);
  const ResourcesInfoRef info = answers[0].second;
  ASSERT_TRUE(info);
  EXPECT_EQ(answers[1].second, info);
  // A record holds one set of arguments: those of the second request, made while the bundle was
  // still loading, have replaced those of the first. An index past the end gives a default value,
  // here 0.
  EXPECT_EQ(info->GetArg<int>(), 2);
  EXPECT_EQ(info->GetArg<std::string>(1), "b");
  EXPECT_EQ(info->GetArg<int>(5), 0);

  // Each call makes a new object from the template, and the argument false makes one that starts
  // inactive. A template has no sprite to give.
  engine::SceneObject* first = info->Instantiate();
  engine::SceneObject* second = info->Instantiate(false);
  ASSERT_TRUE(first && second);
  EXPECT_NE(first, second);
  EXPECT_EQ(first->Name(), "Main");
  EXPECT_FALSE(second->ActiveSelf());
  EXPECT_FALSE(info->LoadSprite());

  // A later request is answered in the next frame with the same record.
  module.LoadPrefab("UI/Main", [&](const auto& again) { answers.emplace_back(3, again); }, {3});
  Frame();
  ASSERT_EQ(answers.size(), 3u);
  EXPECT_EQ(answers[2].second, info);
  // Arguments that come with a request for a loaded bundle don't replace the stored ones, so the 3
  // leaves no trace.
  EXPECT_EQ(info->GetArg<int>(), 2);

  // Once its bundle is unloaded, a record that is still held makes no more objects.
  module.UnloadUnusedBundle("UI/Main.prefab");
  EXPECT_FALSE(info->Instantiate());
}

// needs_ ties the screen to its atlas. Loading the screen alone makes the sprites of the atlas
// findable, and that already when the callback runs.
TEST_F(LoadingTest, AScreenFindsTheAtlasesThatItNeeds) {
  const std::string screen = BundleNames::Prefab("UI/Main"), atlas = BundleNames::Atlas("PublicBtn");
  Store(screen, AssetType::Template, "Main", "<Object name=\"Main\"/>");
  StoreAtlas("PublicBtn");
  needs_.needs[screen] = {atlas};
  StartGame();
  EXPECT_FALSE(engine::Sprites::Find("PublicBtn/right"));
  bool answered = false;
  auto& module = *GameFrameEntry::GetModule<ResourcesModule>();
  module.LoadPrefab("UI/Main", [&](const auto&) {
    answered = true;
    const auto sprite = engine::Sprites::Find("PublicBtn/right");
    ASSERT_TRUE(sprite);
    // The right sprite starts at pixel 1 of 2 and is one pixel wide, so its box begins at 1 / 2 =
    // 0.5 and is 0.5 wide; it takes the full height of 1.
    EXPECT_EQ(sprite->uv, (engine::Box{0.5f, 0, 0.5f, 1}));
    EXPECT_EQ(sprite->size, engine::Vec2(20, 10));
  });
  Frames(2);
  ASSERT_TRUE(answered);

  // Both stay for a minute after their last user, in case the screen comes back.
  module.UnloadUnusedBundle("UI/Main.prefab");
  Frame(59);
  EXPECT_TRUE(AssetBundleManager::GetLoadedAssetBundle(screen));
  // Loading again before the minute is over ends the wait: the 120 seconds that follow would
  // otherwise remove both.
  EXPECT_TRUE(Load("UI/Main.prefab"));
  Frame(120);
  EXPECT_TRUE(engine::Sprites::Find("PublicBtn/right"));
  module.UnloadUnusedBundle("UI/Main.prefab");
  // 59.5 seconds are short of the minute. With 0.6 more it is 60.1, and screen and atlas go
  // together.
  Frame(59.5);
  EXPECT_TRUE(engine::Sprites::Find("PublicBtn/right"));
  Frame(0.6);
  EXPECT_FALSE(AssetBundleManager::GetLoadedAssetBundle(screen));
  EXPECT_FALSE(engine::Sprites::Find("PublicBtn/right"));
}

TEST_F(LoadingTest, ANewManifestGivesLoadedScreensWhatTheyNeedNow) {
  const std::string screen = BundleNames::Prefab("UI/Main");
  Store(screen, AssetType::Template, "Main", "<Object name=\"Main\"/>");
  StoreAtlas("Old");
  StoreAtlas("New");
  needs_.needs[screen] = {BundleNames::Atlas("Old")};
  StartGame();
  ASSERT_TRUE(Load("UI/Main.prefab"));

  needs_.needs[screen] = {BundleNames::Atlas("New")};
  // The same bundle name is used again, so this replaces the manifest file, and LoadManifest reads
  // it anew while the screen stays loaded.
  Store(AppSetting::MineGameName(), AssetType::Manifest, "manifest", needs_.ToText());
  AssetBundleManager::LoadManifest(AppSetting::MineGameName(), nullptr);
  // Three frames are only 0.06 seconds: an atlas that a loaded screen no longer needs goes without
  // the minute that an unloaded screen gets.
  Frames(3);
  EXPECT_TRUE(engine::Sprites::Find("New/right"));
  EXPECT_FALSE(engine::Sprites::Find("Old/right"));

  // The new atlas hangs on the screen as the old one did and goes with it.
  GameFrameEntry::GetModule<ResourcesModule>()->UnloadUnusedBundle("UI/Main.prefab");
  Frame(61);
  EXPECT_FALSE(engine::Sprites::Find("New/right"));
}

// The search goes to the bundle name, then to the next bar and one further, which is the first
// character of the stored name. The reader drops that line and keeps its neighbours, whereas a
// text without a readable header is refused as a whole.
TEST_F(LoadingTest, ADamagedLineOfTheListCostsItsBundleOnly) {
  for (const char* name : {"Texts/A", "Texts/B", "Texts/C"}) StoreText(name);
  StartGame();
  std::string list = manifest_.GetText();
  list[list.find('|', list.find("texts/b")) + 1] = ':';  // no file can have this name
  StreamingManifestReader reader;
  reader.ReadStreamingPatchManifest(list);
  EXPECT_TRUE(reader.CheckHaveLocalAsset(BundleNames::Asset("Texts/A")));
  EXPECT_FALSE(reader.CheckHaveLocalAsset(BundleNames::Asset("Texts/B")));
  EXPECT_TRUE(reader.CheckHaveLocalAsset(BundleNames::Asset("Texts/C")));
  EXPECT_THROW(reader.ReadStreamingPatchManifest("<html>"), GameFrameException);
}

// Laid out here are a file that is no bundle, a proper bundle whose picture can't be read, and a
// need for an atlas that isn't there; names that were never stored come on top. A failed request
// still gets its answer, an empty one, so callers don't wait for ever.
TEST_F(LoadingTest, WhatIsMissingOrDamagedIsAnsweredWithNothingAndLoadsOnceItIsMended) {
  StoreFile(BundleNames::Asset("Texts/Torn"), "no bundle at all");
  Store(BundleNames::Texture("Torn"), AssetType::Texture, "Torn", "no picture");
  const std::string screen = BundleNames::Prefab("UI/Bare");
  Store(screen, AssetType::Template, "Bare", "<Object name=\"Bare\"/>");
  needs_.needs[screen] = {BundleNames::Atlas("Gone")};
  StartGame();

  std::vector<std::string> errors;
  const auto listening = engine::Log::Listen([&errors](const engine::LogLine& line) {
    if (line.kind == engine::LogKind::Error) errors.push_back(line.text);
  });
  EXPECT_FALSE(Load("Texts/Nowhere"));
  EXPECT_FALSE(Load("Texts/Torn"));
  EXPECT_THAT(errors, ElementsAre(testing::HasSubstr("texts/nowhere"), testing::HasSubstr("texts/torn")));
  EXPECT_TRUE(Load("UI/Bare.prefab")) << "a screen comes even when one of its atlases is missing";

  const auto texture = LoadHelper::LoadTexture("Torn");
  const auto sprite = LoadHelper::LoadSprite("Torn");
  const auto object = LoadHelper::LoadPrefab("Nothing");
  Frames(3);
  ASSERT_TRUE(texture.Arrived() && sprite.Arrived() && object.Arrived());
  EXPECT_FALSE(texture.Value() || sprite.Value() || object.Value());
  // Five things are wrong: "Texts/Nowhere", "Texts/Torn", the atlas "Gone", the picture "Torn",
  // which texture and sprite share, and the prefab "Nothing".
  EXPECT_EQ(errors.size(), 5u) << "one line for each thing that is wrong";

  // The file is replaced while the game runs, and the list stays as it was. That the next request
  // succeeds shows that a failure is not remembered.
  StoreText("Texts/Torn");
  EXPECT_TRUE(Load("Texts/Torn"));
}

// The content folder exists but holds no list. StartGame would write one, so the modules are
// initialised by hand; each still has to call back once, and a request is answered with nothing.
TEST_F(LoadingTest, TheGameStartsWithoutAnyContent) {
  std::filesystem::create_directories(folder_ + "/content");
  for (GameFrameModule* module : std::initializer_list<GameFrameModule*>{
           GameFrameEntry::GetModule<VersionMondule>(), GameFrameEntry::GetModule<AssetbundleModule>(),
           GameFrameEntry::GetModule<ResourcesModule>()}) {
    int calls = 0;
    GameFrameEntry::Initialize(module, [&calls] { ++calls; });
    Frames(3);
    EXPECT_EQ(calls, 1);
  }
  EXPECT_FALSE(Load("data/config"));
}

// Both pictures are assets named "Lake" in different bundles, so only their sizes, 1 by 2 and 3 by
// 1, tell whether each path got its own.
TEST_F(LoadingTest, SingleAssetsAreSharedAndTemplatesCopied) {
  Store(BundleNames::Texture("Bg/Lake"), AssetType::Texture, "Lake",
        bundles::PackPicture({1, 2, {1, 2, 3, 4, 5, 6, 7, 8}}));
  Store(BundleNames::Texture("Shop/Lake"), AssetType::Texture, "Lake",
        bundles::PackPicture({3, 1, std::vector<uint8_t>(12)}));
  Store(BundleNames::Prefab("Effect/Boom"), AssetType::Template, "Boom", "<Object name=\"Boom\"/>");
  StoreAtlas("Icons");
  StartGame();
  auto& module = *GameFrameEntry::GetModule<AssetbundleModule>();

  const auto lake = LoadHelper::LoadSprite("Bg/Lake"), other = LoadHelper::LoadSprite("Shop/Lake");
  const auto cut = LoadHelper::LoadTexture2DForAtlas("Icons", "right");
  EXPECT_FALSE(lake.Arrived());
  Frames(4);
  ASSERT_TRUE(lake.Arrived() && other.Arrived() && cut.Arrived());
  ASSERT_TRUE(lake.Value() && other.Value() && cut.Value());
  EXPECT_EQ(lake.Value()->size, engine::Vec2(1, 2));
  EXPECT_EQ(other.Value()->size, engine::Vec2(3, 1));
  EXPECT_EQ(cut.Value()->Width(), 1);
  const auto again = LoadHelper::LoadSprite("Bg/Lake");
  ASSERT_TRUE(again.Arrived()) << "what is in use is answered within the call";
  EXPECT_EQ(again.Value(), lake.Value());

  std::set<engine::SceneObject*> objects;
  const auto keep = [&objects](const auto& object) { objects.insert(object.Get()); };
  module.SynLoadPrefab("Effect/Boom", keep);
  module.SynLoadPrefab("Effect/Boom", keep, "Boom");
  Frames(2);
  // No frame passes between this request and the count, so the third object has to be made within
  // the call. Three different pointers in the set show that no object was handed out twice.
  module.SynLoadPrefab("Effect/Boom", keep);
  EXPECT_EQ(objects.size(), 3u);
  EXPECT_FALSE(objects.contains(nullptr));
}

// The local reference ends with its round. The weak one left from the first round must have
// expired when the second asks again, so the picture is really loaded anew. In the first round it
// is still empty, which counts as expired too.
TEST_F(LoadingTest, PicturesEndWithTheirLastUserAndComeBack) {
  Store(BundleNames::Texture("Lake"), AssetType::Texture, "Lake", bundles::PackPicture({1, 1, {1, 2, 3, 4}}));
  StartGame();
  std::weak_ptr<engine::Texture> first;
  for (int round = 0; round < 2; ++round) {
    AssetRef<engine::Texture> lake;
    LoadHelper::LoadTexture("Lake", [&lake](int32_t, const auto& texture) { lake = texture; });
    EXPECT_TRUE(first.expired());
    Frames(3);
    ASSERT_TRUE(lake);
    first = lake;
  }
}

// Only the sprite is kept, not the atlas. Each step of 61 seconds is longer than the minute after
// which an unused atlas goes, yet the sprite found by name is still the same one. Once the sprite
// is let go, the next such step removes the atlas.
TEST_F(LoadingTest, AnAtlasStaysWhileItsSpritesAreShown) {
  StoreAtlas("Icons");
  StartGame();
  auto& module = *GameFrameEntry::GetModule<AssetbundleModule>();
  engine::SpriteRef shown;
  module.SynLoadSpriteAtlas("Icons", [&shown](const auto& atlas) { shown = atlas->GetSprite("left"); });
  Frames(3);
  ASSERT_TRUE(shown);
  for (int minute = 0; minute < 3; ++minute) Frame(61);
  EXPECT_EQ(engine::Sprites::Find("Icons/left"), shown);
  shown.reset();
  Frame(61);
  EXPECT_FALSE(engine::Sprites::Find("Icons/left"));
  module.SynLoadSpriteAtlas("Icons", [&shown](const auto& atlas) { shown = atlas->GetSprite("right"); });
  Frames(3);
  EXPECT_TRUE(shown);
}

// One bundle holds the atlas twice, with a picture of 2 by 2 and, as "Icons@large", one of 4 by 4.
// The test never asks for the sprite again: its texture is exchanged in place when the screen size
// changes, and changes back with it. The shown size stays 10 by 10.
TEST_F(LoadingTest, ShownSpritesBecomeFinerWithTheScreen) {
  const auto atlas = [](int side) {
    bundles::AtlasContent content;
    // Four bytes per pixel: 16 for a side of 2, 64 for a side of 4.
    content.pictures = {{side, side, std::vector<uint8_t>(size_t(4) * side * side)}};
    content.sprites = {{"left", 0, 0, 0, side / 2, side, {10, 10}}};
    return bundles::WriteAtlas(content);
  };
  bundles::BundleWriter writer;
  writer.Add("Icons", AssetType::Atlas, atlas(2));
  writer.Add("Icons@large", AssetType::Atlas, atlas(4));
  StoreFile(BundleNames::Atlas("Icons"), writer.Bytes());
  StartGame();
  engine::SpriteRef shown;
  GameFrameEntry::GetModule<AssetbundleModule>()->SynLoadSpriteAtlas(
      "Icons", [&shown](const auto& loaded) { shown = loaded->GetSprite("left"); });
  Frames(3);
  ASSERT_TRUE(shown);
  EXPECT_EQ(shown->texture->Width(), 2);
  engine::Screen::SetSize({3840, 2160});
  Frames(2);
  EXPECT_EQ(shown->texture->Width(), 4);
  EXPECT_EQ(shown->size, engine::Vec2(10, 10));
  engine::Screen::SetSize(engine::Screen::kReference);
  Frames(2);
  EXPECT_EQ(shown->texture->Width(), 2);
}

// The callback gets an empty record although the scene did load, and answers counts only such
// empty ones. Each round reports progress once, with 1, so the second load runs through like the
// first.
TEST_F(LoadingTest, ScenesLoadAnewEachTime) {
  Store(BundleNames::Scene("Levels/Game"), AssetType::Scene, "Game", "<Object name=\"Stage\"/>");
  StartGame();
  std::vector<float> progress;
  int answers = 0;
  for (int round = 1; round <= 2; ++round) {
    ResLoadHelper::LoadScene(
        "Levels/Game", [&](const ResourcesInfoRef& info) { answers += !info; }, false,
        [&](float part) { progress.push_back(part); });
    Frames(4);
    EXPECT_EQ(answers, round);
    EXPECT_EQ(engine::Scenes::ActiveName(), "Game");
  }
  EXPECT_THAT(progress, ElementsAre(1, 1));
}

// Ids are handed out within the call, before an answer comes, and go up by one. The answer brings
// its id along; a missing text would be noted as 0, so equal lists prove that both texts came, and
// in order.
TEST_F(LoadingTest, LoadIdsTellAnswersApart) {
  StoreText("Texts/A");
  StartGame();
  std::vector<int32_t> ids, answered;
  for (int i = 0; i < 2; ++i)
    LoadHelper::LoadAsset<TextAsset>(
        "Texts/A", [&](int32_t id, const auto& text) { answered.push_back(text ? id : 0); },
        [&](int32_t id) { ids.push_back(id); });
  ASSERT_EQ(ids.size(), 2u);
  EXPECT_EQ(ids[1], ids[0] + 1);
  Frames(2);
  EXPECT_EQ(answered, ids);
}

}  // namespace
}  // namespace GameFrame
