// The whole game, driven by scripts: what its main thread needs while a song is played, what its screens cost
// to draw, and whether memory grows from level to level. All in one process, as a player's evening.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <fstream>

#include "distribution.h"
#include "engine/app/frame.h"
#include "engine/app/loop.h"
#include "engine/render/device.h"
#include "scripted_game.h"

namespace {

double ProcessorSeconds(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

double MegabytesInUse() {
  std::ifstream file("/proc/self/statm");
  long all = 0, used = 0;
  file >> all >> used;
  return static_cast<double>(used) * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1e6;
}

// The main thread's processor time, frame by frame, from the device's messages to the late steps: all but
// drawing.
std::vector<double>* frameMs = nullptr;

void MeasureFrames() {
  static double start = 0;
  engine::FrameHooks& hooks = engine::Loop::Hooks();
  hooks.messages = [then = hooks.messages] {
    start = ProcessorSeconds(CLOCK_THREAD_CPUTIME_ID);
    then();
  };
  hooks.late = [first = hooks.late] {
    first();
    if (frameMs) frameMs->push_back((ProcessorSeconds(CLOCK_THREAD_CPUTIME_ID) - start) * 1000);
  };
}

// Never ended: what it holds is of no interest any more.
ScriptedGame& TheGame() {
  static ScriptedGame& game = *[] {
    auto* made = new ScriptedGame;
    made->Start();
    MeasureFrames();
    return made;
  }();
  return game;
}

constexpr const char* kLeave =  // with all fingers lifted
    "\nautoplay none 0.1\ntap MainUI.btnPause\nawait open PauseUI\nwait 0.5\ntap "
    "PauseUI.btnBackChapter\nawait open "
    "MusicInfoUI\nwait 3\n";

void ScreenDrawn(benchmark::State& state, const std::string& commands) {
  if (!TheGame().Run(commands)) return state.SkipWithError("the script has failed");
  for (auto _ : state) {
    engine::Frame::Draw();
    engine::Device::Get().Finish();
  }
  state.counters["draw_calls"] = engine::Frame::LastCounts().drawCalls;
  state.counters["vertices"] = engine::Frame::LastCounts().vertices;
}
BENCHMARK_CAPTURE(ScreenDrawn, Title, std::string("await open HomeUI\nwait 2"))
    ->Iterations(20)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ScreenDrawn, Songs, std::string("tap HomeUI.btnMode_Login\nawait open MusicInfoUI\nwait 3"))
    ->Iterations(20)
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ScreenDrawn, Level, std::string("level 1123\nautoplay perfect 12"))
    ->Iterations(20)
    ->Unit(benchmark::kMillisecond);

// A minute of a busy song, tones included.
void SongWithoutDrawing(benchmark::State& state, const std::string& level) {
  if (!TheGame().Run("level " + level + "\nautoplay perfect 12"))
    return state.SkipWithError("the level does not start");
  std::vector<double> frames;
  double processor = 0;
  for (auto _ : state) {
    frameMs = &frames;
    const double start = ProcessorSeconds(CLOCK_PROCESS_CPUTIME_ID);
    if (!TheGame().Run("autoplay perfect 60\nreached good 0 miss 0"))
      return state.SkipWithError("the script has failed");
    processor = ProcessorSeconds(CLOCK_PROCESS_CPUTIME_ID) - start;
    frameMs = nullptr;
  }
  state.counters["cpu_s_per_s"] = processor / (static_cast<double>(frames.size()) / 60);
  state.counters["used_mb"] = MegabytesInUse();
  ReportSpread(state, "frame_ms", frames);
}
BENCHMARK_CAPTURE(SongWithoutDrawing, Tracks, std::string("1123"))->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK_CAPTURE(SongWithoutDrawing, Chords, std::string("61283"))->Iterations(1)->Unit(benchmark::kSecond);

void TwentyLevels(benchmark::State& state) {
  const auto play = [](int count) {
    for (int i = 0; i < count; ++i) {
      const int levels[] = {1013, 1052, 1123, 1012};
      if (!TheGame().Run("level " + std::to_string(levels[i % 4]) + "\nautoplay perfect 8\nreached miss 0" +
                         kLeave))
        return false;
    }
    return true;
  };
  for (auto _ : state) {
    if (!TheGame().Run(kLeave) || !play(8)) return state.SkipWithError("the script has failed");
    const double before = MegabytesInUse();
    if (!play(20)) return state.SkipWithError("the script has failed");
    state.counters["used_mb"] = MegabytesInUse();
    state.counters["growth_mb"] = MegabytesInUse() - before;
  }
}
BENCHMARK(TwentyLevels)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
