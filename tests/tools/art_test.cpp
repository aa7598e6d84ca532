/*
 * Checks three parts of the packing: how sprites are laid out in an atlas, how clear pixels get
 * their colour, and when bundles are made anew. The atlas is drawn from the real art in the
 * content folder, written out and read back with the game's own reader, so both sides of the
 * format are tested together. The fixture gives each test a fresh temporary folder, which the
 * atlas and the bundles are written to.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <tuple>

#include "pack/art/atlas.h"
#include "pack/art/raster.h"
#include "pack/output.h"
#include "pack/problems.h"
#include "pack/program.h"
#include "resources/bundles/atlas_file.h"
#include "resources/bundles/bundle_names.h"

namespace pack {
namespace {

namespace fs = std::filesystem;
using engine::Pixels;

const fs::path kContent = fs::path(KEYLIGHT_TEST_DATA) / "../../content";

class Art : public testing::Test {
 protected:
  void SetUp() override {
    std::string name = (fs::temp_directory_path() / "art-XXXXXX").string();
    // mkdtemp replaces the X's in place, so it needs a string that can be written to.
    folder_ = mkdtemp(name.data());
  }
  void TearDown() override { fs::remove_all(folder_); }
  fs::path folder_;
};

TEST_F(Art, SpritesKeepTheirDistanceAndTheirEdges) {
  const Kit kit(kContent / "art");
  const AtlasPlan plan{"Test",
                       {{"dot", "dot", 2, 1, 0},
                        {"same", "dot", 2, 1, 0},
                        {"card", "card", 2, 1, 0},
                        {"small", "cover_moon", 0.25, 0.25, 0.14},
                        {"apart", "cover_moon", 0.5, 0.5, 0, 1}}};
  std::string error;
  const auto atlas = bundles::ReadAtlas(BuildAtlas(kit, plan, folder_), error);
  ASSERT_TRUE(atlas) << error;
  ASSERT_EQ(atlas->sprites.size(), 5u);
  EXPECT_EQ(atlas->sprites[4].picture, 1);
  // The second picture is exactly as wide as its sprite: one that stands apart gets no edge around
  // it.
  EXPECT_EQ(atlas->pictures.at(1).width, atlas->sprites[4].width);
  // The names are references to the sprites, as tie copies nothing.
  const auto& [dot, same, card, small] =
      std::tie(atlas->sprites[0], atlas->sprites[1], atlas->sprites[2], atlas->sprites[3]);
  EXPECT_EQ(std::pair(dot.x, dot.y), std::pair(same.x, same.y));  // equal pixels stand there once
  EXPECT_EQ(card.width, 192);
  EXPECT_EQ(card.size, engine::Vec2(96, 96));
  EXPECT_EQ(card.border, engine::Vec4(36, 36, 36, 36));
  const Pixels& sheet = atlas->pictures[0];
  // Pixels lie row by row with four bytes each. This reads the first picture, so it fits only
  // sprites that stand there.
  auto pixel = [&](int x, int y) { return &sheet.rgba[(size_t(y) * sheet.width + x) * 4]; };
  // The column left of the card has to repeat its first column at the top, further down and in the
  // last row, so that smooth scaling mixes in no neighbour.
  for (int y : {0, 60, card.height - 1})  // the edge goes on beyond the sprite
    for (int i = 0; i < 4; ++i) EXPECT_EQ(pixel(card.x - 1, card.y + y)[i], pixel(card.x, card.y + y)[i]);
  EXPECT_EQ(pixel(small.x, small.y)[3], 0);  // covers have round corners
  EXPECT_EQ(pixel(small.x + 64, small.y + 64)[3], 255);
}

TEST_F(Art, ClearPixelsTakeTheNearestColour) {
  // Everything is clear at first. Then the first pixel becomes solid red and the last one
  // half-clear blue.
  Pixels pixels{8, 4, std::vector<uint8_t>(8 * 4 * 4)};
  const uint8_t red[] = {200, 0, 0, 255}, blue[] = {0, 0, 100, 128};
  std::copy(red, red + 4, pixels.rgba.begin());
  std::copy(blue, blue + 4, pixels.rgba.end() - 4);
  SpreadColours(pixels);
  // The second pixel takes the red but keeps its alpha of 0, so it stays invisible. Next to the
  // blue one it is the same: the colour spreads, the alpha of 128 doesn't.
  EXPECT_EQ(std::vector<uint8_t>(pixels.rgba.begin() + 4, pixels.rgba.begin() + 8),
            (std::vector<uint8_t>{200, 0, 0, 0}));
  EXPECT_EQ(std::vector<uint8_t>(pixels.rgba.end() - 8, pixels.rgba.end() - 4),
            (std::vector<uint8_t>{0, 0, 100, 0}));
}

TEST_F(Art, OnlyWhatChangedIsPackedAnew) {
  int made = 0;
  // The key also serves as the bundle's text, so a new key means new content. The result is the
  // finished list, which the runs are compared by.
  auto pack = [&](const std::string& key, bool second) {
    Output out(folder_);
    auto make = [&] {
      ++made;
      bundles::BundleWriter writer;
      writer.Add("a", bundles::AssetType::Text, key);
      return writer;
    };
    out.AddBundle("one.bundle", key, make);
    if (second) out.AddBundle("two.bundle", "fixed", make, {"one.bundle"});
    // A name can be used once in a run. The counts below also show that the refused call makes
    // nothing.
    EXPECT_THROW(out.AddBundle("one.bundle", key, make), ContentError);
    out.Finish("Game");
    return ReadFile(folder_ / "ABFiles.txt");
  };
  const fs::path two = folder_ / "System" / bundles::BundleNames::StoredName("two.bundle");
  const std::string first = pack("1", true);
  // One for each bundle. The same run again leaves the count at 2, as both are taken from the
  // folder.
  EXPECT_EQ(made, 2);
  EXPECT_EQ(pack("1", true), first);
  EXPECT_EQ(made, 2);
  fs::remove(two);
  pack("2", true);
  // Both are made again for different reasons: the first has a new key, the second has its old key
  // but its file is gone.
  EXPECT_EQ(made, 4);
  EXPECT_TRUE(fs::exists(two));
  pack("2", false);  // what nobody packs any more goes
  EXPECT_FALSE(fs::exists(two));
  // The list depends on what is packed and not on what was there in between.
  EXPECT_EQ(pack("1", true), first);
}

}  // namespace
}  // namespace pack
