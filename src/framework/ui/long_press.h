#pragma once

#include "engine/base/signal.h"
#include "engine/scene/attributes.h"
#include "engine/time/game_time.h"
#include "engine/ui/pointer.h"

namespace GameFrame {

// Tells once when its object has been held for a while, and when the finger then lifts or leaves. Attributes:
// seconds (of game time).
class LongPressEventTrigger : public engine::ComponentOf<LongPressEventTrigger>,
                              public engine::PointerHandler {
 public:
  LongPressEventTrigger() { role_ = Role::Touch; }
  float durationThreshold = 0.7f;
  engine::Signal<engine::Vec2> onLongPress;  // where the press began, in pixels
  engine::Signal<> released;

  void Load(const engine::Attributes& attributes) override {
    durationThreshold = attributes.Number("seconds", durationThreshold);
  }
  void OnPointerDown(const engine::PointerEvent& event) override {
    pressed_ = true;
    fired_ = false;
    start_ = engine::GameTime().Time();
    place_ = event.position;
  }
  void OnPointerUp(const engine::PointerEvent&) override { End(); }
  void OnPointerExit(const engine::PointerEvent&) override { End(); }
  void OnDisable() override { End(); }
  void OnFrame(float seconds) override {
    if (!pressed_ || fired_ || engine::GameTime().Time() - start_ <= durationThreshold) return;
    fired_ = true;
    onLongPress.Raise(place_);
  }
  unsigned Steps() const override { return kFrame; }

 protected:
  bool HasFired() const { return fired_; }

 private:
  void End() {
    const bool tells = pressed_ && fired_;
    pressed_ = false;
    if (tells) released.Raise();
  }
  bool pressed_ = false, fired_ = false;
  double start_ = 0;
  engine::Vec2 place_{0};
};

// Also tells a click, unless the press was a long one.
class LongPressOrClickEventTrigger
    : public engine::ComponentOf<LongPressOrClickEventTrigger, LongPressEventTrigger> {
 public:
  engine::Signal<> onClick;
  void OnClick(const engine::PointerEvent&) override {
    if (!HasFired()) onClick.Raise();
  }
};

}  // namespace GameFrame
