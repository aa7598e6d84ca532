#pragma once

#include <functional>
#include <vector>

#include "game/config/tables/game_define.h"
#include "game/progress/account/record_manager.h"

namespace Proj_Pvlo {

struct BreakLevelConfig;

struct PlayFun_BreakLevelRewardData {
  int rewardConfigId = 0;
  bool isGetFree = false, isGetExtra = false;
  GF_RECORD(rewardConfigId, isGetFree, isGetExtra)
};

struct PlayFun_BreakLevelUserData {
  int breakLevelId = 0;
  std::vector<PlayFun_BreakLevelRewardData> breakLevelRewardDatas;
  GF_RECORD(breakLevelId, breakLevelRewardDatas)
};

// How high the player has climbed on the ladder, and which of its rewards are taken. Each has a free part and
// one that costs a video.
class PlayFun_BreakLevelManager : public RecordManager<PlayFun_BreakLevelUserData> {
 public:
  static constexpr const char* ClassName = "PlayFun_BreakLevelManager";

  int BreakLevelId() const { return userData.breakLevelId; }  // the step to play next
  const BreakLevelConfig* NextStep() const;                   // none when all are passed
  // Asks for a run of the next step; `startCallback` is called when it begins.
  void StartNextStep(std::function<void()> startCallback) const;
  // The next step is passed: opens the songs and scenes that wait for it.
  void SettleBreakLevelInfo();

  RewardState FreeState(int rewardConfigId);
  RewardState ExtraState(int rewardConfigId);
  void GetBreakLevelReward_Free(int rewardConfigId);
  void GetBreakLevelReward_Extra(int rewardConfigId);  // its video has been watched
  bool CanGetReward();                                 // of the free ones

 protected:
  void Install() override;
  void Collect() override;

 private:
  auto FreeRewards();
  auto ExtraRewards();

  GameFrame::OrderedMap<int, PlayFun_BreakLevelRewardData> BreakLevelRewardDatas;
};

}  // namespace Proj_Pvlo
