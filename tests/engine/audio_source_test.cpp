/*
 * Checks how a source plays its clip by rendering sound and comparing it with the sine it was made
 * from. SineClip writes a file and loads it, Hear pulls a stretch through the offline device, and
 * WorstError or the measure helpers judge the result. Positions are asked for both before and
 * after a pull, since a command must show in the answers at once. CardDevice stands in where a
 * planned start has to be on time although rendering doesn't wait for the decoder.
 */
#include "engine/audio/audio_source.h"

#include <unistd.h>

#include <gtest/gtest.h>
#include <sndfile.h>

#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <numbers>
#include <thread>

#include "audio_measure.h"
#include "engine/audio/audio_clip.h"
#include "engine/audio/mixer.h"
#include "engine/audio/offline_device.h"

namespace engine {
namespace {

using measure::Sound;

// The amplitude of 0.5 is the base of the levels expected in the tests below.
double Sine(double hertz, double seconds) {
  return 0.5 * std::sin(2 * std::numbers::pi * hertz * seconds);
}

// A sine written in the given format and read back as a clip.
std::shared_ptr<AudioClip> SineClip(double hertz, double seconds, int rate = 48000,
                                    int format = SF_FORMAT_WAV | SF_FORMAT_PCM_16, int channels = 1) {
  // The name needs no extension, because the format in `info` tells libsndfile what to write.
  std::string path = testing::TempDir() + std::to_string(getpid()) + "keylight_sine";
  SF_INFO info{};
  info.samplerate = rate;
  info.channels = channels;
  info.format = format;
  SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
  EXPECT_TRUE(file) << sf_strerror(nullptr);
  std::vector<float> samples;
  for (int i = 0; i < std::lround(seconds * rate); ++i) {
    for (int c = 0; c < channels; ++c) samples.push_back(static_cast<float>(Sine(hertz, double(i) / rate)));
  }
  // This call counts frames, not floats: 20 seconds of stereo at 44100 are 1764000 floats but
  // 882000 frames.
  sf_writef_float(file, samples.data(), static_cast<sf_count_t>(samples.size()) / channels);
  // Must come before the loading, since closing is what completes the file.
  sf_close(file);
  std::string error;
  auto clip = AudioClip::Load(path, &error);
  EXPECT_TRUE(clip) << error;
  // From here on the clip has to play without its file.
  std::filesystem::remove(path);
  return clip;
}

// The greatest distance from the sine that should be heard, which begins `offset` seconds into its wave.
double WorstError(const Sound& sound, double hertz, double offset) {
  double worst = 0;
  for (std::size_t i = 0; i < sound.size(); ++i) {
    // The integer division gives both channels of a frame the same time: samples 6 and 7 belong to
    // frame 3.
    double wanted = Sine(hertz, offset + static_cast<double>(i / 2) / measure::kRate);
    worst = std::fmax(worst, std::fabs(sound[i] - wanted));
  }
  return worst;
}

class SourceTest : public testing::Test {
 protected:
  // Rounded, not cut off: 0.0047 seconds are 225.6 frames and become 226.
  Sound Hear(double seconds) { return device_.Pull(static_cast<int>(std::lround(seconds * measure::kRate))); }

  // Declared before source_, which is constructed from it.
  OfflineAudioDevice device_;
  AudioSource source_{device_};
};

TEST_F(SourceTest, ALoopHasNoGapAtAnySampleRate) {
  for (int rate : {48000, 44100, 22050}) {
    // At 100 Hz 0.24 seconds hold 24 whole waves, so the end joins the beginning smoothly and any
    // error at the seam comes from the player.
    source_.SetClip(SineClip(100, 0.24, rate));
    source_.SetLoop(true);
    source_.Play();
    EXPECT_LT(WorstError(measure::Part(Hear(1.6), 0.01, 1.6), 100, 0.01), 0.001) << rate;
    EXPECT_TRUE(source_.IsPlaying());
    // 1.6 seconds are six rounds of 0.24 and 0.16 of the seventh.
    EXPECT_NEAR(source_.Position(), 0.16, 0.002);
  }
}

TEST_F(SourceTest, PauseKeepsThePlaceAndResumeGoesOnThere) {
  source_.SetClip(SineClip(100, 2));
  source_.Play();
  Hear(0.512);
  source_.Pause();
  EXPECT_FALSE(source_.IsPlaying());
  Sound pause = Hear(0.512);
  // The first 10 ms aren't judged, which leaves room for a fade; after that the silence must be
  // exact.
  EXPECT_EQ(measure::Peak(measure::Part(pause, 0.01, 0.5)), 0);
  EXPECT_NEAR(source_.Position(), 0.512, 1e-9);

  source_.Resume();
  EXPECT_TRUE(source_.IsPlaying());
  Sound on = Hear(0.512);
  // The wave must go on where the pause cut it: 0.512 heard before, and 0.005 skipped here.
  EXPECT_LT(WorstError(measure::Part(on, 0.005, 0.5), 100, 0.512 + 0.005), 0.001);
  source_.Stop();
  source_.Resume();
  EXPECT_FALSE(source_.IsPlaying()) << "only a pause can be resumed";
  EXPECT_EQ(source_.Position(), 0);
}

TEST_F(SourceTest, AnswersHoldBeforeAndAfterTheCallback) {
  source_.SetClip(SineClip(100, 1));
  source_.SetPosition(0.6);
  source_.Play();
  EXPECT_TRUE(source_.IsPlaying());
  // No sound has been pulled yet, so this answer can't come from what was rendered.
  EXPECT_DOUBLE_EQ(source_.Position(), 0.6);
  Hear(0.192);
  EXPECT_NEAR(source_.Position(), 0.792, 1e-9);
  source_.SetPosition(0.2);
  EXPECT_DOUBLE_EQ(source_.Position(), 0.2);
  EXPECT_TRUE(source_.IsPlaying());

  // From 0.2 there are only 0.8 seconds left, and the position must stop at the clip's length of
  // 1.
  Hear(0.9);  // past its end
  EXPECT_FALSE(source_.IsPlaying());
  EXPECT_DOUBLE_EQ(source_.Position(), 1);
  source_.Play();
  EXPECT_DOUBLE_EQ(source_.Position(), 0) << "a clip at its end starts again";
  Hear(0.064);
  EXPECT_NEAR(source_.Position(), 0.064, 1e-9);
  source_.SetClip(nullptr);
  EXPECT_FALSE(source_.IsPlaying());
  source_.Play();
  EXPECT_FALSE(source_.IsPlaying());
}

TEST_F(SourceTest, NoTransportCommandClicks) {
  source_.SetClip(SineClip(50, 3));
  source_.SetLoop(true);
  Sound all;
  auto hear = [&](double seconds) {
    Sound part = Hear(seconds);
    all.insert(all.end(), part.begin(), part.end());
  };
  source_.Play();
  // At 50 Hz this is 0.235 of a wave, close to the crest, where a hard cut would make a step of
  // almost 0.5. The jump to 1.005 below lands on a crest as well.
  hear(0.0047);
  source_.Pause();
  hear(0.1);
  source_.Resume();
  hear(0.1);
  source_.SetPosition(1.005);
  hear(0.1);
  source_.SetVolume(0.2f);
  hear(0.1);
  source_.Stop();
  hear(0.1);
  double steepest = 0;
  // Two samples back is the same channel one frame earlier.
  for (std::size_t i = 2; i < all.size(); ++i) steepest = std::fmax(steepest, std::fabs(all[i] - all[i - 2]));
  EXPECT_LT(steepest, 0.02);  // the sine's own steepest step is 0.0033, a click's up to 0.5
}

TEST_F(SourceTest, VolumeMuteMasterAndPlace) {
  source_.SetClip(SineClip(1000, 1));
  source_.SetLoop(true);
  source_.Play();
  auto levels = [&] {
    // Heard but not measured, to let the last change settle.
    Hear(0.05);
    Sound sound = Hear(0.1);
    double left = 0, right = 0;
    for (std::size_t i = 0; i < sound.size(); i += 2) {
      left = std::fmax(left, std::fabs(sound[i]));
      right = std::fmax(right, std::fabs(sound[i + 1]));
    }
    return std::pair(left, right);
  };
  source_.SetVolume(0.5f);
  EXPECT_NEAR(levels().first, 0.25, 0.002);
  device_.SetMasterVolume(0.5f);
  // 0.5 of the sine, times 0.5 of the source, times 0.5 of the master.
  EXPECT_NEAR(levels().second, 0.125, 0.002);
  device_.SetMasterVolume(1);
  source_.SetMute(true);
  EXPECT_EQ(levels().first, 0);
  source_.SetMute(false);
  source_.SetPlace(4, 0, 0);
  EXPECT_NEAR(levels().first, 0.25, 0.002) << "flat sounds have no place";
  source_.SetSpatialBlend(1);
  EXPECT_NEAR(levels().first, 0, 0.002);
  // Four units to the right, the left channel falls silent and the right one is divided by the
  // distance: 0.25 / 4 = 0.0625.
  EXPECT_NEAR(levels().second, 0.25 / 4, 0.002);
}

TEST_F(SourceTest, SourcesAndClipsMayGoWhileTheyPlay) {
  auto other = std::make_unique<AudioSource>(device_);
  other->SetClip(SineClip(100, 1));
  other->Play();
  source_.SetClip(SineClip(100, 1));
  source_.Play();
  Hear(0.1);
  // One source is destroyed while it sounds and the other gets a new clip without a new Play; both
  // must then be silent.
  other.reset();
  source_.SetClip(SineClip(200, 1));
  device_.Update();
  Hear(0.01);
  EXPECT_EQ(measure::Peak(Hear(0.1)), 0);

  // The test keeps no hold on this clip. Its peak is 0.5 times 0.5, and after its 0.1 seconds
  // nothing may follow.
  device_.PlayOnce(SineClip(100, 0.1), 0.5f);
  device_.Update();
  EXPECT_NEAR(measure::Peak(Hear(0.1)), 0.25, 0.01);
  device_.Update();
  EXPECT_LT(measure::Peak(measure::Part(Hear(0.1), 0.01, 0.1)), 0.001);
}

TEST_F(SourceTest, MoreCommandsThanTheQueueHoldsArriveInOrder) {
  source_.SetClip(SineClip(100, 2));
  // The last of these 10001 jumps goes to 1.0. Were it lost, or overtaken by the Play after it,
  // the position at the end would be wrong.
  for (int i = 0; i <= 10000; ++i) source_.SetPosition(i / 10000.0);
  source_.Play();
  // Five pulls of 2 ms make 10 ms, so the position can't get beyond 1.01.
  for (int i = 0; i < 5; ++i) {
    device_.Update();
    Hear(0.002);
  }
  EXPECT_TRUE(source_.IsPlaying());
  EXPECT_GT(source_.Position(), 1);
  EXPECT_LT(source_.Position(), 1.011);
}

TEST_F(SourceTest, RecordingsOfAllKindsAreReadWithTheirLength) {
  struct Case {
    const char* name;
    int format;
    int rate;
    double lengthError;
  };
  // WAV and Vorbis must give the exact length; MP3 is coded in whole blocks with padding, hence
  // its allowance.
  for (const Case& c : {Case{"wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 44100, 0},
                        Case{"ogg", SF_FORMAT_OGG | SF_FORMAT_VORBIS, 44100, 0},
                        Case{"mp3", SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III, 44100, 0.06}}) {
    auto clip = SineClip(440, 20, c.rate, c.format, 2);
    ASSERT_TRUE(clip) << c.name;
    EXPECT_NEAR(clip->LengthSeconds(), 20, c.lengthError + 1e-9) << c.name;
    source_.SetClip(clip);
    source_.SetPosition(19);  // the decoder has hardly begun
    source_.Play();
    EXPECT_NEAR(measure::Strength(Hear(0.5), 440), 0.5, 0.03) << c.name;
    EXPECT_NEAR(source_.Position(), 19.5, 0.002) << c.name;
  }
}

// A sound card, which waits for no decoder.
class CardDevice : public AudioDevice {
 public:
  CardDevice() : AudioDevice(48000, 256) {}
  double PlayedSeconds() override { return played_ / 48000.0; }
  // Renders at once, in the caller's thread, and moves the clock by just as many frames, so a test
  // decides how far the card has got.
  void Play(int frames) {
    std::vector<float> sound(2 * frames);
    GetMixer()->Render(sound.data(), frames);
    played_ += frames;
  }

 private:
  int played_ = 0;
};

TEST(AudioSource, APlannedOneBeginsAndStaysOnTimeWhateverItsDecoderDoes) {
  CardDevice device;
  AudioSource source(device);
  source.SetClip(SineClip(100, 20));
  // The places lie forwards and then backwards from each other, so the decoder has to jump both
  // ways.
  for (const double from : {0.25, 15.0, 3.0}) {
    for (const double inMs : {20.0, 33.3, 140.6}) {
      device.Play(1037);  // off the borders of blocks
      device.Update();
      source.Pause();
      source.SetPosition(from);
      source.Play(inMs);
      // 10 ms, less than the shortest wait of 20, so the position must not have moved yet.
      device.Play(480);
      EXPECT_EQ(source.Position(), from);
      device.Play(24000);
      // 480 and 24000 frames are 0.51 seconds, of which the wait is not played: with 33.3 ms the
      // source stands 0.4767 after `from`.
      EXPECT_NEAR(source.Position(), from + 0.51 - inMs / 1000, 0.0014) << from << ", " << inMs;
    }
  }
}

TEST(AudioSource, APlannedOneThatIsToldTooLateJoinsIn) {
  CardDevice device;
  AudioSource source(device);
  source.SetClip(SineClip(100, 3));
  device.Play(1037);
  device.Update();
  device.Play(9600);  // while the game is busy
  // The 50 ms count from the last Update, 200 ms ago, so the start was missed by 150. With the 100
  // ms played next the source must be at 0.25, as if it had begun on time.
  source.Play(50);
  device.Play(4800);
  EXPECT_NEAR(source.Position(), 0.25, 0.0014);
}

TEST(AudioSource, MayOutliveItsDevice) {
  auto device = std::make_unique<OfflineAudioDevice>();
  AudioSource source(*device);
  source.SetClip(SineClip(100, 1));
  source.Play();
  device->Pull(480);
  device.reset();
  // Nothing is measured from here on; the calls only have to work without the device.
  source.Stop();
  source.SetClip(SineClip(200, 1));
  source.Play();
}

TEST(AudioClip, FilesThatAreNoRecordingsAreRefused) {
  std::string error;
  // The third text is given its length of 12, because its zero bytes would otherwise end it after
  // "RIFF".
  for (const std::string& bytes :
       {std::string(), std::string("not a sound"), std::string("RIFF\0\0\0\0WAVE", 12)}) {
    // Emptied in each round, so that the message must come from this very call.
    error.clear();
    EXPECT_FALSE(AudioClip::Decode(bytes, &error));
    EXPECT_FALSE(error.empty());
  }
  EXPECT_FALSE(AudioClip::Load("/nowhere/none.ogg", &error));
}

TEST(NullDevice, TimePassesAndSoundsEnd) {
  auto device = AudioDevice::OpenNull();
  AudioSource source(*device);
  source.SetClip(SineClip(100, 0.05));
  source.Play();
  double before = device->PlayedSeconds();
  // Nobody pulls sound here, so real time has to pass. The limit of 1000 rounds, at least 5
  // seconds, ends the test if the clip never does.
  for (int i = 0; i < 1000 && source.IsPlaying(); ++i) {
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
    device->Update();
  }
  EXPECT_FALSE(source.IsPlaying());
  EXPECT_GE(device->PlayedSeconds() - before, 0.05);
}

}  // namespace
}  // namespace engine
