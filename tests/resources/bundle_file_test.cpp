/*
 * Checks that bundles and atlases give back what was written, that damaged bytes never lead to
 * reads out of bounds, and that bundle names follow their patterns. A bundle goes from
 * BundleWriter through Store into a file that BundleFile opens, while an atlas stays in memory
 * between WriteAtlas and ReadAtlas. The damage tests start from sound bytes and either cut them
 * short or change a single byte.
 */
#include "resources/bundles/bundle_file.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "resources/bundles/atlas_file.h"
#include "resources/bundles/bundle_names.h"

namespace bundles {
namespace {

// The process id in the folder's name keeps test runs at the same time apart. Store writes to the
// same path each time, so a new call replaces the file of the last one.
class BundleFileTest : public testing::Test {
 protected:
  BundleFileTest() { std::filesystem::create_directories(folder_); }
  ~BundleFileTest() override { std::filesystem::remove_all(folder_); }

  std::string Store(std::string_view bytes) {
    const std::string path = folder_ + "/bundle";
    std::ofstream(path, std::ios::binary) << bytes;
    return path;
  }

  const std::string folder_ = testing::TempDir() + "bundle_file_" + std::to_string(getpid());
};

BundleWriter TwoAssets() {
  BundleWriter writer;
  writer.Add("Songs", AssetType::Text, "[{\"id\":1}]");
  // The length is given because the content begins with a zero byte, at which a plain C string
  // would end.
  writer.Add("Noise", AssetType::Raw, std::string("\0\xff\n", 3));
  return writer;
}

TEST_F(BundleFileTest, GivesBackWhatWasWritten) {
  const std::string bytes = TwoAssets().Bytes();
  // Writing the same assets twice has to give the same bytes.
  EXPECT_EQ(bytes, TwoAssets().Bytes());
  // The start tells where the bundle begins in its file. With 0 the leading bytes are cut off
  // before storing; with kLeadingBytes they stay in front. Both files must read alike.
  for (const uint64_t start : {uint64_t(0), kLeadingBytes}) {
    std::string error;
    const auto bundle = BundleFile::Open(Store(bytes.substr(kLeadingBytes - start)), start, error);
    ASSERT_TRUE(bundle) << error;
    ASSERT_EQ(bundle->Assets().size(), 2u);
    EXPECT_EQ(bundle->Assets()[0].name, "Songs");
    EXPECT_EQ(bundle->Read(*bundle->Find("songs"), error), "[{\"id\":1}]");
    EXPECT_EQ(bundle->Read(*bundle->Find("NOISE"), error), std::string("\0\xff\n", 3));
    EXPECT_FALSE(bundle->Find("Song"));
  }
}

TEST_F(BundleFileTest, RefusesASecondAssetOfTheSameName) {
  BundleWriter writer = TwoAssets();
  // Names are compared without regard to case, as in Find, so this one would clash with "Songs".
  EXPECT_THROW(writer.Add("sONGS", AssetType::Text, ""), std::invalid_argument);
}

// Whatever a damaged file says, nothing outside of it is read and an error names the reason.
TEST_F(BundleFileTest, SurvivesDamage) {
  const std::string whole = TwoAssets().Bytes();
  // A file may be refused, but then with a reason. If it opens, each asset it lists must be
  // readable and no larger than the file. Changed content alone may pass unnoticed.
  const auto readAll = [this](const std::string& bytes) {
    std::string error;
    const auto bundle = BundleFile::Open(Store(bytes), kLeadingBytes, error);
    if (!bundle) {
      EXPECT_NE(error, "");
      return;
    }
    for (const auto& asset : bundle->Assets()) {
      const auto content = bundle->Read(asset, error);
      ASSERT_TRUE(content) << error;
      EXPECT_LE(content->size(), bytes.size());
    }
  };
  // The shortest of these files end before the place where Open is told to begin.
  for (size_t length = 0; length < whole.size(); ++length) readAll(whole.substr(0, length));
  for (size_t at = kLeadingBytes; at < whole.size(); ++at) {
    for (const char damage : {'\0', '\x7f', '\xff', '9'}) {
      std::string bytes = whole;
      bytes[at] = damage;
      readAll(bytes);
    }
  }
  std::string error;
  // readAll would also accept a file that opens, so the loss of only the last byte is checked here
  // to be a refusal.
  EXPECT_FALSE(BundleFile::Open(Store(whole.substr(0, whole.size() - 1)), kLeadingBytes, error));
  EXPECT_FALSE(BundleFile::Open(folder_ + "/none", kLeadingBytes, error));
}

AtlasContent TwoSprites() {
  AtlasContent atlas;
  engine::Pixels picture{4, 2, {}};
  // Four bytes for each of 4 x 2 pixels, so the values run from 0 to 31 and a shifted byte would
  // show.
  for (int i = 0; i < 4 * 4 * 2; ++i) picture.rgba.push_back(static_cast<uint8_t>(i));
  atlas.pictures = {picture, {1, 1, {1, 2, 3, 4}}};
  // The window starts at x = 1 and is 3 wide, so it just reaches the edge of its picture, which is
  // 4 wide.
  atlas.sprites = {{"window", 0, 1, 0, 3, 2, {30, 20}, {8, 7, 6, 5}, 4, 48}, {"dot", 1, 0, 0, 1, 1, {1, 1}}};
  return atlas;
}

TEST(AtlasFileTest, GivesBackPicturesAndSprites) {
  std::string error;
  const auto atlas = ReadAtlas(WriteAtlas(TwoSprites()), error);
  ASSERT_TRUE(atlas) << error;
  ASSERT_EQ(atlas->pictures.size(), 2u);
  EXPECT_EQ(atlas->pictures[0].rgba, TwoSprites().pictures[0].rgba);
  EXPECT_EQ(atlas->pictures[0].width, 4);
  ASSERT_EQ(atlas->sprites.size(), 2u);
  const AtlasSprite& window = atlas->sprites[0];
  EXPECT_EQ(window.name, "window");
  EXPECT_EQ(window.x, 1);
  EXPECT_EQ(window.size, engine::Vec2(30, 20));
  EXPECT_EQ(window.border, engine::Vec4(8, 7, 6, 5));
  EXPECT_EQ(window.scaleHeight, 48);
}

TEST(AtlasFileTest, RefusesSpritesOutsideOfTheirPicture) {
  AtlasContent atlas = TwoSprites();
  // Now 2 + 3 = 5 goes beyond the width of 4.
  atlas.sprites[0].x = 2;
  EXPECT_THROW(WriteAtlas(atlas), std::invalid_argument);
}

TEST(AtlasFileTest, SurvivesDamage) {
  const std::string whole = WriteAtlas(TwoSprites());
  std::string error;
  for (size_t length = 0; length < whole.size(); ++length)
    EXPECT_FALSE(ReadAtlas(whole.substr(0, length), error)) << length;
  for (size_t at = 0; at < whole.size(); ++at) {
    for (const char damage : {'\0', '\x7f', '\xff', '9'}) {
      std::string bytes = whole;
      bytes[at] = damage;
      const auto atlas = ReadAtlas(bytes, error);
      // A changed byte may lead to a refusal or to another valid atlas; only the latter has bounds
      // to check.
      if (!atlas) continue;
      for (const AtlasSprite& sprite : atlas->sprites) {
        // An index without a picture makes at() throw, which fails the test.
        const engine::Pixels& picture = atlas->pictures.at(sprite.picture);
        EXPECT_LE(sprite.x + sprite.width, picture.width);
        EXPECT_EQ(picture.rgba.size(), size_t(4) * picture.width * picture.height);
      }
    }
  }
}

TEST(BundleNamesTest, FollowTheirRules) {
  EXPECT_EQ(BundleNames::Prefab("UI/MainMenu/HomeUI"), "ui/mainmenu/homeui.prefab.bundle");
  EXPECT_EQ(BundleNames::Scene("Levels/Game"), "scene/levels/game.scene.bundle");
  EXPECT_EQ(BundleNames::Atlas("PublicBtn"), "uiatlas/publicbtn.spriteatlas.bundle");
  EXPECT_EQ(BundleNames::Texture("Bg/Lake"), "textures/bg/lake.png.bundle");
  EXPECT_EQ(BundleNames::Asset("data/config"), "data/config.bundle");
  EXPECT_EQ(BundleNames::Last("Common"), "Common");
  // The folder is dropped in both cases; the two differ only in names with several dots, where
  // "b.c.mp3" gives "b" and "b.c.png" gives "b.c".
  EXPECT_EQ(BundleNames::StemToFirstDot("Sound/b.c.mp3"), "b");
  EXPECT_EQ(BundleNames::StemToLastDot("a/b.c.png"), "b.c");
}

}  // namespace
}  // namespace bundles
