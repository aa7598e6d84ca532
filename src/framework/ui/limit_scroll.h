#pragma once

#include <vector>

#include "engine/base/signal.h"
#include "engine/ui/pointer.h"

namespace GameFrame {

// A ring of cards side by side, the middle one larger. A swipe or a button moves it by one; the card at the
// end comes in again on the other side. Attributes: step (units from card to card), scale (of the middle
// one).
class LimitScroll : public engine::ComponentOf<LimitScroll>, public engine::PointerHandler {
 public:
  LimitScroll() { role_ = Role::Touch; }
  engine::Signal<> moved;  // a move begins: for its sound

  // The second stands in the middle; a single one stands there alone.
  void Init(const std::vector<engine::SceneObject*>& objects);
  void OnLeft() { Move(-1); }
  void OnRight() { Move(1); }
  engine::SceneObject* Middle() const;
  void Dispose() { cards_.clear(); }

  void Load(const engine::Attributes& attributes) override;
  void OnEndDrag(const engine::PointerEvent& event) override;
  bool WantsDrag() const override { return true; }
  bool WantsClick() const override { return false; }

 private:
  void Move(int way);
  void Place(size_t card, int from, float seconds);

  std::vector<engine::Handle<engine::SceneObject>> cards_;  // from left to right
  float step_ = 480, MaxShowScale = 1.15f;
  bool moving_ = false;
};

}  // namespace GameFrame
