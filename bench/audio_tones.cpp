// How evenly tones sound that nobody strikes, and what the synthesiser costs.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <cmath>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <random>
#include <string>

#include "distribution.h"
#include "engine/audio/audio_clip.h"
#include "engine/audio/clip_samples.h"
#include "engine/audio/offline_device.h"
#include "engine/audio/synth.h"
#include "engine/base/posted_jobs.h"
#include "engine/base/workers.h"

namespace {

void LoadFont(engine::AudioDevice& device) {
  device.Tones().LoadFont("/usr/share/sounds/sf3/FluidR3Mono_GM.sf3");
  engine::Workers::Finish();
  engine::RunPostedJobs();
}

// When the first sample after that time is heard that is not silence.
double Heard(const engine::ClipSamples& sound, double seconds) {
  auto at = std::lround(seconds * sound.sampleRate);
  while (at < sound.frames && std::abs(sound.pages[0].samples[at * sound.channels]) < 400) ++at;
  return static_cast<double>(at) / sound.sampleRate;
}

// An accompaniment at 60 frames a second, each tone struck by the first frame after its time or planned
// ahead; how far the tones stray from their written times, the same delay for all left out.
void TonesInTime(benchmark::State& state) {
  constexpr double kFrame = 1 / 60.0, kAhead = 0.2, kApart = 0.5;
  constexpr int kTones = 14;  // so many fit on one page of a recording
  const bool isPlanned = state.range(0) != 0;
  const std::string file =
      std::filesystem::temp_directory_path() / ("tones-" + std::to_string(getpid()) + ".wav");
  std::vector<double> offMs;
  std::mt19937 random(1);
  for (auto _ : state) {
    engine::OfflineAudioDevice device;
    LoadFont(device);
    device.RecordTo(file);
    std::uniform_real_distribution<double> part(0, 0.1);
    std::vector<double> times;
    for (int i = 0; i < kTones; ++i) times.push_back(0.3 + i * kApart + part(random));
    std::size_t next = 0;
    for (double now = 0; now < 7.95; now += kFrame) {
      device.PlayUntil(now);
      device.Update();
      for (; next < times.size() && times[next] <= now + (isPlanned ? kAhead : 0); ++next)
        device.Tones().PlayTone(engine::ToneKind::Drums, 42, 0.7f, 5, (times[next] - now) * 1000);
    }
    device.StopRecording();
    const auto sound = engine::AudioClip::Load(file);
    std::filesystem::remove(file);
    for (const double time : times) offMs.push_back((Heard(sound->Samples(), time - 0.001) - time) * 1000);
  }
  double mean = 0;
  for (const double off : offMs) mean += off / static_cast<double>(offMs.size());
  for (double& off : offMs) off = std::fabs(off - mean);
  ReportSpread(state, "off_ms", offMs);
}
BENCHMARK(TonesInTime)->ArgName("planned")->Arg(0)->Arg(1)->Iterations(8)->Unit(benchmark::kSecond);

double ThreadSeconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// A minute of music: `notes` tones a second, half of them in chords of four.
void SynthesisPerSecond(benchmark::State& state) {
  engine::OfflineAudioDevice device;
  LoadFont(device);
  const int perSecond = static_cast<int>(state.range(0));
  double busy = 0, music = 0;
  std::vector<double> bufferUs;
  for (auto _ : state) {
    std::mt19937 random(1);
    std::uniform_int_distribution<int> key(36, 84);
    double due = 0;
    for (double now = 0; now < 60; now += 256 / 48000.0) {
      for (; due <= now; due += 8.0 / perSecond) {
        for (int i = 0; i < 4; ++i) device.Tones().PlayTone(engine::ToneKind::Piano, key(random), 0.7f, 600);
      }
      if (std::fmod(now, 2.0 / perSecond) < 256 / 48000.0) {
        device.Tones().PlayTone(engine::ToneKind::Piano, key(random), 0.7f, 300);
      }
      double before = ThreadSeconds();
      benchmark::DoNotOptimize(device.Pull(256));
      bufferUs.push_back((ThreadSeconds() - before) * 1e6);
      busy += bufferUs.back() * 1e-6;
    }
    music += 60;
  }
  state.counters["cpu_s_per_s"] = busy / music;
  ReportSpread(state, "buffer_us", bufferUs);
}
BENCHMARK(SynthesisPerSecond)
    ->ArgName("notes")
    ->Arg(5)
    ->Arg(15)
    ->Arg(40)
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

}  // namespace
