/*
 * Runs devices from AudioDevice::Open on SDL drivers chosen through the environment, which
 * therefore has to be set before Open. One test creates and drops sources, one-shot sounds and
 * tones while the callback is consuming them; the other asks for a driver that doesn't exist and
 * still expects a running clock.
 */
#include "engine/audio/audio_device.h"

#include <unistd.h>

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "audio_measure.h"
#include "engine/audio/audio_clip.h"
#include "engine/audio/audio_source.h"
#include "engine/audio/offline_device.h"
#include "engine/audio/synth.h"
#include "engine/base/posted_jobs.h"

namespace engine {
namespace {

// Nothing plays on the recorder, so the file holds exactly `frames` frames of silence. Each call
// writes to the same path again.
std::shared_ptr<AudioClip> RecordedSilence(int frames) {
  std::string path = testing::TempDir() + std::to_string(getpid()) + "keylight_silence.wav";
  OfflineAudioDevice recorder;
  recorder.RecordTo(path);
  recorder.Pull(frames);
  recorder.StopRecording();
  return AudioClip::Load(path);
}

// A real callback on its own thread, without a sound card. With the thread sanitizer this finds races.
TEST(SystemDevice, PlaysWhileSourcesComeAndGo) {
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  auto device = AudioDevice::Open();
  bool fontAnswered = false;
  device->Tones().LoadFont(measure::kSoundFont, [&](bool ok) { fontAnswered = ok; });
  AudioSource steady(*device);
  steady.SetClip(RecordedSilence(48000 * 60));
  steady.Play();
  double last = 0;
  // Ends once the font has answered and half a second was played; the 20000 rounds of at least 1
  // ms only keep a failure from hanging.
  for (int frame = 0; frame < 20000 && (!fontAnswered || steady.Position() < 0.5); ++frame) {
    auto brief = std::make_unique<AudioSource>(*device);
    brief->SetClip(RecordedSilence(480));
    brief->Play();
    // Halfway into the 10 ms clip. The source then dies at the end of the round, usually in the
    // middle of playing.
    if (frame % 3) brief->SetPosition(0.005);
    device->PlayOnce(brief->Clip());
    device->Tones().PlayTone(ToneKind::Piano, 40 + frame % 40, 0.5f, 50);
    device->Update();
    RunPostedJobs();
    double now = device->PlayedSeconds();
    ASSERT_GE(now, last);
    last = now;
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_TRUE(fontAnswered);
  EXPECT_GE(steady.Position(), 0.5);
}

TEST(SystemDevice, WithoutSoundOutputTheGamePlaysSilently) {
  setenv("SDL_AUDIODRIVER", "none of these", 1);
  auto device = AudioDevice::Open();
  ASSERT_TRUE(device);
  double before = device->PlayedSeconds();
  std::this_thread::sleep_for(std::chrono::milliseconds(5));
  EXPECT_GT(device->PlayedSeconds(), before);
  // The environment belongs to the whole process, so a later test would inherit the bad driver
  // name.
  unsetenv("SDL_AUDIODRIVER");
}

}  // namespace
}  // namespace engine
