#include "game/ui/common/activity_page.h"

#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "sdk/report/report_manager.h"

namespace Proj_Pvlo::UI {

void ActivityPage::FadeIn() {
  auto* const group = gameObject()->GetOrAdd<engine::CanvasGroup>();
  group->alpha = 0;
  engine::Animate(group, 0.3f, [group](float t) { group->alpha = t; });
}

void ActivityPage::ReportStart(const std::string& activity, const std::string& mode, int step,
                               const std::string& param) {
  auto& reports = KRMSDK::ReportManager::Instance();
  auto report = reports.GetNewReportJsonData<KRMSDK::NewReport::JsonProperties::activity_start>();
  report->activity_name = activity;
  report->activity_mode = mode;
  report->activity_param = param;
  report->activity_step_old = step;
  reports.NewReport_activity_start(report);
}

}  // namespace Proj_Pvlo::UI
