#include "game/progress/player/vip_manager.h"

#include <algorithm>

#include "game/config/tables/item_tables.h"
#include "game/progress/account/player_messages.h"

namespace Proj_Pvlo {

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
  if (userData.vipTime < 1) return;
  userData.vipTime = std::max(userData.vipTime - seconds, 0);
  if (userData.vipTime > 0) return;
  Msg::VIP_Refresh.Send();
  Msg::ChapterUI_RefreshLevelMusics.Send({});
  Msg::Iap_LockAllMusic.Send();
}

}  // namespace Proj_Pvlo
