#pragma once

#include <vector>

#include "engine/base/signal.h"
#include "engine/tween/tween.h"
#include "engine/ui/pointer.h"

namespace GameFrame {

// A ring of cards side by side, the middle one larger and in front of the others. It follows the finger and
// comes to rest on a card; a button turns it by one. Where the ring closes cards fade out and come in again
// on the other side. Attributes: step and scale (units from the middle card to the next, and how much larger
// it is), farStep and farScale (of those beyond).
class LimitScroll : public engine::ComponentOf<LimitScroll>, public engine::PointerHandler {
 public:
  LimitScroll() { role_ = Role::Touch; }
  engine::Signal<> moved;  // another card comes to the middle: for its sound
  // A card has been placed so many cards beside the middle, for what its looks make of that.
  engine::Signal<engine::SceneObject*, float> placed;

  // The second stands in the middle; a single one stands there alone.
  void Init(const std::vector<engine::SceneObject*>& objects);
  void OnLeft() { Turn(1); }
  void OnRight() { Turn(-1); }
  // The cards open from the middle like a fan.
  void Unfold();
  engine::SceneObject* Middle() const;
  void Dispose() { cards_.clear(); }

  void Load(const engine::Attributes& attributes) override;
  void OnBeginDrag(const engine::PointerEvent& event) override;
  void OnDrag(const engine::PointerEvent& event) override;
  void OnEndDrag(const engine::PointerEvent& event) override;
  bool WantsDrag() const override { return true; }
  bool WantsClick() const override { return false; }

 private:
  void Turn(int way);
  void TurnTo(float card);
  void Show();
  void Place(engine::SceneObject& card, float distance) const;
  float DistanceOf(size_t card) const;

  std::vector<engine::Handle<engine::SceneObject>> cards_;  // from left to right
  float step_ = 480, MaxShowScale = 1.15f, farStep_ = 480, farScale_ = 1;
  float position_ = 0;  // of the middle, in cards
  float dragFrom_ = 0;
  float spread_ = 1;
  bool moving_ = false;
  engine::Tween turn_, unfold_;
};

}  // namespace GameFrame
