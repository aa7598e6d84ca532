// From a finger on the free piano to the first sample of its tone, in real time, with the whole game running.
#include <benchmark/benchmark.h>

#include <atomic>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <thread>

#include "distribution.h"
#include "engine/app/engine_components.h"
#include "engine/app/loop.h"
#include "engine/app/window.h"
#include "engine/assets/template.h"
#include "engine/files/files.h"
#include "game/config/main/mine_game_main.h"
#include "game/config/shared/screens.h"
#include "game/play/level/control/level_control.h"
#include "real_time_card.h"
#include "sdk/start/desktop.h"

namespace {

using namespace Proj_Pvlo;

// Runs the game's frames on the calling thread until the condition holds. It also returns after
// 120 seconds without it, and does not tell the caller which of the two happened.
template <class Reached>
void RunUntil(Reached&& reached) {
  for (const double end = Now() + 120; !reached() && Now() < end;) {
    engine::Loop::Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
}

void TapToPianoTone(benchmark::State& state) {
  std::string folder = (std::filesystem::temp_directory_path() / "piano-XXXXXX").string();
  // mkdtemp writes the name it has chosen over the X's, in the string itself.
  if (!mkdtemp(folder.data())) return state.SkipWithError("there is no place for the player's files");
  engine::files::SetContentFolder(KEYLIGHT_CONTENT);
  engine::files::SetUserFolder(folder);
  std::string error;
  engine::Window::Open(
      {.width = 1920, .height = 1080, .hidden = true, .everyFrame = true, .framesPerSecond = 60}, error);
  auto owned = std::make_unique<RealTimeCard>();
  // The audio device takes over ownership in the next line, but Tap still needs the card itself.
  RealTimeCard& card = *owned;
  engine::AudioDevice::SetMain(std::move(owned));
  card.Start();
  engine::RegisterEngineComponents();
  sdk::ConnectStandIn();
  MineGameMain::Instance().Start();
  RunUntil([] { return Screens::IsOpen("HomeUI"); });
  Screens::Close("HomeUI");
  Level::LevelControl::I().StartFreePlay(GamePlayMode::FreePianoPlay);
  RunUntil([] { return Screens::IsOpen("FreePlayUI"); });
  // Menu music fades out.
  const double quiet = Now() + 3;
  // Frames go on during the wait, as a plain sleep would halt the game. Tap takes any audible
  // sample for the tone, so the music must be gone by then.
  RunUntil([quiet] { return Now() > quiet; });

  std::atomic<bool> isSilenced = false;
  engine::FrameHooks& hooks = engine::Loop::Hooks();
  // The tapping thread only sets the flag; the tones are stopped here, on the thread that runs the
  // loop. exchange clears the flag, so each request is carried out once, and the earlier hook
  // still follows.
  hooks.messages = [&isSilenced, then = hooks.messages] {
    if (isSilenced.exchange(false)) engine::AudioDevice::Main().Tones().StopAll();
    then();
  };
  std::vector<double> delaysMs;
  for (auto _ : state) {
    std::thread player([&] {
      // Tap waits for a tenth of a second of silence before it goes on, which a ringing piano tone
      // would delay.
      delaysMs = Tap(card, {.x = 0.5f, .y = 0.8f, .count = 60, .silence = [&] { isSilenced = true; }});
    });
    // Runs until Tap calls Quit after its last finger. The join then makes sure that the delays
    // are complete before they are read.
    engine::Loop::Run();
    player.join();
  }
  card.End();
  ReportSpread(state, "first_ms", delaysMs);
  std::filesystem::remove_all(folder);
}
BENCHMARK(TapToPianoTone)->Iterations(1)->Unit(benchmark::kSecond);

}  // namespace
