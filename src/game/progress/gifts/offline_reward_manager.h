#pragma once

#include "framework/core/events/message.h"
#include "game/progress/account/record_manager.h"

namespace Proj_Pvlo {

namespace Msg {
// More time away has been added.
inline constexpr GameFrame::Message<> OfflineReward_Refresh{"OfflineReward_Refresh"};
}  // namespace Msg

struct OfflineRewardUserData : TimedRecord {
  int offlineTotleTime_minuate = 0;
  GF_RECORD_OF(TimedRecord, offlineTotleTime_minuate)
};

// Pays for the time that the player was away: so much for each whole minute, up to a limit.
class OfflineRewardManager : public RecordManager<OfflineRewardUserData> {
 public:
  static constexpr const char* ClassName = "OfflineRewardManager";

  int Minutes() const { return userData.offlineTotleTime_minuate; }
  int OfflineRewardCount() const;
  bool CanGetReward() const { return Minutes() > 0; }
  bool OfflineTimeUpHour() const;  // enough to greet the player with
  void GetOfflineReward();

 protected:
  void Install() override;

 private:
  void PassSeconds(int seconds);
};

}  // namespace Proj_Pvlo
