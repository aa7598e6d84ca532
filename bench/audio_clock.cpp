#include <SDL.h>
#include <benchmark/benchmark.h>

#include <chrono>
#include <cstdlib>
#include <mutex>
#include <random>
#include <thread>

#include "distribution.h"
#include "engine/audio/sound_clock.h"
#include "engine/time/frame_time.h"

namespace {

constexpr int kRate = 48000;
constexpr int kFrames = 256;

struct Reading {
  double now;
  double seconds;
};

// The straight line through the callbacks is how the sound was really played; how far was the note clock off
// it?
void Compare(benchmark::State& state, const std::vector<Reading>& played, const std::vector<Reading>& notes) {
  double n = 0, x = 0, y = 0, xx = 0, xy = 0;
  for (const Reading& r : played) {
    double at = r.now - played.front().now;
    n += 1, x += at, y += r.seconds, xx += at * at, xy += at * r.seconds;
  }
  double pace = (n * xy - x * y) / (n * xx - x * x);
  double start = (y - pace * x) / n;
  std::vector<double> off;
  double firstHalf = 0, secondHalf = 0;
  for (const Reading& r : notes)
    off.push_back((r.seconds - start - pace * (r.now - played.front().now)) * 1000);
  std::vector<double> sorted = off;
  std::nth_element(sorted.begin(), sorted.begin() + sorted.size() / 2, sorted.end());
  double usual = sorted[sorted.size() / 2];  // a constant distance is latency, not an error of the clock
  for (std::size_t i = 0; i < off.size(); ++i) {
    off[i] -= usual;
    (i < off.size() / 2 ? firstHalf : secondHalf) += off[i] / (off.size() / 2.0);
    off[i] = std::fabs(off[i]);
  }
  double within =
      static_cast<double>(std::count_if(off.begin(), off.end(), [](double ms) { return ms <= 1; }));
  state.counters["within_1ms"] = within / static_cast<double>(off.size());
  state.counters["drift_ms"] = secondHalf - firstHalf;
  state.counters["card_pace"] = pace;
  ReportSpread(state, "off_ms", off);
}

// The sum of frame times, in the precision that the game's clocks have.
class NoteClock {
 public:
  double Frame(double soundSeconds) {
    time_.Begin(soundSeconds);
    return sum_ += time_.Delta();
  }

 private:
  engine::FrameTime time_;
  double sum_ = 0;
};

// A card 0.01 % off its rate whose callbacks come up to `late_us` late.
void NoteClockOnSimulatedCard(benchmark::State& state) {
  for (auto _ : state) {
    std::mt19937 random(3);
    std::uniform_real_distribution<double> late(0, static_cast<double>(state.range(0)) * 1e-6);
    engine::SoundClock clock(kRate);
    NoteClock noteClock;
    std::vector<Reading> played, notes;
    double wake = 0;
    for (double now = 0; now < 302; now += 1 / 60.0) {
      for (; wake <= now;
           wake = static_cast<double>(played.size()) * kFrames / kRate * 1.0001 + late(random)) {
        played.push_back({wake, static_cast<double>(played.size()) * kFrames / kRate});
        clock.Mark(kFrames, wake);
      }
      double seconds = noteClock.Frame(clock.Seconds(now));
      if (now >= 2) notes.push_back({now, seconds});  // a song begins after a lead-in
    }
    Compare(state, played, notes);
  }
}
BENCHMARK(NoteClockOnSimulatedCard)->ArgName("late_us")->Arg(500)->Arg(3000)->Iterations(1);

struct Listener {
  engine::SoundClock clock{kRate};
  std::mutex mutex;
  std::vector<Reading> played;
  long long frames = 0;
};

double Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

// The same in real time on the system's sound output (SDL_AUDIODRIVER=dummy where there is none).
void NoteClockOnRealDevice(benchmark::State& state) {
  Listener listener;
  SDL_AudioSpec wanted{};
  wanted.freq = kRate;
  wanted.format = AUDIO_F32SYS;
  wanted.channels = 2;
  wanted.samples = kFrames;
  wanted.userdata = &listener;
  wanted.callback = [](void* user, Uint8* bytes, int size) {
    auto& l = *static_cast<Listener*>(user);
    double now = Now();
    int frames = size / 8;
    l.clock.Mark(frames, now);
    std::fill(bytes, bytes + size, Uint8{0});
    std::lock_guard lock(l.mutex);
    l.played.push_back({now, static_cast<double>(l.frames) / kRate});
    l.frames += frames;
  };
  SDL_InitSubSystem(SDL_INIT_AUDIO);
  SDL_AudioDeviceID id = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
  if (!id) return state.SkipWithError("no sound device; try SDL_AUDIODRIVER=dummy");
  for (auto _ : state) {
    SDL_PauseAudioDevice(id, 0);
    NoteClock noteClock;
    std::vector<Reading> notes;
    double start = Now();
    while (Now() < start + static_cast<double>(state.range(0)) + 2) {
      std::this_thread::sleep_for(std::chrono::microseconds(16667));
      double now = Now();
      double seconds = noteClock.Frame(listener.clock.Seconds(now));
      if (now >= start + 2) notes.push_back({now, seconds});
    }
    SDL_CloseAudioDevice(id);
    Compare(state, listener.played, notes);
  }
  SDL_QuitSubSystem(SDL_INIT_AUDIO);
}
BENCHMARK(NoteClockOnRealDevice)->ArgName("seconds")->Arg(300)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
