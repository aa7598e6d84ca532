/*
 * Counts down the VIP time in seconds and sends messages when what depends on it changes. AddVIP
 * lengthens the time, and PassSeconds, called by the timer set in Install, shortens it.
 */
#include "game/progress/player/vip_manager.h"

#include <algorithm>

#include "game/config/tables/item_tables.h"
#include "game/progress/account/player_messages.h"

namespace Proj_Pvlo {

namespace {

// As the time left is told.
int HoursOf(int seconds) {
  return (seconds + 3599) / 3600;
}

}  // namespace

void VIPManager::Install() {
  CountTime([this](int seconds) { PassSeconds(seconds); });
  Msg::VIP_Refresh.Send();
}

bool VIPManager::GetVIPUsed() const {
  return ItemTables::Instance().functionOpenConfig.Funopen_VIP == 1 && userData.vipTime > 0;
}

void VIPManager::AddVIP(int seconds) {
  userData.vipTime += seconds;
  Msg::VIP_Refresh.Send();
  Msg::ChapterUI_RefreshLevelMusics.Send({});
  SavePlayer();
}

void VIPManager::PassSeconds(int seconds) {
  // Without this the messages of the end would go out again at every later tick.
  if (userData.vipTime < 1) return;
  const int before = userData.vipTime;
  userData.vipTime = std::max(before - seconds, 0);
  if (userData.vipTime > 0) {
    // From 7201 to 7200 seconds the hours fall from 3 to 2; from 7200 to 7199 they stay 2.
    if (HoursOf(before) != HoursOf(userData.vipTime)) Msg::VIP_Refresh.Send();
    return;
  }
  Msg::VIP_Refresh.Send();
  Msg::ChapterUI_RefreshLevelMusics.Send({});
  Msg::Iap_LockAllMusic.Send();
}

}  // namespace Proj_Pvlo
