/*
 * Ties the bar's buttons to the store and the settings and keeps what it shows up to date. The VIP
 * picture follows a message, while the purse is refreshed whenever the bar is made visible.
 */
#include "game/ui/common/top_user_info_ui.h"

#include "framework/ui/ui_extension.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/vip_manager.h"

namespace Proj_Pvlo::UI {

void Top_UserInfoUI::Awake() {
  const auto showStore = [](StoreType page) { Player::PlayerControl::I().ShowStoreType(page); };
  purse_.Show(showStore);
  OnTap(btnVIP, [showStore] { showStore(StoreType::VIPStore); });
  OnTap(btnSetting, AudioDefine::none, [] { Screens::Open("SettingUI"); });
  Listen(Msg::VIP_Refresh, [this] { VIP_Refresh(); });
  // The message tells only of later changes, so the state at the start is shown here.
  VIP_Refresh();
}

void Top_UserInfoUI::VisibleImp(bool value) {
  BaseUI::VisibleImp(value);
  if (value) purse_.Refresh();
}

void Top_UserInfoUI::VIP_Refresh() {
  GameFrame::UIExtension::SetSprite(imgVIP.Get(), Data<VIPManager>().GetVIPUsed() ? "icon1" : "icon2", "VIP");
}

}  // namespace Proj_Pvlo::UI
