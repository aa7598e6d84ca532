/*
 * Packs a small set of files and publishes it into a folder as a web server would give it out. The
 * tests then read back the version record and both lists, and follow the names in them to the
 * contents. Publish returns either the count it was told or the text of the error, so good and bad
 * cases are compared alike. What one call publishes stays for the next within a test, and the
 * order of the calls matters.
 */
#include "pack/publish.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "framework/core/data/json.h"
#include "pack/output.h"
#include "pack/problems.h"
#include "pack/program.h"
#include "resources/bundles/patch_manifest.h"
#include "resources/patch/patch_helper.h"

namespace pack {
namespace {

namespace fs = std::filesystem;

class PublishTest : public testing::Test {
 protected:
  PublishTest() {
    std::string name = (fs::temp_directory_path() / "publish-XXXXXX").string();
    folder_ = mkdtemp(name.data());
    options_ = {folder_ / "packed", folder_ / "www", "https://cdn.example/keylight"};
    // Keeps only the last thing said, which is where Publish finds the count.
    options_.say = [this](const std::string& text) { said_ = text; };
  }
  ~PublishTest() override { fs::remove_all(folder_); }

  // What it tells, or what is wrong.
  std::string Publish(int version, const std::string& tables) {
    // Packs the whole set again each time; only the tables can differ from call to call.
    Output packed(options_.content);
    packed.AddFile("data/config.bundle", tables);
    packed.AddFile("LevelConfig.zip", "notes");
    packed.AddFile("musicpost/moon.png", "moon");
    packed.Finish("Game");
    options_.version = version;
    try {
      pack::Publish(options_);
      // Cuts out what follows the colon: "4 new files" has 11 characters, so this fits counts of
      // one digit.
      return said_.substr(said_.find(": ") + 2, 11);
    } catch (const ContentError& error) {
      return error.what();
    }
  }
  GameFrame::PatchManifest List(const std::string& path) const {
    return GameFrame::PatchManifest(ReadFile(options_.out / path));
  }

  fs::path folder_;
  PublishOptions options_;
  std::string said_;
};

TEST_F(PublishTest, WritesOnlyWhatIsNew) {
  EXPECT_EQ(Publish(2, "tables"), "4 new files");  // the fourth is the list of what bundles need
  // Publishing the same version with the same content again is allowed and writes nothing.
  EXPECT_EQ(Publish(2, "tables"), "0 new files");
  // Only the tables differ from version 2, so the other files aren't written again.
  EXPECT_EQ(Publish(3, "more tables"), "1 new files");

  const auto record = GameFrame::Tools::Json::ToObject<GameFrame::AppVersionInfo>(
      ReadFile(options_.out / "Release/Proj_Pvlo/Linux/com.keylight.game/1.0.0/AppVersionInfo.txt"));
  ASSERT_TRUE(record);
  EXPECT_EQ(record->ResVersion, 3);
  EXPECT_EQ(record->ResURL, "https://cdn.example/keylight/res/");
  EXPECT_EQ(record->PictureLibraryURL, "https://cdn.example/keylight/media/");

  const auto bundles = List("res/3/ABFiles.txt"), media = List("media/AssetFile_Server.db");
  // The tables, the notes and the list of what bundles need. The picture stands in the media list
  // instead.
  EXPECT_EQ(bundles.DicPatchInfo().Count(), 3u);
  EXPECT_EQ(ReadFile(options_.out / "res/3" / bundles.TryGetValue("data/config.bundle")->ObfuscatorName),
            "more tables");
  // The notes weren't new in version 3, yet the name in its list has to lead from res/3 to their
  // content.
  EXPECT_EQ(ReadFile(options_.out / "res/3" / bundles.TryGetValue("LevelConfig.zip")->ObfuscatorName),
            "notes");
  ASSERT_EQ(media.DicPatchInfo().Count(), 1u);
  EXPECT_EQ(ReadFile(options_.out / "media" / media.TryGetValue("musicpost/moon.png")->ObfuscatorName),
            "moon");
}

TEST_F(PublishTest, KeepsVersionsApart) {
  Publish(3, "tables");
  EXPECT_EQ(Publish(3, "other tables"), "Version 3 has been published with other content");
  // The version may not fall below the highest one published, whatever the content.
  EXPECT_EQ(Publish(2, "other tables"), "Players have version 3 already");
  // Version 1 gets its own message although it is below 3 too, so this check goes before the
  // comparison.
  EXPECT_EQ(Publish(1, "tables"), "--version wants 2 or more: 1 is what was shipped");
  options_.url = "cdn.example";
  // Version 4 would be accepted, which leaves the address as the only thing wrong.
  EXPECT_EQ(Publish(4, "tables"), "--url wants http://… or https://…, not 'cdn.example'");
}

}  // namespace
}  // namespace pack
