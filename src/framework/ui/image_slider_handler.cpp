/*
 * Turns a touch into a place for the frame, held within the picture, and raises that place as a
 * share.
 */
#include "framework/ui/image_slider_handler.h"

#include <algorithm>

#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"

namespace GameFrame {

void ImageSliderHandler::MoveFrame(float x) {
  if (!frame_) return;
  const float room = std::max(Object()->Rect()->Size().x - frame_->Rect()->Size().x, 0.f);
  const float place = std::clamp(x, -room / 2, room / 2);
  frame_->Rect()->SetAnchoredPosition({place, 0});
  // Picture 300, frame 100: room is 200, and x = 50 gives 0.75. Without room it is 0.5.
  moved.Raise(room > 0 ? place / room + 0.5f : 0.5f);
}

void ImageSliderHandler::Follow(const engine::PointerEvent& event) {
  const float middle = Object()->Rect()->LocalBox().Center().x;
  MoveFrame(engine::Canvas::ScreenToLocal(Object(), event.position).x - middle);
}

}  // namespace GameFrame
