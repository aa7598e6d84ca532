/*
 * Gathers touches, keys and text between frames and shows them to the game a frame at a time. Most
 * Push methods add to the `new` halves of one shared State; BeginFrame turns these into the
 * current halves, which the getters hand out. Touch events go through Take, which holds back what
 * would hide a beginning or an end. The pointer is the exception: PushPointerMove sets it at once.
 * Nothing here locks, so pushing and reading belong on one thread.
 */
#include "engine/input/input.h"

#include <algorithm>
#include <utility>

#include "engine/base/clock.h"
#include "engine/base/reset.h"

namespace engine {

std::function<void(bool)> Input::onTextWanted;
std::function<void(const Box&)> Input::onTextPlace;
std::function<bool(int, TouchPhase, Vec2)> Input::onTouch;

namespace {

struct State {
  std::vector<Touch> touches;
  std::vector<Touch> newTouches;  // events in order; what a frame can't show yet waits for the next one
  std::vector<KeyEvent> keys, newKeys;
  std::vector<std::string> heldKeys;
  std::string typed, newTyped, composed, newComposed;
  float wheel = 0, newWheel = 0;
  Vec2 pointer{-1};
  bool pressureSupported = false, mouse = false;
};

State& Get() {
  static State& state = *new State;
  return state;
}

const OnReset reset(ResetStep::Memory, &Input::Clear);

Touch* Find(int id) {
  for (Touch& touch : Get().touches)
    if (touch.id == id) return &touch;
  return nullptr;
}

bool HasEnded(const Touch& touch) {
  return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
}

// Adding to the delta sums several moves within one frame: going from 10 to 13 to 18 gives 8.
void MoveTo(Touch& touch, const Touch& event) {
  touch.delta += event.position - touch.position;
  touch.position = event.position;
  touch.pressure = event.pressure;
  touch.time = event.time;
}

// False when the frame can't show it: a touch begins or ends once a frame.
bool Take(const Touch& event) {
  Touch* touch = Find(event.id);
  if (event.phase == TouchPhase::Began) {
    // A finger that ended in this frame keeps its entry until the next one, so a new touch with
    // the same id has to wait.
    if (touch && HasEnded(*touch)) return false;
    // A touch beyond the limit is dropped yet counts as taken; its later events then find no entry
    // and are dropped too.
    if (!touch && Get().touches.size() < Input::kMostTouches) Get().touches.push_back(event);
    return true;
  }
  if (!touch || HasEnded(*touch)) return true;
  // The frame of its beginning shows where and when it began.
  if (touch->phase == TouchPhase::Began) return false;
  const bool ends = event.phase == TouchPhase::Ended || event.phase == TouchPhase::Canceled;
  MoveTo(*touch, event);
  touch->phase = ends ? event.phase : TouchPhase::Moved;
  return true;
}

// Example: beginning, move and end all arrive before one frame. That frame shows Began, the next
// shows Ended with the whole delta, and the one after no longer has the touch.
void TakeTouches() {
  auto& state = Get();
  std::erase_if(state.touches, HasEnded);
  for (Touch& touch : state.touches) touch.phase = TouchPhase::Stationary, touch.delta = Vec2(0);
  // Once an event has to wait, all later ones of its touch do.
  unsigned waiting = 0;
  std::erase_if(state.newTouches, [&](const Touch& event) {
    // Ids 32 apart share a bit; the worst that does is to make one wait for the other.
    const unsigned bit = 1u << (event.id & 31);
    if (!(waiting & bit) && Take(event)) return true;
    waiting |= bit;
    return false;
  });
  if (!state.touches.empty()) state.pointer = state.touches.front().position;
}

}  // namespace

const std::vector<Touch>& Input::Touches() {
  return Get().touches;
}
bool Input::PressureSupported() {
  return Get().pressureSupported;
}
Vec2 Input::Pointer() {
  return Get().pointer;
}
bool Input::HasMouse() {
  return Get().mouse;
}
float Input::Wheel() {
  return Get().wheel;
}
const std::vector<KeyEvent>& Input::Keys() {
  return Get().keys;
}
const std::string& Input::Typed() {
  return Get().typed;
}
const std::string& Input::Composed() {
  return Get().composed;
}

bool Input::KeyWentDown(std::string_view key) {
  return std::any_of(Get().keys.begin(), Get().keys.end(),
                     [&](const KeyEvent& event) { return event.key == key && event.down && !event.repeat; });
}

bool Input::KeyHeld(std::string_view key) {
  const auto& held = Get().heldKeys;
  // A key pressed and released between two frames is already out of heldKeys, yet counts as held
  // for the frame that shows it.
  return KeyWentDown(key) || std::find(held.begin(), held.end(), key) != held.end();
}

void Input::PushTouch(int id, TouchPhase phase, Vec2 position, float pressure) {
  if (onTouch && onTouch(id, phase, position)) return;
  // Only devices that measure it report anything but 0 and 1.
  Get().pressureSupported |= pressure > 0 && pressure < 1;
  Touch touch;
  touch.id = id;
  touch.phase = phase;
  touch.position = position;
  touch.pressure = pressure;
  touch.time = Clock::SteadySeconds();
  Get().newTouches.push_back(touch);
}

void Input::PushPointerMove(Vec2 position) {
  Get().pointer = position;
  Get().mouse = true;
}
void Input::PushWheel(float lines) {
  Get().newWheel += lines;
}
void Input::PushKey(std::string_view key, bool down, bool repeat) {
  Get().newKeys.push_back({std::string(key), down, repeat, Clock::SteadySeconds()});
}
void Input::PushTyped(std::string_view text) {
  Get().newTyped += text;
}
void Input::PushComposed(std::string_view text) {
  Get().newComposed = text;
}

bool Input::HasMore() {
  return !Get().newTouches.empty();
}

void Input::MarkOverUi(int id) {
  if (Touch* touch = Find(id)) touch->overUi = true;
}

void Input::BeginFrame() {
  auto& state = Get();
  TakeTouches();
  state.keys.swap(state.newKeys);
  state.newKeys.clear();
  // Erasing first keeps a key in the list once, however often it repeats.
  for (const KeyEvent& event : state.keys) {
    std::erase(state.heldKeys, event.key);
    if (event.down) state.heldKeys.push_back(event.key);
  }
  state.typed.swap(state.newTyped);
  state.newTyped.clear();
  // Copied, not swapped: a composition stays until another or an empty one is pushed.
  state.composed = state.newComposed;
  state.wheel = std::exchange(state.newWheel, 0.f);
}

void Input::Clear() {
  // Events not yet shown go too; the callbacks are static members outside State and stay.
  Get() = State();
}

}  // namespace engine
