#pragma once

#include "engine/base/signal.h"
#include "engine/ui/pointer.h"

namespace GameFrame {

// Tells once when its object has been held for a while, and when the finger then lifts or leaves.
class LongPressEventTrigger : public engine::ComponentOf<LongPressEventTrigger>,
                              public engine::PointerHandler {
 public:
  LongPressEventTrigger() { role_ = Role::Touch; }
  float durationThreshold = 0.7f;            // seconds of game time
  engine::Signal<engine::Vec2> onLongPress;  // where the press began, in pixels
  engine::Signal<> released;

  void OnPointerDown(const engine::PointerEvent& event) override {
    pressed_ = true;
    fired_ = false;
    held_ = 0;
    place_ = event.position;
  }
  void OnPointerUp(const engine::PointerEvent&) override { End(); }
  void OnPointerExit(const engine::PointerEvent&) override { End(); }
  void OnDisable() override { End(); }
  void OnFrame(float seconds) override {
    if (!pressed_ || fired_ || (held_ += seconds) <= durationThreshold) return;
    fired_ = true;
    onLongPress.Raise(place_);
  }
  unsigned Steps() const override { return kFrame; }

 private:
  void End() {
    const bool tells = pressed_ && fired_;
    pressed_ = false;
    if (tells) released.Raise();
  }
  bool pressed_ = false, fired_ = false;
  float held_ = 0;
  engine::Vec2 place_{0};
};

}  // namespace GameFrame
