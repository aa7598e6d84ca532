#include "game/ui/common/top_user_info_ui.h"

#include "game/config/shared/screens.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/player/player_control.h"

namespace Proj_Pvlo::UI {

void Top_UserInfoUI::Awake() {
  const auto showStore = [](StoreType page) { Player::PlayerControl::I().ShowStoreType(page); };
  purse_.Show(showStore);
  OnTap(btnVIP, [showStore] { showStore(StoreType::VIPStore); });
  OnTap(btnSetting, AudioDefine::none, [] { Screens::Open("SettingUI"); });
}

void Top_UserInfoUI::VisibleImp(bool value) {
  BaseUI::VisibleImp(value);
  if (value) purse_.Refresh();
}

}  // namespace Proj_Pvlo::UI
