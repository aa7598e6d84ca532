/*
 * Fills the result screens of daily and weekly tasks after a run. Both let SettleBase fill in its
 * part first and then turn the run's best score into a grade id, where a lower id is the better
 * grade. The daily screen compares that id with the task's target and chooses the buttons by it;
 * the weekly one turns it into stars, which drive the bar, the marks and the lamps.
 */
#include "game/ui/tasks/task_results.h"

#include <string>

#include "engine/tween/tween.h"
#include "game/config/shared/level_const.h"
#include "game/config/tables/music_tables.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_fun_base.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/progress/tasks/daily_task_manager.h"
#include "game/progress/tasks/play_fun_task.h"

namespace Proj_Pvlo::UI {

namespace {

int PlayedTask() {
  const Level::PlayFunBase* const playFun = Level::LevelControl::I().MainPlayFun();
  // Without a running activity the first task is taken.
  return playFun ? playFun->PlayFunId() : 0;
}

int GradeOf(const Player::PlayerLevelData& run) {
  return Touch::TouchControl::I().GetLevelScoreSettleConfig(run.BestScore).id;
}

}  // namespace

void Settle_DailyTask_UI::InitSettleInfo() {
  SettleBase::InitSettleInfo();
  InitDailyTaskInfo();
}

void Settle_DailyTask_UI::InitDailyTaskInfo() {
  const int target = Data<PlayFun_DailyTaskManager>().userData.taskDatas.at(PlayedTask()).taskParam;
  // Lower ids are better: with target 3, grade 2 has reached it and grade 4 has not.
  const bool isReached = GradeOf(playerLevelData) <= target;
  btnBackChapter.Object()->SetActive(isReached);
  btnBackLater.Object()->SetActive(!isReached);
  btnRestart.Object()->SetActive(!isReached);
  condition_.Show(isReached, PlayFun_DailyTask::ConditionOf(target));
}

void Settle_DailyTask_UI::BindButtons() {
  SettleBase::BindButtons();
  OnTap(btnBackLater, [this] { Leave(); });
}

// The first star stands at 0.2 and the rest spread evenly towards 0.82, but a full count fills the
// bar. Two of three stars give 0.2 + 1/2 * 0.62 = 0.51. With all at 1 the early returns catch any
// count, so all - 1 is never a zero divisor.
float Settle_WeekSTask_UI::ShareOf(int stars, int all) {
  constexpr float minPro = 0.2f, maxPro = 0.82f;
  if (stars < 1) return 0;
  if (stars >= all) return 1;
  return minPro + static_cast<float>(stars - 1) / static_cast<float>(all - 1) * (maxPro - minPro);
}

void Settle_WeekSTask_UI::InitSettleInfo() {
  constexpr float kFirst = 0.8f, kNext = 0.2f, kSeconds = 0.3f;
  SettleBase::InitSettleInfo();
  btnRestart.Object()->SetActive(false);
  // The lamps in the scene set the count, so objGrades needs at least as many children.
  const int all = objTargetProgress->ChildCount();
  const int stars = Level::LevelConst::GetSettleSCount(GradeOf(playerLevelData));
  silderWeeklyProgress->SetValue(ShareOf(stars, all));
  for (int i = 0; i < all; ++i) {
    objGrades->Child(i)->Child(0)->SetActive(i < stars);
    objGrades->Child(i)->Child(1)->SetActive(i >= stars);
    auto* const lit = objTargetProgress->Child(i)->Child("lit")->Get<engine::CanvasGroup>();
    // Lamps start dark and light up one after another: the third waits 0.8 + 2 * 0.2 = 1.2
    // seconds.
    lit->alpha = 0;
    if (i < stars)
      engine::Animate(lit, kSeconds, [lit](float share) {
        lit->alpha = share;
      }).SetDelay(kFirst + kNext * static_cast<float>(i));
  }
}

}  // namespace Proj_Pvlo::UI
