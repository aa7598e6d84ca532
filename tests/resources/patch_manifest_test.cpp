/*
 * Checks the text form of PatchManifest: a header line, then one line for each bundle with its
 * fields between bars, read strictly and written back unchanged.
 */
#include "resources/bundles/patch_manifest.h"

#include <gtest/gtest.h>

#include "framework/core/text/game_frame_exception.h"

namespace GameFrame {
namespace {

// The fourth header field turns IsEncrypAB on. An element with four fields takes the header's
// version 3, one with five brings its own, and "six" with six fields falls back to 3. Shorter
// lines are skipped, and the largest 64-bit size still fits.
TEST(PatchManifestTest, ReadsHeaderAndElements) {
  const PatchManifest manifest(
      "3|2027-01|1|1\n"
      "four|a.dat|aa|120\n"
      "five|b.dat|bb|18446744073709551615|7\n"
      "six|sub/c.dat|cc|1|7|9\n"
      "short|d.dat|dd\n"
      "\n");
  EXPECT_TRUE(manifest.IsEncrypAB);
  EXPECT_EQ(manifest.ResourceVersion, 3);
  EXPECT_EQ(manifest.ResourceVersionData, "2027-01");
  ASSERT_EQ(manifest.DicPatchInfo().Count(), 3u);
  EXPECT_EQ(manifest.TryGetValue("four")->Version, 3);
  EXPECT_EQ(manifest.TryGetValue("five")->Version, 7);
  EXPECT_EQ(manifest.TryGetValue("five")->Size, 18446744073709551615u);
  EXPECT_EQ(manifest.TryGetValue("six")->Version, 3);
  EXPECT_FALSE(manifest.ContainsByBundleName("Four"));

  EXPECT_FALSE(PatchManifest("3|x").IsEncrypAB);
  EXPECT_FALSE(PatchManifest("3|x|1").IsEncrypAB);
  EXPECT_EQ(PatchManifest("").ResourceVersion, 0);
}

// Numbers must be readable and in range, a name may come only once, and the file must stay inside
// its folder: "sub/c.dat" is accepted above, while "b/../../x" climbs out.
TEST(PatchManifestTest, RefusesDamagedTextAndForeignPlaces) {
  for (const char* text : {"x|data", "3", "99999999999|x", "3|x\na|a.dat|m|many", "3|x\na|a.dat|m|1|new",
                           "3|x\na|a.dat|m|1\na|b.dat|m|1", "3|x\na|../x|m|1", "3|x\na|/etc/x|m|1",
                           "3|x\na|b/../../x|m|1", "3|x\na|c:\\x|m|1", "3|x\na||m|1"})
    EXPECT_THROW(PatchManifest{text}, GameFrameException) << text;
}

// 1 means that the element is newer or unknown here, 0 the same version, 2 older. The digest
// comparison ignores the version but not upper and lower case.
TEST(PatchManifestTest, ComparesVersionsAndDigests) {
  const PatchManifest manifest("1|x\nsong|s.dat|abc|10|4");
  const auto element = [](int32_t version) { return PatchElement{"song", "s.dat", "abc", 10, version}; };
  EXPECT_EQ(manifest.CheckVer(element(5)), 1);
  EXPECT_EQ(manifest.CheckVer(element(4)), 0);
  EXPECT_EQ(manifest.CheckVer(element(3)), 2);
  EXPECT_EQ(manifest.CheckVer({"other", "o.dat", "abc", 10, 1}), 1);
  EXPECT_TRUE(manifest.ContainsByMD5(element(9)));
  EXPECT_FALSE(manifest.ContainsByMD5({"song", "s.dat", "ABC", 10, 4}));
}

TEST(PatchManifestTest, ReadsItsOwnText) {
  PatchManifest manifest(7, "2027-01", true);
  manifest.Add({"ui/home.prefab.bundle", "0a.dat", "ff", 32, 5});
  const PatchManifest again(manifest.GetText());
  EXPECT_EQ(again.GetText(), "7|2027-01|1|1\nui/home.prefab.bundle|0a.dat|ff|32|5\n");
}

}  // namespace
}  // namespace GameFrame
