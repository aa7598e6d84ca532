#include <benchmark/benchmark.h>

#include <atomic>
#include <chrono>
#include <random>
#include <thread>

#include "distribution.h"
#include "engine/audio/sound_clock.h"
#include "engine/time/frame_time.h"

namespace {

constexpr int kRate = 48000;
constexpr int kFrames = 256;
constexpr double kBuffer = static_cast<double>(kFrames) / kRate;
constexpr double kLeadIn = 2;  // seconds before a song's first note

// The sum of frame times, as the game's note clock adds them up, against the samples that the card has
// played.
class Comparison {
 public:
  void Frame(double soundSeconds, double played) {
    time_.Begin(soundSeconds);
    sum_ += time_.Delta();
    if (played > kLeadIn) offMs_.push_back((sum_ - played) * 1000);
  }

  void Report(benchmark::State& state) {
    std::vector<double> sorted = offMs_;
    std::sort(sorted.begin(), sorted.end());
    double usual = sorted[sorted.size() / 2];  // a constant distance is latency, not an error of the clock
    std::size_t tenth = offMs_.size() / 10;
    double first = 0, last = 0, within = 0;
    for (std::size_t i = 0; i < offMs_.size(); ++i) {
      double off = offMs_[i] - usual;
      if (i < tenth) first += off / static_cast<double>(tenth);
      if (i >= offMs_.size() - tenth) last += off / static_cast<double>(tenth);
      offMs_[i] = std::fabs(off);
      within += offMs_[i] <= 1;
    }
    state.counters["within_1ms"] = within / static_cast<double>(offMs_.size());
    state.counters["drift_ms"] = last - first;
    ReportSpread(state, "off_ms", offMs_);
  }

 private:
  engine::FrameTime time_;
  double sum_ = 0;
  std::vector<double> offMs_;
};

// Five minutes on a card that is 0.01 % off its rate and whose callbacks come up to `late_us` late.
void NoteClockOnSimulatedCard(benchmark::State& state) {
  constexpr double kPace = 1.0001;
  for (auto _ : state) {
    std::mt19937 random(3);
    std::uniform_real_distribution<double> late(0, static_cast<double>(state.range(0)) * 1e-6);
    engine::SoundClock clock(kRate);
    Comparison comparison;
    int buffers = 0;
    double wake = 0;
    for (double now = 0; now < 300 + kLeadIn; now += 1 / 60.0) {
      for (; wake <= now; wake = ++buffers * kBuffer / kPace + late(random)) clock.Mark(kFrames, wake);
      comparison.Frame(clock.Seconds(now), now * kPace);
    }
    comparison.Report(state);
  }
}
BENCHMARK(NoteClockOnSimulatedCard)->ArgName("late_us")->Arg(500)->Arg(3000)->Iterations(1);

// In real time: a thread that is woken for each buffer like a sound card's, as late as this machine happens
// to be.
void NoteClockInRealTime(benchmark::State& state) {
  using SteadyClock = std::chrono::steady_clock;
  for (auto _ : state) {
    engine::SoundClock clock(kRate);
    std::atomic<bool> ended = false;
    std::vector<double> lateMs;
    const auto start = SteadyClock::now();
    auto seconds = [start] { return std::chrono::duration<double>(SteadyClock::now() - start).count(); };
    std::thread card([&] {
      for (int buffers = 0; !ended; ++buffers) {
        std::this_thread::sleep_until(start + std::chrono::duration<double>(buffers * kBuffer));
        double now = seconds();
        lateMs.push_back((now - buffers * kBuffer) * 1000);
        clock.Mark(kFrames, now);
      }
    });
    Comparison comparison;
    while (seconds() < static_cast<double>(state.range(0)) + kLeadIn) {
      std::this_thread::sleep_for(std::chrono::microseconds(16667));
      double now = seconds();
      comparison.Frame(clock.Seconds(now), now);
    }
    ended = true;
    card.join();
    comparison.Report(state);
    ReportSpread(state, "late_ms", lateMs);
  }
}
BENCHMARK(NoteClockInRealTime)
    ->ArgName("seconds")
    ->Arg(60)
    ->Arg(300)
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

}  // namespace
