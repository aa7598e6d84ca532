/*
 * Plays recordings of one constant volume through an offline device and reads back how loud the
 * mix is, so that fades, sequences, volumes and stops become plain numbers. The fixture takes over
 * the clock, stores two recordings, starts the game and gives the manager its table; a test then
 * starts sounds and moves time on with Listen. Each Listen goes on from where the last one
 * stopped, so the times within a test add up. Meanwhile ended_ counts the AudioPlayEnd messages.
 */
#include <bit>
#include <cmath>
#include <cstring>

#include "engine/audio/offline_device.h"
#include "engine/base/clock.h"
#include "framework/audio/audio_manager.h"
#include "framework/audio/scene_audio_manager.h"
#include "framework/audio/ui_audio_manager.h"
#include "framework/core/events/msg_dispatcher.h"
#include "framework/core/modules/update_manager.h"
#include "framework/core/storage/global_data.h"
#include "windows.h"

namespace {

using GameFrame::AudioActionType;
using GameFrame::AudioCompositeType;
using GameFrame::AudioData;
using GameFrame::AudioManager;
using GameFrame::UIAudioManager;
using GameFrame::VoiceType;

// A power of two, so it is exact in binary, and 48000 / 64 gives 750 for each pull with nothing
// cut off by the cast.
constexpr double kFrame = 1.0 / 64;
constexpr float kLoud = 0.2f;  // several together stay below the limiter

// A steady sound, so that its volume can be read off every sample.
std::string Recording(double seconds) {
  constexpr uint32_t kRate = 8000;
  const auto frames = static_cast<uint32_t>(seconds * kRate);
  std::string bytes = "RIFF----WAVEfmt ";
  // The type of the argument decides how many bytes are written, so a wrong width would shift
  // every field after it.
  const auto put = [&bytes](auto value) {
    bytes.append(std::bit_cast<std::array<char, sizeof value>>(value).data(), sizeof value);
  };
  put(uint32_t{16}), put(uint16_t{1}), put(uint16_t{1}), put(kRate), put(2 * kRate), put(uint16_t{2}),
      put(uint16_t{16});
  bytes += "data";
  put(2 * frames);
  for (uint32_t i = 0; i < frames; ++i) put(static_cast<int16_t>(kLoud * 32767));
  // The length leaves out the first 8 bytes and is known only at the end, so it replaces the four
  // dashes. Half a second gives 4000 samples, 8000 bytes after a header of 44, and a length of
  // 8036.
  const uint32_t size = static_cast<uint32_t>(bytes.size()) - 8;
  std::memcpy(bytes.data() + 4, &size, 4);
  return bytes;
}

class AudioTest : public WindowsTest {
 protected:
  static constexpr int kOnce = 1, kLoop = 2, kFade = 3, kMusic = 4, kNoFile = 5, kNoRow = 9;

  AudioTest() {
    engine::Clock::TakeOver({2026, 1, 1, 12, 0, 0});
    auto device = std::make_unique<engine::OfflineAudioDevice>();
    device_ = device.get();
    engine::AudioDevice::SetMain(std::move(device));
    StoreSound("Audio/short.wav", 0.5);
    StoreSound("Audio/long.wav", 10);
    StartGame();
    AudioManager::Instance().InitAudioManager({
        Row(kOnce, AudioActionType::Once, "Audio/short.wav"),
        Row(kLoop, AudioActionType::Loop, "Audio/short.wav"),
        Row(kFade, AudioActionType::Fade, "Audio/long.wav"),
        Row(kMusic, AudioActionType::Loop, "Audio/long.wav", VoiceType::Music),
        Row(kNoFile, AudioActionType::Once, "Audio/gone.wav"),
    });
    AudioManager::Instance().SetGameVolume(1);
    ends_ = GameFrame::MsgDispatcher::Subscribe("AudioPlayEnd", [this] { ++ended_; });
  }
  ~AudioTest() override {
    AudioManager::Instance().Destroy();
    engine::Clock::Release();
  }
  static AudioData Row(int id, AudioActionType type, const char* path, VoiceType voice = VoiceType::Sound) {
    AudioData row;
    row.id = id;
    row.VoiceType = voice;
    row.Ptype = static_cast<int32_t>(type);
    row.ResPath = path;
    return row;
  }
  void StoreSound(const std::string& path, double seconds) {
    bundles::BundleWriter writer;
    writer.Add(std::string(bundles::BundleNames::StemToLastDot(path)), bundles::AssetType::Sound,
               Recording(seconds));
    Add(bundles::BundleNames::Asset(path), writer);
  }
  // Goes on and answers how loud it is in the last frame: 1 is the recording at full volume.
  float Listen(double seconds) {
    // Seconds are rounded to whole frames, so 0.55 becomes 35 of them. Only the last sample of the
    // last frame is kept.
    float heard = 0;
    for (int i = 0; i < std::lround(seconds / kFrame); ++i) {
      engine::Clock::Advance(kFrame);
      heard = device_->Pull(static_cast<int>(48000 * kFrame)).back();
      Frame(kFrame);
    }
    return heard / kLoud;
  }
  static std::vector<int32_t> Play(AudioCompositeType type, const std::vector<int32_t>& ids) {
    return UIAudioManager::Instance().Play(type, ids);
  }

  engine::OfflineAudioDevice* device_;
  engine::Subscription ends_;
  int ended_ = 0;
};

TEST_F(AudioTest, FadesWithinItsFirstAndItsLastSecond) {
  Play(AudioCompositeType::Single, {kFade});
  Listen(2 * kFrame);  // it loads
  // Time since the start, in whole frames: 0.5 s is half way up the fade, about 1.05 and 8.84 s
  // are at full volume, 9.5 s has half a second of the 10 left, and about 10.1 s is past the end.
  EXPECT_NEAR(Listen(0.5), 0.5, 0.06);
  EXPECT_NEAR(Listen(0.55), 1, 0.01);
  EXPECT_NEAR(Listen(7.8), 1, 0.01);
  EXPECT_NEAR(Listen(0.65), 0.5, 0.08);
  EXPECT_EQ(ended_, 0);
  EXPECT_NEAR(Listen(0.6), 0, 0.01);
  EXPECT_EQ(ended_, 1);
}

TEST_F(AudioTest, SequencePlaysEachSoundOnceAndPassesOverWhatIsMissing) {
  // In a sequence even the Loop row is played once. After about 0.8 s the first sound is over and
  // both missing ones have reported an end too, which makes 3 while the last still sounds.
  Play(AudioCompositeType::Sequence, {kLoop, kNoFile, kNoRow, kOnce});
  EXPECT_NEAR(Listen(0.3), 1, 0.01);
  EXPECT_EQ(ended_, 0);
  EXPECT_NEAR(Listen(0.5), 1, 0.01);
  EXPECT_EQ(ended_, 3);
  EXPECT_NEAR(Listen(0.5), 0, 0.01);
  EXPECT_EQ(ended_, 4);
}

TEST_F(AudioTest, ThePlayersVolumesAreHeardAtOnce) {
  Play(AudioCompositeType::Parallel, {kMusic, kLoop});
  EXPECT_NEAR(Listen(0.2), 2, 0.1);
  AudioManager::Instance().SetMusicGameVolume(VoiceType::Music, 0);
  EXPECT_NEAR(Listen(2 * kFrame), 1, 0.01);
  AudioManager::Instance().SetGameVolume(0);
  EXPECT_NEAR(Listen(2 * kFrame), 0, 0.01);
  // SetGameVolume covers both voices and replaces the 0 given to music before: 0.5 + 0.5 makes 1,
  // whereas music left at 0 would give 0.5.
  AudioManager::Instance().SetGameVolume(0.5f);
  EXPECT_NEAR(Listen(2 * kFrame), 1, 0.01);
  EXPECT_FLOAT_EQ(GameFrame::GlobalData::SoundGameVolume, 0.5f);
}

TEST_F(AudioTest, ASingleNodeLetsTheLastSoundFadeBeforeTheNext) {
  Play(AudioCompositeType::Single, {kFade});
  Listen(2);
  Play(AudioCompositeType::Single, {kNoFile});
  Play(AudioCompositeType::Single, {kOnce});  // asked for twice: the fade is cut short
  EXPECT_NEAR(Listen(0.2), 1, 0.01);
  EXPECT_EQ(ended_, 1);
  UIAudioManager::Instance().StopSingleNode(true);
  EXPECT_NEAR(Listen(2 * kFrame), 0, 0.01);
  Play(AudioCompositeType::Single, {kOnce});
  EXPECT_NEAR(Listen(0.2), 1, 0.01);
}

TEST_F(AudioTest, AParallelNodeStopsByVoiceAndBySound) {
  const auto playing = Play(AudioCompositeType::Parallel, {kMusic, kLoop, kLoop});
  ASSERT_EQ(playing.size(), 3u);
  Listen(0.1);
  // Play answers with one id for each sound in the order asked for, so playing[1] is the first of
  // the two loops. One loop is left after both stops, and the pause below is not counted as an
  // end.
  UIAudioManager::Instance().StopParallelAudioByGUID(playing[1]);
  UIAudioManager::Instance().StopParallelNode(VoiceType::Music);
  EXPECT_NEAR(Listen(2 * kFrame), 1, 0.01);
  UIAudioManager::Instance().PauseAll(true);
  EXPECT_NEAR(Listen(2 * kFrame), 0, 0.01);
  UIAudioManager::Instance().PauseAll(false);
  EXPECT_NEAR(Listen(2 * kFrame), 1, 0.01);
  EXPECT_EQ(ended_, 2);
}

TEST_F(AudioTest, ADestroyedNodeLetsItsSoundsFade) {
  Play(AudioCompositeType::Parallel, {kFade, kLoop});
  Listen(2);
  // The loop ends within the call itself, before a frame runs, while the fading sound goes on for
  // about a second and reports its end only then.
  UIAudioManager::Instance().StopAll();
  EXPECT_EQ(ended_, 1);
  EXPECT_NEAR(Listen(0.5), 0.5, 0.08);
  EXPECT_NEAR(Listen(0.7), 0, 0.01);
  EXPECT_EQ(ended_, 2);
}

TEST_F(AudioTest, TheSoundsOfAThingEndWithIt) {
  using engine::SceneObject;
  SceneObject* const bell = SceneObject::Create("bell");
  SceneObject* const door = SceneObject::Create("door");
  auto& sounds = GameFrame::SceneAudioManager::Instance();
  sounds.Play(AudioCompositeType::Parallel, bell, {kLoop});
  sounds.Play(AudioCompositeType::Parallel, door, {kLoop});
  // No ids come back and nothing is added: the two loops started before still make 2.
  EXPECT_TRUE(sounds.Play(AudioCompositeType::Single, door, {kLoop}).empty());
  EXPECT_NEAR(Listen(0.1), 2, 0.1);
  SceneObject::Destroy(door);
  EXPECT_NEAR(Listen(2 * kFrame), 1, 0.01);
  sounds.PauseAll(true);
  EXPECT_NEAR(Listen(2 * kFrame), 0, 0.01);
  sounds.PauseAll(false);
  sounds.StopAll();
  EXPECT_NEAR(Listen(2 * kFrame), 0, 0.01);
  sounds.Play(AudioCompositeType::Parallel, bell, {kLoop});
  EXPECT_NEAR(Listen(0.1), 1, 0.01);
}

}  // namespace
