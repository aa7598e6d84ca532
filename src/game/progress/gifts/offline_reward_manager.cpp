#include "game/progress/gifts/offline_reward_manager.h"

#include <algorithm>

#include "game/config/tables/system_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/playfun/reward_ladder.h"

namespace Proj_Pvlo {

namespace {

const SettingConfig& Setting() {
  return SystemTables::Instance().settingConfig;
}

}  // namespace

void OfflineRewardManager::Install() {
  CountTime([this](int seconds) { PassSeconds(seconds); });
}

// While the game runs, time comes in seconds. A minute in one piece is one for which it was closed, or its
// device slept.
void OfflineRewardManager::PassSeconds(int seconds) {
  if (seconds < 60) return;
  const int most = Setting().OfflineRewardMaxTime * 60;
  userData.offlineTotleTime_minuate = std::min(Minutes() + seconds / 60, std::max(most, Minutes()));
  Msg::OfflineReward_Refresh.Send();
}

int OfflineRewardManager::OfflineRewardCount() const {
  return Minutes() * Setting().OfflineBaseRewardCount;
}

bool OfflineRewardManager::OfflineTimeUpHour() const {
  return CanGetReward() && Minutes() >= Setting().OfflineRewardPopWinMinTime * 60;
}

void OfflineRewardManager::GetOfflineReward() {
  if (!CanGetReward()) return;
  const SettingConfig& setting = Setting();
  const int video =
      setting.OfflineRewardADReportId ? setting.OfflineRewardADReportId : GameFrame::kGeneralVideo;
  const Rung reward{.threshold = Minutes(),
                    .reward = {setting.OfflineRewardItemId, OfflineRewardCount()},
                    .video = {setting.OfflineRewardADRewardMul, video}};
  const auto item = reward.Item();
  if (!item) return;
  userData.offlineTotleTime_minuate = 0;  // first, so that both are saved as one
  reward.Give(*item, {"offLine", "progress"});
}

}  // namespace Proj_Pvlo
