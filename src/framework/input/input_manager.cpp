/*
 * Turns the touches, wheel and keys of each frame into signals. OnFrame gives a single touch to
 * FollowOne and several to FollowMany, then sees to the wheel and the keys. press_, isTouched_ and
 * areMany_ carry over what later frames need to tell a click, the end of touching and the start of
 * a gesture. The manager is made at first use, stays across scenes and drops its listeners at
 * shutdown.
 */
#include "framework/input/input_manager.h"

#include <algorithm>
#include <utility>

#include "engine/scene/scene_object.h"
#include "framework/core/modules/game_frame_entry.h"

namespace GameFrame {

using engine::Input;
using engine::Touch;
using engine::TouchPhase;

namespace {

constexpr float kClickPixels = 1, kPixelsPerScale = 50;

// A finger that has just lifted can still be in the list, with one of these two phases.
bool IsDown(const Touch& touch) {
  return touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled;
}

}  // namespace

InputManager& InputManager::Instance() {
  static engine::Handle<InputManager> instance;
  if (instance) return *instance;
  auto* object = engine::SceneObject::Create("InputManager");
  object->KeepAcrossScenes();
  instance = object->Add<InputManager>();
  GameFrameEntry::Host().onShutdown.push_back([] {
    if (instance) instance->Shutdown();
  });
  return *instance;
}

void InputManager::Shutdown() {
  for (auto* signal : {&onTouchBegin, &onTouchHold, &onTouchMove, &onTouchEnd, &onClick}) signal->Clear();
  for (auto* signal : {&onMulTouchBegin, &onMulTouchHold, &onMulTouchMove}) signal->Clear();
  onMulTouchEnd.Clear();
  onScale.Clear();
  onKeyDown.Clear();
  onKeyUp.Clear();
  onKeyHold.Clear();
}

void InputManager::OnFrame(float) {
  const Touches touches = Input::Touches();
  // Raised once when the last finger is gone, after a single touch too.
  if (touches.empty() && std::exchange(isTouched_, false)) onMulTouchEnd.Raise();
  isTouched_ = !touches.empty();
  if (touches.size() == 1) {
    FollowOne(touches.front());
  } else if (!touches.empty()) {
    Touches down;
    std::copy_if(touches.begin(), touches.end(), std::back_inserter(down), IsDown);
    FollowMany(down);
  }
  // Set only now, since FollowMany needs the value of the frame before to see whether the gesture
  // is new.
  areMany_ = touches.size() > 1;
  if (Input::Wheel() != 0) onScale.Raise(Input::Wheel());
  FollowKeys();
}

void InputManager::FollowOne(const Touch& touch) {
  if (touch.phase == TouchPhase::Began) {
    press_ = touch.position;
    onTouchBegin.Raise(touch.position);
  } else if (touch.phase == TouchPhase::Moved) {
    onTouchMove.Raise(touch.position);
  } else if (touch.phase == TouchPhase::Stationary) {
    onTouchHold.Raise(touch.position);
  } else if (touch.phase == TouchPhase::Ended) {
    const auto press = std::exchange(press_, std::nullopt);
    onTouchEnd.Raise(touch.position);
    // Only the two ends count, not the time or the way between: a release 0.5 pixels off is a
    // click, one a whole pixel off is not.
    if (press && glm::distance(*press, touch.position) < kClickPixels) onClick.Raise(touch.position);
  }
}

void InputManager::FollowMany(const Touches& down) {
  press_.reset();  // what is left of such a gesture is no click
  if (down.size() < 2) return;
  if (!areMany_) onMulTouchBegin.Raise(down);
  const auto isMoved = [](const Touch& touch) { return touch.phase == TouchPhase::Moved; };
  if (std::none_of(down.begin(), down.end(), isMoved)) return onMulTouchHold.Raise(down);
  onMulTouchMove.Raise(down);
  const engine::Vec2 now = down[1].position - down[0].position, change = down[1].delta - down[0].delta;
  // `now - change` is the gap of the frame before: going from 100 to 150 pixels gives 1, while
  // fingers that move side by side give 0 and no call.
  const float scale = (glm::length(now) - glm::length(now - change)) / kPixelsPerScale;
  if (scale != 0) onScale.Raise(scale);
}

void InputManager::FollowKeys() {
  for (const engine::KeyEvent& event : std::vector(Input::Keys())) {
    // Keeps a repeated press from raising onKeyDown again. Down, down, up of one key gives
    // onKeyDown with onKeyHold, then onKeyHold alone, then onKeyUp.
    const bool isHeld = std::find(heldKeys_.begin(), heldKeys_.end(), event.key) != heldKeys_.end();
    if (event.down && !isHeld) {
      heldKeys_.push_back(event.key);
      onKeyDown.Raise(event.key);
    } else if (!event.down) {
      std::erase(heldKeys_, event.key);
      onKeyUp.Raise(event.key);
    }
    if (!heldKeys_.empty()) onKeyHold.Raise(std::vector(heldKeys_));
  }
}

}  // namespace GameFrame
