#pragma once

#include "engine/ui/graphic.h"
#include "framework/ui/base_item.h"

namespace Proj_Pvlo::UI {

// A kind of helper bought for the running level, with its uses left.
class LevelUseItem : public GameFrame::BaseItem {
 public:
  void SetData(int productId);
  void Refresh() override;
  void Use();

 private:
  Part<engine::Image> imgLevelItemIcon{this, "imgLevelItemIcon"};
  Part<engine::Text> textLevelItemCount{this, "textLevelItemCount"};
  int productId_ = 0;
};

}  // namespace Proj_Pvlo::UI
