// From a finger on the screen to the first sample of its tone, in real time: the game's own loop draws
// full-screen layers as software does, a sound card fetches its buffers, and somebody taps between the
// frames.
#include <benchmark/benchmark.h>

#include <thread>

#include "distribution.h"
#include "engine/app/frame.h"
#include "engine/app/loop.h"
#include "engine/app/window.h"
#include "engine/audio/audio_device.h"
#include "engine/audio/synth.h"
#include "engine/base/posted_jobs.h"
#include "engine/base/workers.h"
#include "engine/input/input.h"
#include "engine/render/painter.h"
#include "real_time_card.h"

namespace {

// A picture of several full-screen layers that changes every time.
void PaintLayers(engine::Painter& painter) {
  static int frame = 0;
  const float shade = static_cast<float>(++frame % 100) / 100;
  for (int layer = 0; layer < 3; ++layer)
    painter.Image(*engine::Sprites::White(), {-2000, -1200, 4000, 2400}, {.tint = {shade, 0.2f, 0.4f, 0.5f}},
                  {0, 0, 1, 1});
}

void TapToFirstSample(benchmark::State& state) {
  std::string error;
  engine::Window::Open({.width = 1920,
                        .height = 1080,
                        .hidden = true,
                        .everyFrame = true,
                        .framesPerSecond = static_cast<double>(state.range(0))},
                       error);
  auto owned = std::make_unique<RealTimeCard>();
  RealTimeCard& card = *owned;
  engine::AudioDevice::SetMain(std::move(owned));
  card.Tones().LoadFont("/usr/share/sounds/sf3/FluidR3Mono_GM.sf3");
  engine::Workers::Finish();
  engine::RunPostedJobs();
  engine::Frame::overlay = PaintLayers;
  engine::Loop::Hooks().modules = [&card](float, float) {
    for (const engine::Touch& touch : engine::Input::Touches())
      if (touch.phase == engine::TouchPhase::Began)
        card.Tones().PlayTone(engine::ToneKind::Drums, 42, 0.7f, 10);
  };
  std::vector<double> delaysMs;
  for (auto _ : state) {
    card.Start();
    std::thread player([&] { delaysMs = Tap(card, {.x = 0.1f, .y = 0.1f, .count = 100}); });
    engine::Loop::Run();
    player.join();
  }
  card.End();
  engine::Frame::overlay = nullptr;
  engine::Loop::Hooks() = {};
  engine::AudioDevice::SetMain(nullptr);
  engine::Window::Close();
  ReportSpread(state, "first_ms", delaysMs);
}
BENCHMARK(TapToFirstSample)
    ->ArgName("frames_per_s")
    ->Arg(30)
    ->Arg(60)
    ->Arg(144)
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

}  // namespace
