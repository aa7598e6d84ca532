/*
 * Fills a bar by the player's progress and sets marks and gifts along it at matching places. Show
 * reads the lowest and the highest threshold from the rungs, turns counts into shares of the width
 * through ShareOf, and places a mark and a gift per rung. GiftAt makes the gifts on the first
 * Show, and later calls only give them new data.
 */
#include "game/ui/tasks/target_bar.h"

#include <algorithm>
#include <string>

#include "engine/scene/rect_transform.h"
#include "engine/ui/controls.h"

namespace Proj_Pvlo::UI {

namespace {

void PlaceMiddle(engine::SceneObject& object, float x) {
  engine::RectTransform* const rect = object.Rect();
  // x is where the middle shall be, so half the width comes off: x 100 and width 40 put the left
  // edge at 60.
  rect->SetInsetFromEdge(engine::RectTransform::Edge::Left, x - rect->Size().x / 2, rect->Size().x);
}

void ShowMark(const engine::SceneObject& mark, int threshold, bool isReached) {
  mark.Child("on")->SetActive(isReached);
  mark.Child("off")->SetActive(!isReached);
  std::vector<engine::Text*> numbers;
  mark.CollectBelow(numbers, true);
  for (engine::Text* const number : numbers) number->SetText(std::to_string(threshold));
}

}  // namespace

// Below the first mark the bar grows from 0, and between the marks along a straight line. With
// first 5, last 15 and marks 0.05 and 0.95, a count of 10 gives 0.05 + 5/10 * 0.9 = 0.5. The last
// line can't divide by zero: reached is at least first and below last there.
float TargetBar::ShareOf(int reached, int first, int last, Marks marks) {
  if (reached >= last) return 1;
  if (reached < first) return static_cast<float>(reached) / static_cast<float>(first) * marks.first;
  return marks.first +
         static_cast<float>(reached - first) / static_cast<float>(last - first) * (marks.last - marks.first);
}

void TargetBar::Show(const Look& look, const std::vector<Rung>& rungs, int reached, const State& state,
                     const Take& take) {
  // The rungs must not be empty and must ascend, since the ends are taken as lowest and highest.
  const int first = rungs.front().threshold, last = rungs.back().threshold;
  look.bar->SetValue(ShareOf(reached, first, last, marks_));
  look.handle->SetActive(reached > 0 && reached < last);
  const size_t count = std::min<size_t>(rungs.size(), look.marks->ChildCount());
  for (size_t i = 0; i < count; ++i) {
    const Rung& rung = rungs[i];
    // ShareOf gives 1 for the last threshold, the full bar, but the last mark stands at
    // marks_.last.
    const float share = rung.threshold < last ? ShareOf(rung.threshold, first, last, marks_) : marks_.last;
    const float x = share * look.marks->Rect()->Size().x;
    engine::SceneObject* const mark = look.marks->Child(static_cast<int>(i));
    PlaceMiddle(*mark, x);
    ShowMark(*mark, rung.threshold, reached >= rung.threshold);
    StateRewardItem& gift = GiftAt(i, look, rung.id, take);
    PlaceMiddle(*gift.gameObject(), x);
    const RewardState now = state(rung.id);
    gift.SetData(rung.reward, now == RewardState::Lock ? RewardState::Show : now);
  }
}

StateRewardItem& TargetBar::GiftAt(size_t place, const Look& look, int id, const Take& take) {
  // Places must come in rising order from 0 for this to append rightly. The callback keeps the
  // take and id of the call that made the gift, so a place must keep its rung.
  if (place == gifts_.size()) {
    gifts_.push_back(page_.MakeItem<StateRewardItem>(look.gift, look.gifts));
    gifts_.back()->getRewardCallBack = [take, id] { take(id); };
  }
  return *gifts_[place];
}

}  // namespace Proj_Pvlo::UI
