/*
 * Keeps the modules in one shared, sorted list and passes the calls of each frame on to them.
 * Until Start, only modules that ask for early frames are updated, through ResourcesModuleUpdate;
 * afterwards Update and LateUpdate take over. Shutdown ends the modules in reverse order but parks
 * them in a second list, which the next update empties. Changes of scene go through Leave, which
 * works with whatever callbacks the host has filled in and stays blocked until the next Start.
 */
#include "framework/core/modules/game_frame_entry.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "engine/base/reset.h"
#include "framework/core/events/event.h"
#include "framework/core/events/game_messages.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"
#include "framework/core/text/text.h"

namespace GameFrame {
namespace {

using Modules = std::vector<std::shared_ptr<GameFrameModule>>;

struct State {
  Modules modules;
  Modules ended;  // a module may shut everything down from inside its own call: kept until the next frame
  bool started = false;
  int32_t homeEntries = 0;
  bool leaving = false;
  bool goingToMenu = false;
  std::string menuScene;
  GameFrameHost host;
};
// Built on first use, so static objects in other files can reach it in whatever order they are
// constructed.
State& Shared() {
  static State state;
  return state;
}

// Shutdown comes first because it still needs the module list and the host's onShutdown calls,
// which the fresh State then wipes.
const engine::OnReset reset(engine::ResetStep::Modules, [] {
  GameFrameEntry::Shutdown();
  Shared() = State();
});

// Modules may come and go while the list is walked; one that fails does not stop the others.
template <class Call>
void ForEachModule(Call call) {
  // The copy shares ownership, so a module that is dropped during its own call lives until the
  // walk ends. Modules added meanwhile are not in it and wait for the next walk.
  const Modules walked = Shared().modules;
  for (const auto& module : walked) {
    const Modules& present = Shared().modules;
    // Skips a module that an earlier one removed during this same walk.
    if (std::find(present.begin(), present.end(), module) == present.end()) continue;
    try {
      call(*module);
    } catch (...) {
      LogCallbackException();
    }
  }
}

void Leave(const std::string& appName, const std::string& menuScene, bool toMenu) {
  State& state = Shared();
  if (state.leaving) return;
  // Set before the screen is covered, since covering may take several frames and a second request
  // must not slip in.
  state.leaving = true;
  // Captures copies, because the host may call this long after the arguments are gone.
  const auto whenCovered = [appName, menuScene, toMenu] {
    State& left = Shared();
    // An empty name, as BackToGameGameMenu passes, keeps the menu scene set before.
    if (!menuScene.empty()) left.menuScene = menuScene;
    Msg::ReadyExitGame.Send();
    if (left.host.hideBanner) left.host.hideBanner();
    // Both values are set before the scene is loaded, so code that runs in it finds the new ones.
    left.goingToMenu = toMenu;
    GlobalData::MineAppName = appName;
    if (left.host.loadScene) left.host.loadScene("GameFrameLoad");
  };
  state.host.coverScreen ? state.host.coverScreen(whenCovered) : whenCovered();
}

}  // namespace

GameFrameModule* GameFrameEntry::Find(const std::type_info& type) {
  const Modules& modules = Shared().modules;
  // Compares the exact dynamic type: asking for a base class does not find a module derived from
  // it.
  const auto found = std::find_if(modules.rbegin(), modules.rend(),
                                  [&type](const auto& module) { return typeid(*module) == type; });
  return found == modules.rend() ? nullptr : found->get();
}

GameFrameModule* GameFrameEntry::Insert(std::unique_ptr<GameFrameModule> made) {
  State& state = Shared();
  const std::shared_ptr<GameFrameModule> module(std::move(made));
  // Finds the first module of strictly lower priority. With 10, 5, 5, 0 in the list, a new 5 goes
  // just before the 0, behind its equals.
  const auto behind = std::find_if(state.modules.begin(), state.modules.end(), [&module](const auto& other) {
    return other->Priority() < module->Priority();
  });
  // Listed before it is initialised, so a lookup from inside its own Initialize finds it instead
  // of making another.
  state.modules.insert(behind, module);
  if (state.started) {
    module->Initialize();
    module->OnStart();
  }
  return module.get();
}

void GameFrameEntry::Drop(const std::type_info& type) {
  GameFrameModule* const module = Find(type);
  if (!module) return;
  // Runs while the module is still listed, so it can be looked up until its end; afterwards the
  // pointer is only compared.
  module->Shutdown();
  std::erase_if(Shared().modules, [module](const auto& other) { return other.get() == module; });
}

void GameFrameEntry::RaiseCannotCreate(const std::string& className, const std::string& reason) {
  CLog::Error(reason);
  throw GameFrameException(Utility::Text::Format("Can not create module '{0}'.", className));
}

std::vector<GameFrameModule*> GameFrameEntry::GetAllModule() {
  std::vector<GameFrameModule*> modules;
  for (const auto& module : Shared().modules) modules.push_back(module.get());
  return modules;
}

void GameFrameEntry::Initialize(GameFrameModule* module, std::function<void()> callback) {
  // Stored first, because Initialize may finish at once and FinishInitialize then takes the
  // callback.
  module->initCompleteCallback = std::move(callback);
  module->Initialize();
}

void GameFrameEntry::Start() {
  Shared().started = true;  // modules that are first asked for from now on start by themselves
  ForEachModule([](GameFrameModule& module) { module.OnStart(); });
  // Ends the change that Leave began; the next one is accepted from here on.
  Shared().leaving = false;
}

bool GameFrameEntry::IsStarted() {
  return Shared().started;
}

void GameFrameEntry::Update(float elapseSeconds, float realElapseSeconds) {
  Shared().ended.clear();
  if (!Shared().started) return;
  ForEachModule([=](GameFrameModule& module) { module.OnUpdate(elapseSeconds, realElapseSeconds); });
}

void GameFrameEntry::LateUpdate() {
  if (Shared().started) ForEachModule([](GameFrameModule& module) { module.OnLateUpdate(); });
}

void GameFrameEntry::ResourcesModuleUpdate(float elapseSeconds, float realElapseSeconds) {
  // After a shutdown the entry is no longer started, so frames arrive here, and this is where the
  // ended modules are let go.
  Shared().ended.clear();
  if (Shared().started) return;
  ForEachModule([=](GameFrameModule& module) {
    if (module.UpdatesBeforeStart() && module.isInitialized)
      module.OnUpdate(elapseSeconds, realElapseSeconds);
  });
}

void GameFrameEntry::Shutdown() {
  State& state = Shared();
  // Cleared first, so a module made while the others shut down is neither initialised nor started
  // by Insert.
  state.started = false;
  // The list itself stays filled during the walk, so modules can still find one another while they
  // shut down, lowest priority first.
  state.ended = state.modules;
  for (auto module = state.ended.rbegin(); module != state.ended.rend(); ++module) {
    try {
      (*module)->Shutdown();
    } catch (...) {
      LogCallbackException();
    }
  }
  state.modules.clear();
  // Walks a copy, so a callback may change the host's list.
  for (const auto& call : std::vector(state.host.onShutdown)) call();
}

void GameFrameEntry::EnterHomeUI() {
  State& state = Shared();
  // Counted before the callback, so the first opening reports 1.
  ++state.homeEntries;
  const auto seconds = static_cast<float>(engine::Clock::SteadySeconds());
  if (state.host.checkPermissions) state.host.checkPermissions(state.homeEntries, seconds);
  if (state.host.showUpdateDialog) state.host.showUpdateDialog();
}

void GameFrameEntry::StartGame(const std::string& appName, const std::string& menuScene) {
  Leave(appName, menuScene, false);
}
void GameFrameEntry::BackToGameGameMenu() {
  // Without the callback, or when it answers no, the name is "-1".
  const auto& isOurs = Host().isHomeScreenOurs;
  Leave(isOurs && isOurs() ? "0" : "-1", "", true);
}
bool GameFrameEntry::IsGoingToMenu() {
  return Shared().goingToMenu;
}
const std::string& GameFrameEntry::MenuScene() {
  return Shared().menuScene;
}
GameFrameHost& GameFrameEntry::Host() {
  return Shared().host;
}

}  // namespace GameFrame
