#include "game/progress/login/user_net_control.h"

#include "game/config/shared/game_state.h"
#include "game/config/shared/screens.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"

namespace Proj_Pvlo {

void UserNetControl::OnInit() {
  GameState::EnterGame = false;
}

void UserNetControl::Login() {
  GameState::EnterGame = true;
  const bool isGreeted = greet && greet();
  if (!isGreeted) Screens::Show("MusicInfoUI", true);
  Screens::Show("HomeUI", false);
  if (!isGreeted) Screens::Show("LoadingUI", false);
}

void UserNetControl::CutoverLogin() {
  SavePlayer();
  GameState::EnterGame = false;
  Level::LevelControl::I().LevelOver(false, false);
  Screens::Show("HomeUI", true);
  Screens::CloseWindows();
}

void UserNetControl::CheckUniqueName(const std::string&) {
  Msg::UserNet_CheckUniqueName_CallBack.Send(true);
}

}  // namespace Proj_Pvlo
