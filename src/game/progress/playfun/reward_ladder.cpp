/*
 * Brings the reward rows of different activities into one form, the Rung, so that RewardLadder can
 * judge and pay them without knowing their tables. The overloads choose the column that serves as
 * threshold and the source of the reward, and MakeRung fills in the rest. Give then hands out the
 * item and reports the step.
 */
#include "game/progress/playfun/reward_ladder.h"

#include "game/config/tables/break_level_tables.h"
#include "game/config/tables/daily_task_tables.h"
#include "game/config/tables/reward_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/config/tables/week_task_tables.h"
#include "game/progress/items/item_const.h"
#include "game/progress/playfun/activity_report.h"

namespace Proj_Pvlo {

namespace {

template <class Row>
Rung MakeRung(const Row& row, int threshold, GameRewardData reward) {
  const int video = row.ADReportId == 0 ? GameFrame::kGeneralVideo : row.ADReportId;
  // The last member is left out, so reported takes its default, a copy of the threshold.
  return {row.id, threshold, reward, {row.ADRewardMul, video}};
}

}  // namespace

Rung RungOf(const DailyTaskWeekRewardConfig& row) {
  return MakeRung(row, row.count, {row.itemId, row.itemCount});
}
Rung RungOf(const WeekSRewardConfig& row) {
  return MakeRung(row, row.sCount, {row.itemId, row.itemCount});
}
Rung RungOf(const DebutRoadConfig& row) {
  return MakeRung(row, row.levelCount, {row.rewardItemId, row.rewardItemCount});
}
Rung RungOf(const LimitPalaceConfig& row) {
  return MakeRung(row, row.SCount, {row.rewardItemId, row.rewardItemCount});
}
Rung RungOf(const BreakLevelRewardConfig& row) {
  return MakeRung(row, row.breakLevelId, ItemConst::GetRewardDataByInts(row.freeReward));
}
Rung ExtraRungOf(const BreakLevelRewardConfig& row) {
  Rung rung = MakeRung(row, row.breakLevelId, ItemConst::GetRewardDataByInts(row.extraReward));
  rung.video.ADRewardMul = 1;  // a video has been watched for it already
  return rung;
}
Rung RungOf(const WeeksSigninConfig& row) {
  // Ids count on through the weeks and the threshold starts anew in each: 7 gives day 7, 8 gives
  // (8 - 1) % 7 + 1 = 1.
  Rung rung = MakeRung(row, (row.id - 1) % 7 + 1, {row.itemId, row.itemCount});
  // Replaces the copied threshold, so a sign-in reports step 1 whatever the day.
  rung.reported = 1;
  return rung;
}

std::shared_ptr<ItemBase> Rung::Item() const {
  return FactoryBase(reward.itemId).Produce();
}

void Rung::Give(ItemBase& item, const Player::Reason& reason) const {
  item.AddReward(reward.itemCount, video);
  ReportActivity<KRMSDK::NewReport::JsonProperties::activity_reward>(reason, reported);
}

}  // namespace Proj_Pvlo
