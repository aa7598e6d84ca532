/*
 * Checks the tones a device makes from a sound font by pulling them offline and measuring their
 * pitch, onset and loudness. The fixture loads the font before each test; a tone is then told to
 * the device and heard in what is pulled next. Since tones ring on, PlayAlone first lets older
 * ones fade.
 */
#include "engine/audio/synth.h"

#include <unistd.h>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "audio_measure.h"
#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/offline_device.h"
#include "engine/base/posted_jobs.h"
#include "engine/base/workers.h"

namespace engine {
namespace {

using measure::Sound;

bool LoadFont(AudioDevice& device, const std::string& path) {
  int answers = 0;
  bool ok = false;
  device.Tones().LoadFont(path, [&](bool loaded) {
    ok = loaded;
    ++answers;
  });
  EXPECT_EQ(answers, 0) << "the answer must wait for the next frame";
  // The order matters: the workers must be done before the posted jobs run, or the answer might
  // not be waiting there yet.
  Workers::Finish();
  RunPostedJobs();
  EXPECT_EQ(answers, 1);
  return ok;
}

class SynthTest : public testing::Test {
 protected:
  void SetUp() override { ASSERT_TRUE(LoadFont(device_, measure::kSoundFont)); }

  Sound PlayAlone(int key, float volume, int lengthMs, double seconds) {
    // Five seconds for earlier tones to die away, so that only the new one is measured.
    device_.Pull(5 * 48000);
    EXPECT_TRUE(device_.Tones().PlayTone(ToneKind::Piano, key, volume, lengthMs));
    return device_.Pull(static_cast<int>(seconds * measure::kRate));
  }

  OfflineAudioDevice device_;
};

TEST_F(SynthTest, AScaleWrittenToAFileHasItsPitchesTimesAndLengths) {
  std::string path = testing::TempDir() + std::to_string(getpid()) + "keylight_scale.wav";
  const int scale[] = {60, 62, 64, 65, 67, 69, 71, 72};
  ASSERT_TRUE(device_.RecordTo(path));
  for (int key : scale) {
    device_.Tones().PlayTone(ToneKind::Piano, key, 0.7f, 300);
    // One second for each key, which gives the eight keys their 8 seconds and each tone 700 ms to
    // fade.
    device_.Pull(48000);
  }
  device_.StopRecording();

  auto recording = AudioClip::Load(path);
  ASSERT_TRUE(recording);
  EXPECT_DOUBLE_EQ(recording->LengthSeconds(), 8);
  OfflineAudioDevice player;
  AudioSource source(player);
  source.SetClip(recording);
  source.Play();
  for (int key : scale) {
    Sound tone = player.Pull(48000);
    // The stretch lies within the 300 ms the tone is held. Key searches in steps of 0.05, so 0.11
    // allows about two steps.
    EXPECT_NEAR(measure::Key(measure::Part(tone, 0.03, 0.29), key - 3, key + 3), key, 0.11);
    EXPECT_LT(measure::Onset(tone), 0.005) << key;
    EXPECT_GT(measure::Loudness(measure::Part(tone, 0.25, 0.3)), 0.02) << "let go too early: " << key;
    EXPECT_LT(measure::Loudness(measure::Part(tone, 0.9, 1)), 0.005) << "still held: " << key;
  }
  std::filesystem::remove(path);
}

TEST_F(SynthTest, VolumeIsTheAmplitudeOfTheTone) {
  double full = measure::Loudness(PlayAlone(64, 1, 500, 0.5));
  for (float volume : {0.5f, 0.25f, 0.1f}) {
    double softer = measure::Loudness(PlayAlone(64, volume, 500, 0.5));
    // Divided by the volume, the ratio should be 1 for each of them: half the loudness at 0.5
    // gives 0.5 / 0.5. The tolerance is thus 12 percent of the wanted level, however soft the
    // tone.
    EXPECT_NEAR(softer / full / volume, 1, 0.12) << volume;
  }
}

TEST_F(SynthTest, TenFingersSoundTogetherAndDoNotClip) {
  device_.Pull(37);  // off the border of a block
  const int chord[] = {36, 43, 48, 52, 55, 60, 64, 67, 72, 76};
  for (int key : chord) device_.Tones().PlayTone(ToneKind::Piano, key, 1, 1000);
  Sound sound = device_.Pull(48000);
  EXPECT_LT(measure::Onset(sound), 0.005);
  EXPECT_GT(measure::Peak(sound), 0.6);
  EXPECT_LT(measure::Peak(sound), 1);
  for (int key : chord) {
    double tone = measure::Strength(sound, measure::KeyHertz(key));
    // Half a key higher lies between two piano keys, where no tone was struck; the strength there
    // is the measure for what merely spills over.
    EXPECT_GT(tone, 4 * measure::Strength(sound, measure::KeyHertz(key + 0.5))) << key;
  }
}

TEST_F(SynthTest, AToneEndsByItsOwnLastTouchOnly) {
  // Struck again before the first length is over: the second length counts.
  device_.Tones().PlayTone(ToneKind::Piano, 60, 0.8f, 200);
  device_.Pull(4800);
  device_.Tones().PlayTone(ToneKind::Piano, 60, 0.8f, 1000);
  Sound again = device_.Pull(48000);
  // The first length would have ended 100 ms into this part, the second ends after 1 second, so a
  // tone still heard here follows the second.
  EXPECT_GT(measure::Loudness(measure::Part(again, 0.8, 0.95)), 0.01);

  // Without a length it sounds until it is stopped.
  device_.Tones().PlayTone(ToneKind::Piano, 60, 0.8f);
  // A piano tone fades even while held, so its level is taken late, just before the stop, to make
  // the comparison fair.
  double held = measure::Loudness(measure::Part(device_.Pull(2 * 48000), 1.9, 2));
  device_.Tones().StopTone(ToneKind::Piano, 60);
  EXPECT_LT(measure::Loudness(measure::Part(device_.Pull(48000), 0.4, 0.5)), held / 10);

  for (int key : {50, 57, 62}) device_.Tones().PlayTone(ToneKind::Piano, key, 0.8f);
  device_.Pull(4800);
  device_.Tones().StopAll();
  EXPECT_LT(measure::Loudness(measure::Part(device_.Pull(48000), 0.9, 1)), 0.005);
}

TEST_F(SynthTest, DrumsAreNotPianoTones) {
  device_.Tones().PlayTone(ToneKind::Drums, 42, 1, 0);  // a closed hi-hat: noise, hardly anything low
  Sound hat = device_.Pull(4800);
  EXPECT_GT(measure::Peak(hat), 0.05);
  // As a piano tone key 42 would stand out at about 92.5 Hz.
  EXPECT_LT(measure::Strength(hat, measure::KeyHertz(42)), 0.002);
}

TEST_F(SynthTest, AFontThatCannotBeReadLeavesTheOldOneSounding) {
  EXPECT_FALSE(LoadFont(device_, "/nowhere/none.sf2"));
  // The failed load must have left the first font in use.
  EXPECT_GT(measure::Peak(PlayAlone(60, 1, 100, 0.2)), 0.1);
  EXPECT_TRUE(LoadFont(device_, measure::kSoundFont));
}

TEST(SynthWithoutFont, ToldTonesAreSilent) {
  OfflineAudioDevice device;
  EXPECT_FALSE(device.Tones().PlayTone(ToneKind::Piano, 60, 1, 100));
  EXPECT_FALSE(LoadFont(device, "/nowhere/none.sf2"));
  // Refused as before the failed load, and the pulled sound must be exactly zero, not just soft.
  EXPECT_FALSE(device.Tones().PlayTone(ToneKind::Piano, 60, 1, 100));
  EXPECT_EQ(measure::Peak(device.Pull(4800)), 0);
}

}  // namespace
}  // namespace engine
