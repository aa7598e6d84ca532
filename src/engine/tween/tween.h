#pragma once
// Values that change over time, bound to an owner and ending with it.
//
//   engine::Animate(this, 0.5f, [group](float t) { if (group) group->SetAlpha(t); });
//   engine::AnimateValue<float>(this, 0, 300, 0.5f, setter).OnDone(next);
#include <functional>
#include <memory>

#include "engine/base/handle.h"

namespace engine {

enum class Ease { Linear, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, OutBack, InBack };
float Eased(Ease ease, float t);

struct TweenState;

// A running tween. Killing never runs the completion. A kept tween can be restarted after its end.
class Tween {
 public:
  Tween() = default;
  explicit Tween(std::shared_ptr<TweenState> state) : state_(std::move(state)) {}

  Tween& SetEase(Ease ease);
  Tween& SetDelay(float seconds);
  Tween& SetRealTime(bool real = true);
  Tween& SetLoops(int count, bool backAndForth = false);  // -1: endless
  Tween& SetKept(bool kept = true);
  Tween& OnDone(std::function<void()> done);
  Tween& OnKilled(std::function<void()> killed);

  bool Running() const;
  void Pause();
  void Resume();
  void Restart();
  void Kill();
  void Complete();  // jumps to the end, with the completion

 private:
  std::shared_ptr<TweenState> state_;
};

// `step` gets the eased progress, 0 to 1 (beyond for the Back eases), first on the next frame; 1 exactly at
// the end.
Tween Animate(Mortal* owner, float seconds, std::function<void(float)> step, Ease ease = Ease::OutQuad);

// From one value to another by a setter; T needs +, - and * float.
template <class T>
Tween AnimateValue(Mortal* owner, T from, T to, float seconds, std::function<void(T)> set,
                   Ease ease = Ease::OutQuad) {
  return Animate(
      owner, seconds, [=](float t) { set(t == 1 ? to : T(from + (to - from) * t)); }, ease);
}

// Called by the frame loop.
class Tweens {
 public:
  static void Step(float scaledSeconds, float realSeconds);
  static void Clear();
  static int Begun();  // how many so far
};

}  // namespace engine
