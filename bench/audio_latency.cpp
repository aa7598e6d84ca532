#include <benchmark/benchmark.h>

#include <cmath>
#include <ctime>
#include <random>

#include "distribution.h"
#include "engine/audio/offline_device.h"
#include "engine/audio/synth.h"
#include "engine/base/posted_jobs.h"
#include "engine/base/workers.h"

namespace {

constexpr double kFrame = 1 / 120.0;
constexpr int kTaps = 500;

void LoadFont(engine::AudioDevice& device) {
  device.Tones().LoadFont("/usr/share/sounds/sf3/FluidR3Mono_GM.sf3");
  engine::Workers::Finish();
  engine::RunPostedJobs();
}

// A sound card that fetches a buffer whenever the last one has been played, and notes when it first hears
// something.
struct Card {
  engine::OfflineAudioDevice device;
  long long frames = 0;
  double first = -1;  // the first sample that is not silence
  double tenth = -1;  // a tenth of a middling tone's peak

  double Now() const { return static_cast<double>(frames) / device.SampleRate(); }
  void PlayUntil(double seconds) {
    while (Now() <= seconds) {
      std::vector<float> buffer = device.Pull(device.BufferFrames());
      for (std::size_t i = 0; i < buffer.size(); ++i) {
        double at = Now() + static_cast<double>(i / 2) / device.SampleRate();
        if (first < 0 && buffer[i] != 0) first = at;
        if (tenth < 0 && std::fabs(buffer[i]) > 0.02f) tenth = at;
      }
      frames += device.BufferFrames();
    }
  }
};

// A finger comes down between two frames; the next frame sees it and strikes the tone; the next buffer sounds
// it.
void TapToFirstSample(benchmark::State& state) {
  std::vector<double> firstMs, audibleMs;
  for (auto _ : state) {
    Card card;
    LoadFont(card.device);
    std::mt19937 random(1);
    std::uniform_real_distribution<double> gap(6, 6.1);  // the last tone must have died away
    std::uniform_int_distribution<int> key(40, 88);
    double tap = 0;
    for (int i = 0; i < kTaps; ++i) {
      tap += gap(random);
      double frame = std::ceil(tap / kFrame) * kFrame;
      card.PlayUntil(frame);
      card.first = card.tenth = -1;
      card.device.Tones().PlayTone(engine::ToneKind::Piano, key(random), 0.7f, 100);
      card.PlayUntil(frame + 0.1);
      firstMs.push_back((card.first - tap) * 1000);
      audibleMs.push_back((card.tenth - tap) * 1000);
    }
  }
  ReportSpread(state, "first_ms", firstMs);
  ReportSpread(state, "audible_ms", audibleMs);
}
BENCHMARK(TapToFirstSample)->Iterations(1)->Unit(benchmark::kSecond);

double ThreadSeconds() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

// A minute of music: `notes` tones a second, half of them in chords of four.
void SynthesisPerSecond(benchmark::State& state) {
  Card card;
  LoadFont(card.device);
  const int perSecond = static_cast<int>(state.range(0));
  double busy = 0, music = 0;
  std::vector<double> bufferUs;
  for (auto _ : state) {
    std::mt19937 random(1);
    std::uniform_int_distribution<int> key(36, 84);
    double due = 0;
    for (double now = 0; now < 60; now += 256 / 48000.0) {
      for (; due <= now; due += 8.0 / perSecond) {
        for (int i = 0; i < 4; ++i)
          card.device.Tones().PlayTone(engine::ToneKind::Piano, key(random), 0.7f, 600);
      }
      if (std::fmod(now, 2.0 / perSecond) < 256 / 48000.0) {
        card.device.Tones().PlayTone(engine::ToneKind::Piano, key(random), 0.7f, 300);
      }
      double before = ThreadSeconds();
      benchmark::DoNotOptimize(card.device.Pull(256));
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
