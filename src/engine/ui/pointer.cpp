/*
 * Turns touches, mouse and wheel into calls on the handlers of scene objects. A frame follows the
 * touches first, then the hovering mouse, and then tells the selected object. A press remembers at
 * its start which object gets the click and which the drag, and those keep hearing it wherever the
 * pointer moves; hovering and dropping go by what lies under the point at that moment. Handlers
 * can destroy objects, so a press holds them as handles that may have become empty by the next
 * event.
 */
#include "engine/ui/pointer.h"

#include <algorithm>
#include <array>
#include <exception>
#include <string>
#include <utility>
#include <vector>

#include <glm/geometric.hpp>

#include "engine/base/log.h"
#include "engine/base/reset.h"
#include "engine/input/input.h"
#include "engine/render/drawable.h"
#include "engine/scene/collider.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/canvas_walk.h"
#include "engine/ui/graphic.h"

namespace engine {
namespace {

constexpr float kDragUnits = 14;  // a finger moves so far while it taps

// One touch from its beginning to its end, or the mouse that hovers.
struct Press {
  bool down = false, dragging = false;
  Vec2 start{0}, last{0};
  // hit is what lay under the press; clicks and drags are the nearest objects, from there upwards,
  // that want those events. They can be the same object, or empty.
  Handle<SceneObject> hit, clicks, drags, hovered;
};

// Indexed by touch id; Frame skips ids outside the array.
std::array<Press, Input::kMostTouches> presses;
Press mouse;
Handle<SceneObject> selected;

const OnReset reset(ResetStep::Memory, &PointerInput::Clear);

using Wants = bool (PointerHandler::*)() const;
using Hears = void (PointerHandler::*)(const PointerEvent&);

// Without a wants, an enabled handler of whatever kind is enough.
bool Any(const SceneObject* object, Wants wants) {
  for (const auto& component : object->Components()) {
    const auto* handler = dynamic_cast<const PointerHandler*>(component.get());
    if (handler && component->Enabled() && (!wants || (handler->*wants)())) return true;
  }
  return false;
}

SceneObject* Nearest(SceneObject* object, Wants wants) {
  while (object && !Any(object, wants)) object = object->Parent();
  return object;
}

// None where a group above keeps clicks from it, as in a window that closes: what lies around it gets none
// either.
SceneObject* ClickedAt(SceneObject* hit) {
  SceneObject* object = Nearest(hit, &PointerHandler::WantsClick);
  return object && CanvasGroup::LetsInteract(object) ? object : nullptr;
}

// Handlers end objects, their own included, and take components away.
template <class Call>
void ForHandlers(const Handle<SceneObject>& object, Call call) {
  // The object and its component count are looked up again in each step, since the handler before
  // may have changed both.
  for (size_t i = 0; object && i < object->Components().size(); ++i) {
    Component* component = object->Components()[i].get();
    auto* handler = dynamic_cast<PointerHandler*>(component);
    if (!handler || !component->Enabled()) continue;
    // A handler that throws is logged, and the ones after it still hear the event.
    try {
      call(*handler);
    } catch (const std::exception& error) {
      Log::Write(LogKind::Exception,
                 std::string("Input for \"") + component->Object()->Name() + "\" failed: " + error.what());
    }
  }
}

void Send(const Handle<SceneObject>& object, Hears hears, const PointerEvent& event) {
  ForHandlers(object, [&](PointerHandler& handler) { (handler.*hears)(event); });
}

bool IsWithinMasks(const CanvasWalk& walk, int mask, Vec2 point) {
  // Masks lie within each other: the point has to be inside the whole chain, which a negative
  // index ends.
  for (; mask >= 0; mask = walk.Mask(mask).above) {
    const SceneObject* object = walk.Mask(mask).object;
    if (!object->Rect()->LocalBox().Contains(Vec2(object->ToLocal(Vec3(point, object->Position().z)))))
      return false;
  }
  return true;
}

bool IsHit(const CanvasWalk::Item& item, Vec2 point) {
  const auto role = item.component->GetRole();
  if (!item.touchable || role == Component::Role::Drawable) return false;
  // The point has no depth of its own and takes that of the object.
  const Vec2 local(item.object->ToLocal(Vec3(point, item.object->Position().z)));
  if (role != Component::Role::Graphic) return item.object->Rect()->LocalBox().Contains(local);
  const auto* graphic = static_cast<const Graphic*>(item.component);
  // A control is hit by its own picture even where that lets touches pass.
  const bool controls =
      item.object->Has(Component::Role::Touch) || item.object->Has(Component::Role::Control);
  return (graphic->takesTouches || controls) && graphic->IsHit(local);
}

void Hover(Press& press, SceneObject* over, const PointerEvent& event) {
  const Handle<SceneObject> now = over;
  if (press.hovered == now) return;
  // Stored before anyone is told, so that a handler finds the new state; the exit comes before the
  // enter.
  const auto before = std::exchange(press.hovered, now);
  Send(before, &PointerHandler::OnPointerExit, event);
  Send(now, &PointerHandler::OnPointerEnter, event);
}

bool IsMouse(int touch) {
  return touch == 0 && Input::HasMouse();
}

void Begin(Press& press, const Touch& touch, PointerEvent& event) {
  SceneObject* hit = PointerInput::Topmost(touch.position);
  if (hit) Input::MarkOverUi(touch.id);
  if (!hit) hit = PointerInput::InWorld(touch.position);
  press = Press();
  // A mouse that presses stays where it hovered.
  if (IsMouse(touch.id)) press.hovered = std::exchange(mouse.hovered, nullptr);
  press.down = true;
  press.start = press.last = event.press = touch.position;
  press.hit = event.target = hit;
  press.clicks = ClickedAt(hit);
  press.drags = Nearest(hit, &PointerHandler::WantsDrag);
  // A press where nothing takes clicks selects nothing, which is how an InputField notices a press
  // beside it.
  PointerInput::Select(press.clicks.Get());
  Hover(press, Nearest(hit, nullptr), event);
  Send(press.clicks, &PointerHandler::OnPointerDown, event);
  // An object that wants both clicks and drags hears the press once.
  if (!(press.drags == press.clicks)) Send(press.drags, &PointerHandler::OnPointerDown, event);
}

void StartDrag(Press& press, PointerEvent& event) {
  press.dragging = event.dragging = true;
  // What only wanted a click is let go: the touch belongs to the drag now.
  if (press.drags && !(press.drags == press.clicks)) {
    // It has heard OnPointerDown and so gets its OnPointerUp; with clicks empty, End sends it
    // nothing more.
    Send(press.clicks, &PointerHandler::OnPointerUp, event);
    press.clicks = nullptr;
  }
  Send(press.drags, &PointerHandler::OnBeginDrag, event);
}

void Move(Press& press, PointerEvent& event) {
  SceneObject* over = PointerInput::Topmost(event.position);
  Hover(press, Nearest(over, nullptr), event);
  // Divided into units, so that the threshold does not hang on the pixel density: at 2 pixels per
  // unit a drag begins after 28 pixels.
  const float way = glm::distance(event.position, press.start) / Screen::PixelsPerUnit();
  if (!press.dragging && press.drags && way >= kDragUnits) StartDrag(press, event);
  // The move that starts a drag is also its first OnDrag.
  if (press.dragging) Send(press.drags, &PointerHandler::OnDrag, event);
}

void End(Press& press, PointerEvent& event, bool canceled) {
  SceneObject* over = PointerInput::Topmost(event.position);
  if (!over) over = PointerInput::InWorld(event.position);
  // The release has to lead to the same object as the press; a different child of it will do,
  // since ClickedAt walks upwards. This is settled before handlers run, as they could change what
  // lies there.
  const bool clicked = !canceled && !press.dragging && press.clicks && press.clicks == ClickedAt(over);
  // The slot is emptied first, so the press is over for whoever looks during the calls below,
  // which work on the copy.
  const Press ended = std::exchange(press, Press());
  Send(ended.clicks, &PointerHandler::OnPointerUp, event);
  if (clicked) Send(ended.clicks, &PointerHandler::OnClick, event);
  if (!(ended.drags == ended.clicks)) Send(ended.drags, &PointerHandler::OnPointerUp, event);
  if (ended.dragging) {
    // The object below hears the drop before the dragged one hears the end; a canceled drag has an
    // end but no drop.
    if (!canceled) Send(Nearest(over, nullptr), &PointerHandler::OnDrop, event);
    Send(ended.drags, &PointerHandler::OnEndDrag, event);
  }
  if (IsMouse(event.touch)) {
    // A mouse stays where it is when its button goes up, so the hovering goes back to it, and the
    // stored position keeps FollowMouse from seeing a move. A lifted finger leaves what it was
    // over.
    mouse.hovered = ended.hovered;
    mouse.last = event.position;
  } else {
    Send(ended.hovered, &PointerHandler::OnPointerExit, event);
  }
}

void Follow(const Touch& touch) {
  Press& press = presses[touch.id];
  PointerEvent event;
  event.touch = touch.id;
  event.position = touch.position;
  event.press = press.start;
  event.delta = touch.position - press.last;
  event.target = press.hit.Get();
  event.dragging = press.dragging;
  press.last = touch.position;
  switch (touch.phase) {
    case TouchPhase::Began:
      Begin(press, touch, event);
      break;
    case TouchPhase::Moved:
      if (press.down) Move(press, event);
      break;
    case TouchPhase::Stationary:
      break;
    case TouchPhase::Ended:
    case TouchPhase::Canceled:
      // Movement that arrives together with the end still counts, so a quick swipe becomes a drag
      // and not a click.
      if (press.down && event.delta != Vec2(0)) Move(press, event);
      if (press.down) End(press, event, touch.phase == TouchPhase::Canceled);
      break;
  }
}

void FollowMouse(bool touching) {
  PointerEvent event;
  event.position = Input::Pointer();
  event.delta = event.position - mouse.last;
  // While there are touches the mouse is left alone; with its button down it is itself followed as
  // touch 0.
  if (touching || !Input::HasMouse()) return;
  const bool wheel = Input::Wheel() != 0;
  // Nothing is searched for a resting mouse, so an object that slides under it is not entered
  // until the mouse moves or the wheel turns.
  if (event.delta == Vec2(0) && !wheel) return;
  mouse.last = event.position;
  SceneObject* over = PointerInput::Topmost(event.position);
  event.target = over;
  Hover(mouse, Nearest(over, nullptr), event);
  if (wheel)
    ForHandlers(Nearest(over, &PointerHandler::WantsScroll), [](PointerHandler& handler) {
      // The object was chosen because one of its handlers wants the wheel; its others may not.
      if (handler.WantsScroll()) handler.OnScroll(Input::Wheel());
    });
}

void TellSelected() {
  if (!selected) return;
  ForHandlers(selected, [](PointerHandler& handler) { handler.OnUpdateSelected(); });
  constexpr std::pair<std::string_view, Vec2> kWays[] = {
      {"Left", {-1, 0}}, {"Right", {1, 0}}, {"Up", {0, 1}}, {"Down", {0, -1}}};
  for (const auto& [key, way] : kWays)
    if (Input::KeyWentDown(key)) ForHandlers(selected, [&](PointerHandler& handler) { handler.OnMove(way); });
}

}  // namespace

void PointerInput::Frame() {
  // Callbacks may clear the input.
  static std::vector<Touch> touches;
  touches = Input::Touches();
  for (const Touch& touch : touches)
    if (touch.id >= 0 && touch.id < Input::kMostTouches) Follow(touch);
  FollowMouse(!touches.empty());
  TellSelected();
}

SceneObject* PointerInput::Topmost(Vec2 pixels) {
  const Vec2 point = Canvas::ScreenToCanvas(pixels);
  SceneObject* found = nullptr;
  const CanvasWalk& walk = CanvasWalk::Take();
  walk.FrontToBack([&](const CanvasWalk::Item& item) {
    if (IsHit(item, point) && IsWithinMasks(walk, item.mask, point)) found = item.object;
    return !found;
  });
  return found;
}

SceneObject* PointerInput::InWorld(Vec2 pixels) {
  std::vector<Camera*> cameras = Camera::Live();
  // Higher depth goes first, and cameras of equal depth keep their order. The first camera whose
  // ray hits decides, even if a later one has a nearer collider.
  std::stable_sort(cameras.begin(), cameras.end(), [](auto* a, auto* b) { return a->depth > b->depth; });
  for (const Camera* camera : cameras) {
    const Camera::Ray ray = camera->ScreenRay(pixels);
    if (const auto hit = CastRay(ray.origin, ray.direction)) return hit->object;
  }
  return nullptr;
}

SceneObject* PointerInput::Selected() {
  return selected.Get();
}

void PointerInput::Select(SceneObject* object) {
  if (selected == object) return;
  // Set before the call, so that OnSelect finds its object selected. The former object is not
  // told; it has to compare Selected() itself, as InputField::OnFrame does.
  selected = object;
  ForHandlers(selected, [](PointerHandler& handler) { handler.OnSelect(); });
}

void PointerInput::Clear() {
  presses.fill(Press());
  mouse = Press();
  selected = nullptr;
}

}  // namespace engine
