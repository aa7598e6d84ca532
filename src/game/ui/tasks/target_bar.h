#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/base/handle.h"
#include "game/progress/playfun/reward_ladder.h"
#include "game/ui/common/state_reward_item.h"

namespace engine {
class Slider;
}

namespace Proj_Pvlo::UI {

// A bar towards gifts: it fills up as the player comes further, and below each mark hangs what it brings.
class TargetBar {
 public:
  // Where the first and the last mark stand, from 0 to 1.
  struct Marks {
    float first, last;
  };
  struct Look {
    engine::Slider* bar;
    engine::SceneObject* handle;
    engine::SceneObject* marks;  // fragments "targetMark"; as wide as the bar, as the gifts are
    engine::SceneObject* gifts;
    const engine::SceneObject* gift;
  };
  using State = std::function<RewardState(int id)>;
  using Take = std::function<void(int id)>;

  TargetBar(GameFrame::UIObject& page, Marks marks) : page_(page), marks_(marks) {}
  void Show(const Look& look, const std::vector<Rung>& rungs, int reached, const State& state,
            const Take& take);

  static float ShareOf(int reached, int first, int last, Marks marks);

 private:
  StateRewardItem& GiftAt(size_t place, const Look& look, int id, const Take& take);

  GameFrame::UIObject& page_;
  const Marks marks_;
  std::vector<std::shared_ptr<StateRewardItem>> gifts_;
};

}  // namespace Proj_Pvlo::UI
