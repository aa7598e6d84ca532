#include "game/ui/tasks/target_bar.h"

#include <string>

#include "engine/scene/rect_transform.h"
#include "engine/ui/controls.h"

namespace Proj_Pvlo::UI {

namespace {

void PlaceMiddle(engine::SceneObject& object, float x) {
  engine::RectTransform* const rect = object.Rect();
  rect->SetInsetFromEdge(engine::RectTransform::Edge::Left, x - rect->Size().x / 2, rect->Size().x);
}

}  // namespace

float TargetBar::ShareOf(int reached, int first, int last, Marks marks) {
  if (reached >= last) return 1;
  if (reached < first) return static_cast<float>(reached) / static_cast<float>(first) * marks.first;
  return marks.first +
         static_cast<float>(reached - first) / static_cast<float>(last - first) * (marks.last - marks.first);
}

void TargetBar::Show(const Look& look, const std::vector<Rung>& rungs, int reached, const State& state,
                     const Take& take) {
  if (rungs.empty()) return;
  const int first = rungs.front().threshold, last = rungs.back().threshold;
  look.bar->SetValue(ShareOf(reached, first, last, marks_));
  look.bar->HandleObject()->SetActive(reached > 0 && reached < last);
  for (size_t i = 0; i < rungs.size() && i < look.marks->ChildCount(); ++i) {
    const Rung& rung = rungs[i];
    const float share = rung.threshold < last ? ShareOf(rung.threshold, first, last, marks_) : marks_.last;
    const float x = share * look.marks->Rect()->Size().x;
    engine::SceneObject* const mark = look.marks->Child(i);
    PlaceMiddle(*mark, x);
    mark->GetBelow<engine::Text>(true)->SetText(std::to_string(rung.threshold));
    mark->GetBelow<engine::Image>(true)->Object()->SetActive(reached >= rung.threshold);
    if (i == gifts_.size()) {
      gifts_.push_back(page_.MakeItem<StateRewardItem>(look.gift, look.gifts));
      gifts_[i]->getRewardCallBack = [take, id = rung.id] { take(id); };
    }
    PlaceMiddle(*gifts_[i]->gameObject(), x);
    const RewardState now = state(rung.id);
    gifts_[i]->SetData(rung.reward, now == RewardState::Lock ? RewardState::Show : now);
  }
}

}  // namespace Proj_Pvlo::UI
