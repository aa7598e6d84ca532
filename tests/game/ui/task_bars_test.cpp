// How full the bars of the tasks are.
#include <gtest/gtest.h>

#include "game/config/tables/music_tables.h"
#include "game/ui/tasks/target_bar.h"
#include "game/ui/tasks/task_results.h"
#include "game/ui/tasks/week_task_page.h"

using namespace Proj_Pvlo;
using namespace Proj_Pvlo::UI;

// Up to the first target the bar grows from 0 to the first mark, then evenly to the second, and
// from the last target on it is full. For kWeek, 2 of 3 gives 2/3 * 0.05 = 0.0333, and 16 gives
// 0.05 + 13/27 * 0.9 = 0.48333. Reaching 30 gives 1, not 0.95.
TEST(TaskBars, FillUpBetweenTheirMarks) {
  constexpr TargetBar::Marks kWeek{0.05f, 0.95f}, kDay{0.16f, 0.85f};
  const struct {
    TargetBar::Marks marks;
    int first, last, reached;
    float share;
  } cases[] = {
      {kWeek, 3, 30, 0, 0},         {kWeek, 3, 30, 2, 0.0333f}, {kWeek, 3, 30, 3, 0.05f},
      {kWeek, 3, 30, 16, 0.48333f}, {kWeek, 3, 30, 30, 1},      {kDay, 3, 7, 1, 0.05333f},
      {kDay, 3, 7, 5, 0.505f},      {kDay, 3, 7, 9, 1},
  };
  for (const auto& one : cases)
    EXPECT_NEAR(TargetBar::ShareOf(one.reached, one.first, one.last, one.marks), one.share, 1e-4)
        << one.reached << " of " << one.last;
}

TEST(TaskBars, AGradeFillsTheBarOfItsWeeklyTask) {
  auto& grades = MusicTables::Instance().dicSettleScore;
  grades.Clear();
  for (const char* text : {"SSS", "SS", "S", "A", "B", "C", "D"}) {
    SettleScoreConfig grade;
    // The count is taken before the row is added, so the ids run from 1 for SSS to 7 for D.
    grade.id = static_cast<int>(grades.Count()) + 1;
    grade.gradeText = text;
    grades.Add(grade.id, grade);
  }
  // The last share belongs to grade 8, which has no row in the table and leaves the bar empty.
  const float shares[] = {1, 0.61f, 0.25f, 0.2f, 0.15f, 0.1f, 0.05f, 0};
  for (int grade = 1; grade <= 8; ++grade)
    EXPECT_NEAR(WeekSTask_TaskItem::ShareOf(grade), shares[grade - 1], 1e-4) << grade;
  const float results[] = {0, 0.2f, 0.51f, 1};
  for (int stars = 0; stars <= 3; ++stars)
    EXPECT_NEAR(Settle_WeekSTask_UI::ShareOf(stars, 3), results[stars], 1e-4) << stars;
}
