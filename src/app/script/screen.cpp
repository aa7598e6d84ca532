/*
 * Shows things on demand so that a script can look at them: a bare template, a whole screen, or an
 * effect. The windows and effects come from the game's own modules, and what can't be found ends
 * the command through Fail. Loading takes frames, so view drives the script's clock itself, while
 * open is a routine that waits until its window is loaded or gone.
 */
#include "app/script/actions.h"
#include "app/script/commands.h"
#include "app/script/parts.h"
#include "app/script/script.h"
#include "engine/base/handle.h"
#include "engine/base/numbers.h"
#include "engine/render/drawable.h"
#include "engine/scene/scene_object.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/effects/effect_module.h"
#include "framework/ui/ui_module.h"
#include "game/config/main/rooms.h"

namespace app {

using engine::SceneObject;

namespace {

GameFrame::UIModule& Windows() {
  return *GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>();
}

void View(Script& script, const Words& words) {
  // Outlives the command, so that the next view can remove this template before it loads another;
  // one at a time is on show.
  static engine::Handle<SceneObject> viewed;
  const std::string& path = words.Text(1);
  if (!script.WaitFor([] { return Windows().isInitialized; }, 30)) Fail("the windows are not ready");
  SceneObject::Destroy(viewed.Get());
  bool answered = false;
  Windows().LoadUI(path, "UIMessage", [&](SceneObject* object) {
    viewed = object;
    answered = true;
  });
  script.WaitFor([&] { return answered; }, 30);
  if (!viewed) Fail("there is no such template");
  script.Wait(0.5);
}

engine::Routine Open(Words words) {
  GameFrame::UIArgs args;
  // Word 0 is the command and word 1 the screen, so arguments begin at 2; Whole cuts off
  // fractions, and "open X 3 4" passes 3 and 4.
  for (size_t i = 2; i < words.Count(); ++i) args.emplace_back(words.Whole(i));
  GameFrame::BaseUI* window = Windows().Open("", words.Text(1), std::move(args));
  if (!window) Fail("there is no such screen");
  const auto isLoaded = [window] { return window->IsLoadedOrDisposed(); };
  co_await Reached(isLoaded, 30);
}

// Effects in the world are seen as over the play field, also where there is none.
void NeedCamera() {
  // A camera that is already live is left as it stands.
  if (!engine::Camera::Live().empty()) return;
  SceneObject* camera = SceneObject::Create("Camera");
  camera->SetPosition({0, 6.5f, -10.5f});
  camera->SetLocalEuler({25, 0, 0});
  camera->Add<engine::Camera>()->fieldOfView = 35;
}

void ShowEffect(Script&, const Words& words) {
  auto* effects = GameFrame::GameFrameEntry::GetModule<GameFrame::EffectModule>();
  const int id = words.Whole(1);
  // The second word decides the form: "effect 12 1.5 3" has a number there and shows effect 12 in
  // the world at (1.5, 0, 3); otherwise the word is taken as the path of a part.
  if (const auto x = engine::ToNumber<double>(words.Text(2))) {
    NeedCamera();
    if (!effects->Show(id, {*x, 0, words.Number(3)}, nullptr, -1, -1)) Fail("there is no such effect");
  } else {
    SceneObject* parent = FindPart(words.Text(2));
    if (!parent) Fail(words.Text(2) + " is not there");
    if (!effects->Show(id, parent)) Fail("there is no such effect");
  }
}

}  // namespace

void AddScreenCommands() {
  Script::AddCommand("view", "view FOLDER/TEMPLATE  put a screen's template on top, as it was packed", View);
  Actions::Add({"open SCREEN [NUMBER …]  open a screen by its class, with its arguments", Open,
                Proj_Pvlo::AllScreenNames});
  Script::AddCommand(
      "effect",
      "effect ID SCREEN.PART | effect ID X Z  show an effect on a screen, or in the world of the play field",
      ShowEffect);
}

}  // namespace app
