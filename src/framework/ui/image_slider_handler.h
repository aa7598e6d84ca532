#pragma once

#include "engine/base/signal.h"
#include "engine/ui/pointer.h"

namespace GameFrame {

// On the small picture of something wide: a tap or a drag brings the frame over it to the finger, and what
// the frame shows follows. The frame never leaves the picture.
class ImageSliderHandler : public engine::ComponentOf<ImageSliderHandler>, public engine::PointerHandler {
 public:
  ImageSliderHandler() { role_ = Role::Touch; }
  engine::Signal<float> moved;  // 0: at the left end, 1: at the right

  // Touches do nothing before.
  void Init(engine::SceneObject* frame) { frame_ = frame; }
  // The frame's middle, from the middle of the picture. Also after the frame's width has changed.
  void MoveFrame(float x);

  void OnClick(const engine::PointerEvent& event) override { Follow(event); }
  void OnDrag(const engine::PointerEvent& event) override { Follow(event); }
  bool WantsDrag() const override { return true; }

 private:
  void Follow(const engine::PointerEvent& event);
  engine::Handle<engine::SceneObject> frame_;
};

}  // namespace GameFrame
