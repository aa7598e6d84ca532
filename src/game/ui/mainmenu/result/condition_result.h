#pragma once

#include <string>

#include "engine/ui/controls.h"
#include "framework/ui/ui_object.h"

namespace Proj_Pvlo::UI {

// The lamp of a result that depends on a condition: it burns when that was met. A part of a screen, as a Part
// is; it stands on the fragment `lampResult`.
class ConditionResult {
 public:
  explicit ConditionResult(GameFrame::UIObject* owner);
  void Show(bool isMet, const std::string& condition);

 private:
  GameFrame::ObjectPart objBreak_Y, objBreak_N;
  GameFrame::Part<engine::Text> textLevelCondition;
  GameFrame::Part<engine::Image> imgCondition;  // a tick or a cross
  GameFrame::ShownEffect light_;
};

}  // namespace Proj_Pvlo::UI
