/*
 * Plays the game at random to see whether it keeps going. Wander asks a Wanderer for one command
 * after another, writes it to the log and runs it through Script::Do, just as a line of a file
 * would be. The Wanderer mostly taps a control that can be reached now, preferring names it has
 * seldom chosen, and at times drags, taps anywhere or does something unexpected. Its choices come
 * from one seeded generator, so they repeat as long as the game shows the same things.
 */
#include <exception>
#include <map>
#include <random>
#include <string>
#include <vector>

#include "app/script/actions.h"
#include "app/script/commands.h"
#include "app/script/parts.h"
#include "app/script/script.h"
#include "engine/app/window.h"
#include "engine/base/log.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/scenes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_walk.h"
#include "engine/ui/pointer.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/ui/ui_module.h"
#include "game/play/touch/judging/touch_control.h"

namespace app {

using engine::SceneObject;
using engine::Vec2;

namespace {

constexpr int kPatience = 200;  // attempts without anything to press; a store may take a minute to answer

bool IsPlaying() {
  return Proj_Pvlo::Touch::TouchControl::I().ActiveUpdate();
}

GameFrame::UIModule& Windows() {
  return *GameFrame::GameFrameEntry::GetModule<GameFrame::UIModule>();
}

// "MusicInfoUI.btnPlay": the rows of a list share a name.
std::string NameOf(const SceneObject* control) {
  // Climbs to the nearest object whose name ends in "UI", the control itself included, or else to
  // the root.
  const SceneObject* window = control;
  while (window->Parent() && !window->Name().ends_with("UI")) window = window->Parent();
  return window->Name() + '.' + control->Name();
}

int CountBelow(const SceneObject* object) {
  // Starts at 1 for the object itself, so a leaf counts as 1.
  int count = 1;
  for (const auto& child : object->Children()) count += CountBelow(child.get());
  return count;
}

std::string State() {
  int objects = 0;
  for (const SceneObject* root : engine::Scenes::Roots()) objects += CountBelow(root);
  std::string state = std::to_string(objects) + " objects; open:";
  for (const std::string& name : Windows().OpenNames()) state += ' ' + name;
  return state;
}

Vec2 MiddleOf(const SceneObject* control) {
  return engine::Canvas::CanvasToScreen(control->Rect()->CanvasBox().Center());
}

// All that would hear a press now.
std::vector<const SceneObject*> ControlsInReach() {
  std::vector<const SceneObject*> shown;
  // First come the touchable objects that hear their own press; one that merely passes it to a
  // parent is left out.
  engine::CanvasWalk::Take().BackToFront([&](const engine::CanvasWalk::Item& item) {
    if (item.touchable && NearestControl(item.object) == item.object) shown.push_back(item.object);
    return true;
  });
  // Then those go whose middle is covered: a press there would be heard by something else, and Tap
  // presses just that point.
  std::erase_if(shown, [](const SceneObject* object) {
    return NearestControl(engine::PointerInput::Topmost(MiddleOf(object))) != object;
  });
  return shown;
}

// A player without a plan, who likes best what was not tried yet.
class Wanderer {
 public:
  explicit Wanderer(int seed) : random_(seed) {}
  // The next command; none when there is nothing to press.
  std::string Next();

 private:
  // Draws from 0 to end - 1, so end must be at least 1; Below(40) gives 0 to 39.
  int Below(size_t end) { return std::uniform_int_distribution(0, static_cast<int>(end) - 1)(random_); }
  template <class List>
  const auto& AnyOf(const List& list) {
    return list[Below(list.size())];
  }
  std::string AnyPoint();
  std::string Tap();
  std::string Play();
  std::string Surprise();

  std::mt19937 random_;
  // How often each name was chosen; rows that share a name share the count.
  std::map<std::string, int> tried_;
};

std::string Wanderer::Next() {
  // Each chance applies to what the earlier ones left over: 1 in 40, then twice 1 in 25, so about
  // 90 of 100 turns reach the last two lines. During play, half of those go to Play.
  if (Below(40) == 0) return Surprise();
  if (Below(25) == 0) return "drag " + AnyPoint() + ' ' + AnyPoint() + " 0.2";
  if (Below(25) == 0) return "tap " + AnyPoint();
  if (IsPlaying() && Below(2) == 0) return Play();
  return Tap();
}

std::string Wanderer::AnyPoint() {
  const Vec2 size = engine::Window::Size();
  return std::to_string(Below(size.x)) + ' ' + std::to_string(Below(size.y));
}

std::string Wanderer::Tap() {
  const std::vector<const SceneObject*> controls = ControlsInReach();
  // No command at all; Wander counts such turns.
  if (controls.empty()) return "";
  std::vector<double> weights;
  // A name not chosen yet weighs 1 and one chosen three times 0.25, so the new one is four times
  // as likely, yet old ones stay possible.
  for (const SceneObject* control : controls) weights.push_back(1.0 / (1 + tried_[NameOf(control)]));
  const SceneObject* next =
      controls[std::discrete_distribution<size_t>(weights.begin(), weights.end())(random_)];
  ++tried_[NameOf(next)];
  const Vec2 point = MiddleOf(next);
  // Screen points count from the bottom but the tap command from the top: in a window 720 high, y
  // 700 becomes 20. The name behind '#' is for the reader of the log, as Words drops it.
  return "tap " + std::to_string(point.x) + ' ' + std::to_string(engine::Window::Size().y - point.y) +
         "  # " + NameOf(next);
}

std::string Wanderer::Play() {
  static const std::vector<std::string> kWays{
      "autoplay perfect 5", "autoplay great 20", "autoplay good 3", "autoplay none 4",
      "autoplay perfect",   "win 100",           "win 60",          "lose"};
  return AnyOf(kWays);
}

// What comes from outside the game, or only to scripts.
std::string Wanderer::Surprise() {
  static const std::vector<std::string> kSurprises{
      R"(device send showVantuGame {"gameName": "Proj_Pvlo"})",  // it starts anew
      "key Escape",
      "focus lost",
      "focus back",
      "wait 20",
      "type Swan",
      "size 1024 768",
      "size 2400 1080",
      "size 1280 720"};
  // One action is drawn from all of them, but only these three are used, with one of their own
  // choices; any other draw falls through to the fixed list.
  const Action& action = AnyOf(Actions::All());
  if (action.Name() == "date" || action.Name() == "device" || action.Name() == "give")
    return action.Name() + ' ' + AnyOf(action.choices());
  return AnyOf(kSurprises);
}

void Wander(Script& script, const Words& words) {
  Wanderer wanderer(static_cast<int>(words.Number(2, 1)));
  int idle = 0;
  for (int i = 0; i < words.Whole(1); ++i) {
    if (i % 100 == 0) engine::Log::Write(engine::LogKind::Info, "Wandering: " + State());
    const std::string next = wanderer.Next();
    // Only turns in a row add up, as any command sets this back to 0. The waits below average 0.5
    // seconds, so 200 idle turns last about 100 seconds, longer than the minute a store may take.
    idle = next.empty() ? idle + 1 : 0;
    if (idle == kPatience) Fail("nothing can be pressed any more; " + State());
    // Written before the command runs, so if the program ends in it, the log already names it.
    engine::Log::Write(engine::LogKind::Info, "Wandering: " + next);
    try {
      // A command that fails is noted and the walk goes on; the Fail above stands outside this
      // block and does end it.
      if (!next.empty()) script.Do(next);
    } catch (const std::exception& error) {
      engine::Log::Write(engine::LogKind::Info, std::string("Wandering: not possible, ") + error.what());
    }
    // Every third turn waits just 0.1 seconds, so the next press can come while the game is still
    // busy with the last.
    script.Wait(i % 3 == 0 ? 0.1 : 0.7);
  }
}

}  // namespace

void AddWanderCommand() {
  Script::AddCommand(
      "wander",
      "wander TIMES [SEED]  press so many things at random, rather those not tried yet; the log\n"
      "  tells each as a command",
      Wander);
}

}  // namespace app
