/*
 * Turns short ABC tunes into Ogg sound with MakeSound, decodes them with the engine's AudioClip
 * and measures length and loudness. The fixture keeps one temporary file per process, which each
 * Make overwrites and the destructor removes.
 */
#include "pack/sounds/sound.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <fstream>

#include "engine/audio/audio_clip.h"
#include "engine/audio/clip_samples.h"

namespace pack {
namespace {

// At 240 quarters a minute a unit note lasts 0.25 s and a bar 1 s, which the loop test counts on.
constexpr const char* kHead = "M:4/4\nL:1/4\nQ:1/4=240\nK:D\n";

class SoundsTest : public testing::Test {
 protected:
  ~SoundsTest() override { std::filesystem::remove(file_); }
  std::string Make(const std::string& wishes, const std::string& notes) {
    std::ofstream(file_) << "X:1\nT:Test\n" << wishes << kHead << notes << "\n";
    return MakeSound(file_);
  }
  static std::shared_ptr<engine::AudioClip> Decode(const std::string& ogg) {
    return engine::AudioClip::Decode(ogg);
  }
  // Of the samples between two moments, 1 is full scale.
  static double Peak(const engine::AudioClip& clip, double from, double to) {
    const engine::ClipSamples& sound = clip.Samples();
    int peak = 0;
    // Frames run from the first moment up to, not including, the second. Channels lie interleaved,
    // and only the first one, in the first page, is measured.
    for (auto i = std::lround(from * sound.sampleRate); i < std::lround(to * sound.sampleRate); ++i)
      peak = std::max(peak, std::abs(int{sound.pages[0].samples[i * sound.channels]}));
    return peak / 32768.0;
  }
  const std::filesystem::path file_ =
      std::filesystem::temp_directory_path() / ("sound-" + std::to_string(getpid()) + ".abc");
};

TEST_F(SoundsTest, IsAsLoudAndAsLongAsItsTextSaysAndTheSameEachTime) {
  const std::string made = Make("% length: 700\n% peak: -12\n% air: 200 300 800 2000 0.5 0.5\n", "d'");
  const auto clip = Decode(made);
  ASSERT_NE(clip, nullptr);
  EXPECT_NEAR(clip->LengthSeconds(), 0.7, 0.001);
  // -12 dB is 10^(-0.6), about 0.251 of full scale.
  EXPECT_NEAR(Peak(*clip, 0, 0.7), std::pow(10, -12 / 20.0), 0.02);
  EXPECT_LT(Peak(*clip, 0.69, 0.7), 0.002);
  EXPECT_EQ(Make("% length: 700\n% peak: -12\n% air: 200 300 800 2000 0.5 0.5\n", "d'"), made);
}

TEST_F(SoundsTest, ALoopEndsWithItsLastBarAndRingsOnAtItsStart) {
  // z3 rests for 0.75 s before d sounds for the last 0.25 s. The start is silent unless the loop
  // carries the ringing over its end.
  const auto once = Decode(Make("% length: 1000\n", "z3d|")), loop = Decode(Make("% loop: yes\n", "z3d|"));
  EXPECT_NEAR(loop->LengthSeconds(), 1, 1e-4);
  EXPECT_LT(Peak(*once, 0, 0.5), 0.002);
  EXPECT_GT(Peak(*loop, 0, 0.1), 0.02);
}

TEST_F(SoundsTest, NamesTheLineOfAFaultyWish) {
  try {
    Make("% air: 200 300\n", "d");
    FAIL();
  } catch (const std::runtime_error& error) {
    EXPECT_THAT(error.what(), testing::HasSubstr(file_.string() + ":3"));
  }
}

}  // namespace
}  // namespace pack
