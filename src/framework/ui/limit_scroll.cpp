/*
 * Lays cards out on a ring from one number, position_, the index of the card in the middle,
 * fractions included. Drags and turns change that number and call Show, which derives each card's
 * distance, order, offset, scale and alpha from it. Unfold varies spread_ instead, a factor on the
 * offsets. A ring of fewer than two cards doesn't move.
 */
#include "framework/ui/limit_scroll.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/assets/template.h"
#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"

namespace GameFrame {

namespace {

constexpr float kMoveSeconds = 0.35f, kUnfoldSeconds = 0.6f;
constexpr float kSwipe = 0.08f;  // cards: a shorter way is no swipe
constexpr float kMostSeen = 2.5f, kFade = 0.5f;

}  // namespace

void LimitScroll::Load(const engine::Attributes& attributes) {
  step_ = attributes.Number("step", step_);
  MaxShowScale = attributes.Number("scale", MaxShowScale);
  farStep_ = attributes.Number("farStep", step_);
  farScale_ = attributes.Number("farScale", farScale_);
}

void LimitScroll::Init(const std::vector<engine::SceneObject*>& objects) {
  turn_.Kill();
  moving_ = false;
  cards_.assign(objects.begin(), objects.end());
  position_ = cards_.size() < 2 ? 0 : 1;
  Show();
}

engine::SceneObject* LimitScroll::Middle() const {
  for (size_t card = 0; card < cards_.size(); ++card)
    if (std::abs(DistanceOf(card)) < 0.5f) return cards_[card].Get();
  return nullptr;
}

// The shorter way round the ring: with 5 cards and position 0, card 4 is at 4 - 5 * round(0.8) =
// -1, just left of the middle. It also holds while position_ lies outside the ring, as it may
// during a drag.
float LimitScroll::DistanceOf(size_t card) const {
  const auto count = static_cast<float>(cards_.size());
  const float distance = static_cast<float>(card) - position_;
  return distance - count * std::round(distance / count);
}

void LimitScroll::OnBeginDrag(const engine::PointerEvent&) {
  turn_.Kill();
  moving_ = true;
  dragFrom_ = std::round(position_);
}

void LimitScroll::OnDrag(const engine::PointerEvent& event) {
  using engine::Canvas;
  if (cards_.size() < 2) return;
  // Both points are taken in local units, like step_. A finger that goes right by one step lowers
  // position_ by 1 and so brings the left neighbour in.
  const float way = Canvas::ScreenToLocal(Object(), event.position).x -
                    Canvas::ScreenToLocal(Object(), event.position - event.delta).x;
  position_ -= way / step_;
  Show();
}

void LimitScroll::OnEndDrag(const engine::PointerEvent&) {
  if (cards_.size() < 2) return;
  const float way = position_ - dragFrom_;
  float cards = std::round(way);
  // A drag of 0.2 cards rounds to 0 but is longer than kSwipe, so it still turns by one; one of
  // 0.05 goes back.
  if (cards == 0 && std::abs(way) > kSwipe) cards = way < 0 ? -1.f : 1.f;
  TurnTo(dragFrom_ + cards);
  if (cards != 0) moved.Raise();
}

void LimitScroll::Turn(int way) {
  if (moving_ || cards_.size() < 2) return;
  TurnTo(position_ + static_cast<float>(way));
  moved.Raise();
}

void LimitScroll::TurnTo(float card) {
  moving_ = true;
  turn_ = engine::AnimateValue<float>(
      this, position_, card, kMoveSeconds,
      [this](float position) {
        position_ = position;
        Show();
      },
      engine::Ease::OutCubic);
  turn_.OnDone([this] {
    const auto count = static_cast<float>(cards_.size());
    // Wrapped only at rest, as a turn may run past the end: in a ring of 5, position 5 becomes 0
    // and -1 becomes 4, with all distances unchanged.
    position_ -= count * std::floor(position_ / count);
    moving_ = false;
  });
}

void LimitScroll::Unfold() {
  turn_.Kill();
  unfold_.Kill();
  moving_ = false;
  // A turn that was cut short may have left the ring between two cards.
  position_ = std::round(position_);
  const auto spread = [this](float value) {
    spread_ = value;
    Show();
  };
  // Folds the cards before the tween's first step, so that they aren't seen spread out for a
  // moment.
  spread(0);
  unfold_ = engine::AnimateValue<float>(this, 0, 1, kUnfoldSeconds, spread, engine::Ease::OutBack);
}

void LimitScroll::Show() {
  std::vector<size_t> backToFront(cards_.size());
  std::iota(backToFront.begin(), backToFront.end(), 0);
  // Farthest first: each card in turn becomes the last sibling, so the nearest ends up in front.
  std::sort(backToFront.begin(), backToFront.end(),
            [this](size_t a, size_t b) { return std::abs(DistanceOf(a)) > std::abs(DistanceOf(b)); });
  for (const size_t card : backToFront) {
    engine::SceneObject* const object = cards_[card].Get();
    if (!object) continue;
    object->SetAsLastSibling();
    Place(*object, DistanceOf(card));
    placed.Raise(object, DistanceOf(card));
  }
}

void LimitScroll::Place(engine::SceneObject& card, float distance) const {
  const float away = std::abs(distance);
  // The first card's way counts in step_, the rest in farStep_: with 480 and 300, a distance of
  // -1.5 gives x = -(480 + 150) = -630.
  const float near = std::min(away, 1.f), beyond = away - near;
  const float x = std::copysign(near * step_ + beyond * farStep_, distance) * spread_;
  card.Rect()->SetAnchoredPosition({distance == 0 ? 0 : x, card.Rect()->AnchoredPosition().y});
  card.SetLocalScale(MaxShowScale + (1 - MaxShowScale) * near + (farScale_ - 1) * std::min(beyond, 1.f));
  // The ring closes behind the cards that are seen.
  const auto count = static_cast<float>(cards_.size());
  // With 4 cards the end is 2: a card is opaque up to 1.5 and gone at 2, where its distance
  // changes sign and it jumps across. Two cards are never farther than 1 away and stay opaque.
  const float end = count < 3 ? kMostSeen : std::min(count / 2, kMostSeen);
  const float alpha = std::clamp((end - away) / kFade, 0.f, 1.f);
  card.GetOrAdd<engine::CanvasGroup>()->alpha = alpha;
  card.SetActive(alpha > 0);
}

}  // namespace GameFrame
