#include "framework/ui/limit_scroll.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/template.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/tween/tween.h"

namespace GameFrame {

namespace {

constexpr float kMoveSeconds = 0.3f;
constexpr float kSwipePixels = 40;

}  // namespace

void LimitScroll::Load(const engine::Attributes& attributes) {
  step_ = attributes.Number("step", step_);
  MaxShowScale = attributes.Number("scale", MaxShowScale);
}

void LimitScroll::Init(const std::vector<engine::SceneObject*>& objects) {
  cards_.assign(objects.begin(), objects.end());
  moving_ = false;
  for (size_t card = 0; card < cards_.size(); ++card) Place(card, 0, 0);
}

engine::SceneObject* LimitScroll::Middle() const {
  return cards_.empty() ? nullptr : cards_[std::min<size_t>(1, cards_.size() - 1)].Get();
}

void LimitScroll::OnEndDrag(const engine::PointerEvent& event) {
  const engine::Vec2 way = event.position - event.press;
  if (std::abs(way.x) > kSwipePixels && std::abs(way.x) > std::abs(way.y)) Move(way.x < 0 ? -1 : 1);
}

void LimitScroll::Move(int way) {
  if (moving_ || cards_.size() < 2) return;
  moving_ = true;
  if (way < 0)
    std::rotate(cards_.begin(), cards_.begin() + 1, cards_.end());
  else
    std::rotate(cards_.begin(), cards_.end() - 1, cards_.end());
  for (size_t card = 0; card < cards_.size(); ++card) Place(card, -way, kMoveSeconds);
  engine::Animate(this, kMoveSeconds, [](float) {}).OnDone([this] { moving_ = false; });
  moved.Raise();
}

// From so many steps beside its place; the card that comes in again thus enters from outside.
void LimitScroll::Place(size_t card, int from, float seconds) {
  engine::SceneObject* object = cards_[card].Get();
  if (!object) return;
  const bool middle = object == Middle();
  const float place = cards_.size() < 2 ? 0 : (static_cast<float>(card) - 1) * step_;
  const float start = place + static_cast<float>(from) * step_;
  const float size = middle ? MaxShowScale : 1;
  const float startSize = object->LocalScale().x;
  const auto show = [=](float t) {
    object->Rect()->SetAnchoredPosition({start + (place - start) * t, object->Rect()->AnchoredPosition().y});
    object->SetLocalScale(startSize + (size - startSize) * t);
  };
  show(seconds > 0 ? 0.f : 1.f);
  if (seconds > 0) engine::Animate(object, seconds, show, engine::Ease::InOutQuad);
}

}  // namespace GameFrame
