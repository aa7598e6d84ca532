#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/signal.h"
#include "engine/input/input.h"
#include "engine/scene/component.h"

namespace GameFrame {

// Gestures anywhere on the screen, whatever lies there, for those who are no control themselves. Places are
// in pixels from the lower left; a mouse is a finger. It outlives scenes; when the game ends all listeners
// go.
//
//   InputManager::Instance().onClick.Add(this, [this](engine::Vec2 place) { … });
class InputManager : public engine::ComponentOf<InputManager> {
 public:
  static InputManager& Instance();

  // A single finger: while it is down there is a hold or a move in every frame. It has clicked when it lifts
  // where it came down.
  engine::Signal<engine::Vec2> onTouchBegin, onTouchHold, onTouchMove, onTouchEnd, onClick;
  // Two fingers or more, with all that are down; the end comes once none is left, also after a single one.
  using Touches = std::vector<engine::Touch>;
  engine::Signal<const Touches&> onMulTouchBegin, onMulTouchHold, onMulTouchMove;
  engine::Signal<> onMulTouchEnd;
  // The first two fingers have moved apart, by 1 for every 50 pixels, or together: below 0. The wheel does
  // the same.
  engine::Signal<float> onScale;
  // The names of keys are those of engine::Input. The hold comes with every key event, also of a key that
  // repeats, with all keys that are down in the order in which they were pressed.
  engine::Signal<const std::string&> onKeyDown, onKeyUp;
  engine::Signal<const std::vector<std::string>&> onKeyHold;

  void Shutdown();  // without listeners from now on

  unsigned Steps() const override { return kFrame; }
  void OnFrame(float seconds) override;

 private:
  void FollowOne(const engine::Touch& touch);
  void FollowMany(const Touches& down);
  void FollowKeys();

  bool isTouched_ = false, areMany_ = false;
  std::optional<engine::Vec2> press_;  // where the single finger came down
  std::vector<std::string> heldKeys_;
};

}  // namespace GameFrame
