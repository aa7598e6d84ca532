/*
 * Hands out sign-in gifts in rows of seven from the player's record. RefreshUserData brings the
 * record up to the present day, starts a new row when one is used up and announces a change;
 * GetWeekSigninReward calls it before and after a claim. Rungs and StateOf read the row and the
 * count it leaves behind.
 */
#include "game/progress/gifts/weeks_reward_manager.h"

#include <string>
#include <utility>

#include "game/config/tables/reward_tables.h"

namespace Proj_Pvlo {

namespace {

constexpr int kDays = 7;

}  // namespace

Reward_WeeksRewardUserData Reward_WeeksRewardManager::NewRecord() {
  isFirstEnterGame = true;
  return {};
}

void Reward_WeeksRewardManager::Install() {
  couldGet_ = false;
  CountTime([this](int) { RefreshUserData(); });
}

bool Reward_WeeksRewardManager::CanGetReward() const {
  // Works on copies, so that asking changes nothing in the record.
  int dayOfYear = userData.getRewardData_dayOfYear, day = userData.getRewardData_day;
  return PlayerTime::NoteToday(dayOfYear, day);
}

void Reward_WeeksRewardManager::RefreshUserData() {
  const bool canGet = CanGetReward();
  // Gives nothing, but rights a claim of a day that lies far ahead.
  if (!canGet) PlayerTime::NoteToday(userData.getRewardData_dayOfYear, userData.getRewardData_day);
  // A finished row stays at seven until the next gift is due, so its last day still shows as
  // taken.
  if (canGet && userData.currentWeekRewardCount >= kDays) {
    userData.currentWeekRewardCount = 0;
    ++userData.weekGetRewardCount;
  }
  const int weeks = static_cast<int>(RewardTables::Instance().dicWeeksSignin.size()) / kDays;
  // With 28 table rows weeks is 4: a finished count of 3 selects id 4, and a count of 4 leaves
  // that id in place.
  if (userData.weekGetRewardCount < weeks) userData.weekRewardId = userData.weekGetRewardCount + 1;
  if (std::exchange(couldGet_, canGet) != canGet) Msg::WeekSignin_Status_Refresh.Send();
}

std::vector<Rung> Reward_WeeksRewardManager::Rungs() const {
  std::vector<Rung> rungs;
  for (int day = 1; day <= kDays; ++day) {
    // Week 2, day 3 is id 10.
    const int id = (userData.weekRewardId - 1) * kDays + day;
    if (const auto* row = RewardTables::Instance().dicWeeksSignin.Find(id)) rungs.push_back(RungOf(*row));
  }
  return rungs;
}

RewardState Reward_WeeksRewardManager::StateOf(int day) const {
  // Taken days are tested first, because after a claim today's index equals the count.
  if (day <= userData.currentWeekRewardCount) return RewardState::Get;
  return day == GetTodayRewardIndex() ? RewardState::WaitGet : RewardState::Lock;
}

void Reward_WeeksRewardManager::GetWeekSigninReward() {
  RefreshUserData();
  const int today = GetTodayRewardIndex();
  for (const Rung& rung : Rungs()) {
    if (rung.threshold != today || StateOf(today) != RewardState::WaitGet) continue;
    const auto item = rung.Item();
    // Leaves before anything is counted, so the day isn't used up.
    if (!item) return;
    ++userData.currentWeekRewardCount;  // first, so that both are saved as one
    PlayerTime::NoteToday(userData.getRewardData_dayOfYear, userData.getRewardData_day);
    rung.Give(*item, {"signin7day", std::to_string(userData.weekRewardId), std::to_string(today)});
    return RefreshUserData();
  }
}

}  // namespace Proj_Pvlo
