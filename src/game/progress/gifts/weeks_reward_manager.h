#pragma once

#include <vector>

#include "framework/core/events/message.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/playfun/reward_ladder.h"

namespace Proj_Pvlo {

namespace Msg {
// A gift was taken, or another day has begun.
inline constexpr GameFrame::Message<> WeekSignin_Status_Refresh{"WeekSignin_Status_Refresh"};
}  // namespace Msg

struct Reward_WeeksRewardUserData {
  int weekRewardId = 1;  // which seven gifts are being given
  int getRewardData_dayOfYear = -1;
  int weekGetRewardCount = 0;      // weeks of gifts that are done
  int currentWeekRewardCount = 0;  // gifts taken of the present one
  int getRewardData_day = 0;       // the last claim, see PlayerTime::NoteToday
  GF_RECORD(weekRewardId, getRewardData_dayOfYear, weekGetRewardCount, currentWeekRewardCount,
            getRewardData_day)
};

// A gift for each day on which the player comes by, seven to a row. A day without a visit loses none. When
// the table has no further seven, its last ones are given again.
class Reward_WeeksRewardManager : public RecordManager<Reward_WeeksRewardUserData> {
 public:
  static constexpr const char* ClassName = "Reward_WeeksRewardManager";

  bool CanGetReward() const;
  // The place of today's gift among the seven, from 1 on, taken or not.
  int GetTodayRewardIndex() const { return userData.currentWeekRewardCount + (CanGetReward() ? 1 : 0); }
  std::vector<Rung> Rungs() const;
  RewardState StateOf(int day) const;
  void GetWeekSigninReward();
  // Nobody greets a new player with it.
  bool isFirstEnterGame = false;

 protected:
  Reward_WeeksRewardUserData NewRecord() override;
  void Install() override;

 private:
  void RefreshUserData();
  bool couldGet_ = false;
};

}  // namespace Proj_Pvlo
