// From a finger on the screen to the first sample of its tone, in real time: the game's own loop draws
// full-screen layers as software does, a sound card fetches its buffers, and somebody taps between the
// frames.
#include <SDL2/SDL.h>
#include <benchmark/benchmark.h>

#include <atomic>
#include <chrono>
#include <mutex>
#include <random>
#include <thread>

#include "distribution.h"
#include "engine/app/frame.h"
#include "engine/app/loop.h"
#include "engine/app/window.h"
#include "engine/audio/audio_device.h"
#include "engine/audio/mixer.h"
#include "engine/audio/synth.h"
#include "engine/base/posted_jobs.h"
#include "engine/base/workers.h"
#include "engine/input/input.h"
#include "engine/render/painter.h"

namespace {

using SteadyClock = std::chrono::steady_clock;

constexpr int kTaps = 200;

double Now() {
  return std::chrono::duration<double>(SteadyClock::now().time_since_epoch()).count();
}

// Fetches a buffer whenever the last one has been played, in real time, and tells when something new begins
// to sound: the moment at which its first sample leaves for the speaker, had the card no buffers of its own.
class RealTimeCard : public engine::AudioDevice {
 public:
  RealTimeCard() : AudioDevice(48000, 256), start_(Now()) {}
  ~RealTimeCard() override { End(); }
  void Start() {
    thread_ = std::thread([this] { Play(); });
  }
  void End() {
    ended_ = true;
    if (thread_.joinable()) thread_.join();
  }

  double PlayedSeconds() override { return Now() - start_; }
  void Listen() { heard_ = 0; }
  double Heard() const { return heard_; }  // 0: nothing yet

 private:
  void Play() {
    std::vector<float> buffer(2 * 256);
    for (long long played = 0; !ended_; played += 256) {
      const double due = start_ + static_cast<double>(played) / 48000;
      std::this_thread::sleep_for(std::chrono::duration<double>(due - Now()));
      GetMixer()->Render(buffer.data(), 256);
      for (std::size_t i = 0; i < buffer.size() && heard_ == 0; ++i)
        if (buffer[i] != 0) heard_ = Now() + static_cast<double>(i / 2) / 48000;
    }
  }

  const double start_;
  std::atomic<double> heard_ = 1;
  std::atomic<bool> ended_ = false;
  std::thread thread_;
};

// Taps from another thread, as the system reports them.
void PushButton(Uint32 type) {
  SDL_Event event{};
  event.type = type;
  event.button.button = SDL_BUTTON_LEFT;
  event.button.x = event.button.y = 100;
  SDL_PushEvent(&event);
}

void Tap(RealTimeCard& card, std::vector<double>& delaysMs) {
  std::mt19937 random(1);
  std::uniform_real_distribution<double> pause(0.02, 0.08);
  const auto sleep = [](double seconds) {
    std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
  };
  for (int i = 0; i < kTaps; ++i) {
    sleep(pause(random));
    card.Listen();
    const double tap = Now();
    PushButton(SDL_MOUSEBUTTONDOWN);
    while (card.Heard() == 0 && Now() < tap + 1) sleep(0.001);
    delaysMs.push_back((card.Heard() - tap) * 1000);
    PushButton(SDL_MOUSEBUTTONUP);
    sleep(0.3);  // the short tone must have died away
  }
  engine::Loop::Quit();
}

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
    std::thread player([&] { Tap(card, delaysMs); });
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
