/*
 * Helpers for the pages of activities: one fades a page in through its CanvasGroup, the other
 * reports the start of an activity.
 */
#include "game/ui/common/activity_page.h"

#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "game/progress/playfun/activity_report.h"

namespace Proj_Pvlo::UI {

void ActivityPage::FadeIn() {
  auto* const group = gameObject()->GetOrAdd<engine::CanvasGroup>();
  // Set before the animation, so that the page does not flash at full strength first.
  group->alpha = 0;
  engine::Animate(group, 0.3f, [group](float t) { group->alpha = t; });
}

void ActivityPage::ReportStart(const std::string& activity, const std::string& mode, int step,
                               const std::string& param) {
  ReportActivity<KRMSDK::NewReport::JsonProperties::activity_start>({activity, mode, param}, step);
}

}  // namespace Proj_Pvlo::UI
