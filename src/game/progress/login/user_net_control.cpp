#include "game/progress/login/user_net_control.h"

#include "framework/core/events/msg_dispatcher.h"
#include "game/config/main/mine_game_main.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/account/record_manager.h"
#include "game/ui/common/loading_ui.h"
#include "game/ui/common/ui_control.h"
#include "game/ui/mainmenu/songs/music_info_ui.h"
#include "game/ui/mainmenu/title/home_ui.h"

namespace Proj_Pvlo::UI {

void UserNetControl::OnInit() {
  MineGameMain::EnterGame = false;
}

void UserNetControl::Login() {
  MineGameMain::EnterGame = true;
  UIControl::ShowUI<MusicInfoUI>(true);
  UIControl::ShowUI<HomeUI>(false);
  UIControl::ShowUI<LoadingUI>(false);
}

void UserNetControl::CutoverLogin() {
  SavePlayer();
  MineGameMain::EnterGame = false;
  Level::LevelControl::I().LevelOver(false, false);
  UIControl::ShowUI<HomeUI>(true);
  for (const std::string& name : Windows().OpenNames())
    if (Windows().GetUI(name)->Node() == GameFrame::EUINode::UIWindow) Windows().CloseForName(name);
}

void UserNetControl::CheckUniqueName(const std::string&) {
  GameFrame::MsgDispatcher::SendMessage("UserNet_CheckUniqueName_CallBack", true);
}

}  // namespace Proj_Pvlo::UI
