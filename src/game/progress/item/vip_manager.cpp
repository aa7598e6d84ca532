/*
 * Runs a countdown of VIP seconds: AddVIP raises userData.vipTime, the timer begun in Install
 * lowers it through PassSeconds, and GetVIPUsed reads it together with a config switch.
 */
#include "game/progress/item/vip_manager.h"

#include <algorithm>

#include "framework/core/msg_dispatcher.h"
#include "game/config/config_mgr.h"
#include "game/config/level_const.h"

namespace Proj_Pvlo {

using GameFrame::MsgDispatcher;

void VIPManager::Install() {
  time_.Start(userData.saveTimestamp, [this](int seconds) { PassSeconds(seconds); });
}

bool VIPManager::GetVIPUsed() const {
  return ConfigMgr::Instance().functionOpenConfig.Funopen_VIP == 1 && userData.vipTime > 0;
}

void VIPManager::AddVIP(int seconds) {
  userData.vipTime += seconds;
  MsgDispatcher::SendMessage("VIP_Refresh");
  MsgDispatcher::SendMessage("ChapterUI_RefreshLevelMusics");
  SavePlayer();
}

void VIPManager::PassSeconds(int seconds) {
  // Without this the messages of the end would go out again on later calls.
  if (userData.vipTime < 1) return;
  // With 5 left and 8 passed it stops at 0.
  userData.vipTime = std::max(userData.vipTime - seconds, 0);
  if (userData.vipTime > 0) return;
  MsgDispatcher::SendMessage("VIP_Refresh");
  MsgDispatcher::SendMessage("ChapterUI_RefreshLevelMusics");
  MsgDispatcher::SendMessage("Iap_LockAllMusic");
}

}  // namespace Proj_Pvlo
