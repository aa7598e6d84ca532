/*
 * Brings a scrolling strip to rest on a whole item. OnFrame watches the scroll view: while it is
 * dragged the nearest item is reported, and once it is let go Landing picks a target and SlideTo
 * animates to it. Positions are counted in items, with rest_ as the target, and passed is raised
 * when the nearest item changes.
 */
#include "game/ui/hub/tour/world_tour_auto_grid.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/scene/rect_transform.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/layout.h"

namespace Proj_Pvlo::UI {

void WorldTourAutoGrid::Init(int count, float itemWidth, int index) {
  slide_.Kill();
  count_ = count;
  itemWidth_ = itemWidth;
  rest_ = std::clamp(index, 0, std::max(count - 1, 0));
  // Forgetting the old width makes KeepMargins lay out and place the strip again, even if the view
  // has not changed its size.
  viewWidth_ = 0;
  KeepMargins();
}

// Half a view without half an item, so that the first and the last can stand in the middle, too.
void WorldTourAutoGrid::KeepMargins() {
  const float width = Object()->Rect()->LocalBox().width;
  if (std::exchange(viewWidth_, width) == width) return;
  engine::SceneObject* const content = View()->Content();
  auto& padding = content->Get<engine::LayoutGroup>()->padding;
  // A view of 1000 with items of 200 gets 400 on both sides. The layout is rebuilt before placing,
  // because a normalized position depends on the content's width.
  padding.x = padding.z = (width - itemWidth_) / 2;
  engine::Layout::Rebuild(content);
  slide_.Kill();
  PlaceAt(static_cast<float>(rest_));
}

engine::ScrollView* WorldTourAutoGrid::View() const {
  return Object()->Get<engine::ScrollView>();
}

// Turns the scroll range from 0 to 1 into items: with five items, 0.5 is place 2.
float WorldTourAutoGrid::Place() const {
  return View()->NormalizedPosition().x * static_cast<float>(count_ - 1);
}

void WorldTourAutoGrid::PlaceAt(float place) {
  if (count_ > 1) View()->SetNormalizedPosition({place / static_cast<float>(count_ - 1), 0});
  TellNearest();
}

void WorldTourAutoGrid::TellNearest() {
  const int nearest = GetIndex();
  if (std::exchange(nearest_, nearest) != nearest) passed.Raise(nearest);
}

int WorldTourAutoGrid::GetIndex() const {
  return std::clamp(static_cast<int>(std::lround(Place())), 0, std::max(count_ - 1, 0));
}

// Where a strip that moves at this speed would roll out; a short push still brings the next item.
int WorldTourAutoGrid::Landing(float speed) const {
  constexpr float kRollSeconds = 0.4f, kPush = 0.25f;
  // From rest 2, place 2.3 at no speed is 0.3 away: past the push limit, so it goes to 3 although
  // 0.3 rounds to 0. At place 2.1 it would return to 2.
  const float way = Place() + speed * kRollSeconds - static_cast<float>(rest_);
  const float items =
      std::abs(way) < kPush ? 0 : std::copysign(std::max(std::round(std::abs(way)), 1.f), way);
  return rest_ + static_cast<int>(items);
}

void WorldTourAutoGrid::SlideTo(int index) {
  constexpr float kLeast = 0.25f, kMost = 0.7f;
  const float speed = std::abs(View()->Velocity().x) / itemWidth_;
  rest_ = std::clamp(index, 0, std::max(count_ - 1, 0));
  const float from = Place(), to = static_cast<float>(rest_);
  // The slide begins as fast as the strip was: three times its mean speed.
  const float seconds = std::clamp(3 * std::abs(to - from) / std::max(speed, 0.01f), kLeast, kMost);
  slide_.Kill();
  slide_ = engine::AnimateValue<float>(
      this, from, to, seconds, [this](float place) { PlaceAt(place); }, engine::Ease::OutCubic);
}

void WorldTourAutoGrid::OnFrame(float) {
  constexpr float kAtRest = 0.01f;
  if (count_ < 2) return;
  KeepMargins();
  if (View()->IsDragged()) {
    slide_.Kill();
    return TellNearest();
  }
  if (slide_.Running()) return;
  // The sign is turned because the content moves left as the place grows. A strip already at rest
  // on its item starts no new slide.
  const float speed = -View()->Velocity().x / itemWidth_;
  if (speed != 0 || std::abs(Place() - static_cast<float>(rest_)) > kAtRest) SlideTo(Landing(speed));
}

}  // namespace Proj_Pvlo::UI
