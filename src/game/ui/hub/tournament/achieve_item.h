#pragma once

#include <functional>

#include "engine/ui/controls.h"
#include "framework/ui/base_item.h"

namespace Proj_Pvlo::UI {

// A mark that was earned in a level, in a list beside its result. The list fills in icon and name.
class AchieveItem : public GameFrame::BaseItem {
 public:
  std::function<void(AchieveItem&)> onClick;
  void Awake() override;

  Part<engine::Image> imgIcon{this, "imgIcon"};
  Part<engine::Text> textAchieveName{this, "textAchieveName"};

 private:
  void self_Click();
};

}  // namespace Proj_Pvlo::UI
