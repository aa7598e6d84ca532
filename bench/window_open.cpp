// What it costs the main thread to open a window once its template has been read: making its objects, binding
// its parts, the first layout. Drawing is left out.
#include <string>

#include "distribution.h"
#include "engine/app/engine_components.h"
#include "engine/app/loop.h"
#include "engine/app/window.h"
#include "engine/assets/template.h"
#include "engine/audio/audio_device.h"
#include "engine/base/clock.h"
#include "engine/base/workers.h"
#include "engine/files/files.h"
#include "engine/scene/scenes.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/modules/join_frames.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/text/clog.h"
#include "framework/ui/ui_module.h"
#include "resources/loading/assetbundle_module.h"
#include "resources/loading/resources_module.h"
#include "resources/loading/version_mondule.h"

namespace {

using GameFrame::GameFrameEntry;

// Adds nothing to UIObject, so one class serves for all four templates.
class Screen : public GameFrame::UIObject {};

// Waits for the workers first, so that the frame can take in what they have finished. The waiting
// loops below get on by calling this.
void Frame() {
  engine::Workers::Finish();
  engine::Loop::Frame();
}

// Starts as much of the game as a window needs, without its main class. The modules are asked for
// first, then initialised, and only then started.
void StartGame() {
  engine::files::SetContentFolder(KEYLIGHT_CONTENT);
  std::string error;
  engine::WindowOptions options;
  options.width = 1920, options.height = 1080;
  options.hidden = true, options.drawing = false;
  engine::Window::Open(options, error);
  engine::AudioDevice::SetMain(engine::AudioDevice::OpenNull());
  engine::RegisterEngineComponents();
  GameFrame::CLog::SetIsShowLog(false);
  GameFrame::AppSetting::SetMineGameName("Proj_Pvlo");
  GameFrame::JoinFrames();
  GameFrameEntry::GetModule<GameFrame::VersionMondule>();
  GameFrameEntry::GetModule<GameFrame::AssetbundleModule>();
  GameFrameEntry::GetModule<GameFrame::ResourcesModule>();
  GameFrameEntry::GetModule<GameFrame::UIModule>();
  for (GameFrame::GameFrameModule* module : GameFrameEntry::GetAllModule()) {
    // One module is initialised to its end before the next begins. The answer may come at once or
    // in a later frame, so frames run only while it is missing.
    bool done = false;
    GameFrameEntry::Initialize(module, [&done] { done = true; });
    while (!done) Frame();
  }
  GameFrameEntry::Start();
}

// Turns loading with a callback into a plain call. The callback writes to locals by reference, so
// the function mustn't return before the answer. The result may be empty, which OpenWindow checks.
GameFrame::ResourcesInfoRef Load(const std::string& path) {
  GameFrame::ResourcesInfoRef loaded;
  bool answered = false;
  GameFrameEntry::GetModule<GameFrame::ResourcesModule>()->LoadPrefab(path, [&](const auto& record) {
    loaded = record;
    answered = true;
  });
  while (!answered) Frame();
  return loaded;
}

// The first frame would do it.
void SetTexts(engine::SceneObject* window) {
  std::vector<engine::Text*> texts;
  window->CollectBelow(texts);
  // Asking for the size has the text laid out now, inside the measured span. DoNotOptimize keeps
  // the result in use.
  for (engine::Text* text : texts) benchmark::DoNotOptimize(text->Layout().Size());
}

void OpenWindow(benchmark::State& state, const std::string& path) {
  // The library may call this function several times for each template while it looks for a number
  // of iterations; the static starts the game just once in the process. The comma gives the static
  // its value, since StartGame returns nothing.
  static const bool started = (StartGame(), true);
  benchmark::DoNotOptimize(started);
  // Loaded before the loop, so reading the template isn't in the measured time.
  const auto record = Load("UI/" + path);
  if (!record) return state.SkipWithError("the template is missing; pack the content first");
  auto* node = GameFrameEntry::GetModule<GameFrame::UIModule>()->_GetUINode("UIWindow");
  std::vector<double> milliseconds;
  for (auto _ : state) {
    const double start = engine::Clock::SteadySeconds();
    Screen screen;
    screen.initGameObject(record->Instantiate(true, node));
    engine::Scenes::StartNewComponents();
    engine::Layout::Frame();
    SetTexts(screen.gameObject());
    // The clock is read here, before the window is destroyed, so only opening counts.
    milliseconds.push_back((engine::Clock::SteadySeconds() - start) * 1000);
    // SetIterationTime takes seconds, the list holds milliseconds: 4.2 is handed on as 0.0042.
    state.SetIterationTime(milliseconds.back() / 1000);
    engine::SceneObject::DestroyNow(screen.gameObject());
    // Runs a frame outside the measured time, so that what the removal leaves to do isn't charged
    // to the next opening.
    Frame();
  }
  ReportSpread(state, "ms", milliseconds);
}

// With manual time only what SetIterationTime reports is counted. The word after the function is a
// label; the text is the path below "UI/".
BENCHMARK_CAPTURE(OpenWindow, HomeUI, std::string("MainMenu/HomeUI"))
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenWindow, SettingUI, std::string("MainMenu/SettingUI"))
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenWindow, StoreUI, std::string("MainMenu/StoreUI"))
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(OpenWindow, MusicInfoUI, std::string("MainMenu/MusicInfoUI"))
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
