/*
 * Ties the parts of the game to its host, so that the host need not know their classes. The parts
 * register themselves first; then the host gets two functions to call later and the list of
 * controls. It has to be done before the game starts.
 */
#include "app/rooms.h"

#include "game/config/main/activity_room.h"
#include "game/config/main/level_room.h"
#include "game/config/main/menu_room.h"
#include "game/config/main/mine_game_main.h"
#include "game/config/main/play_room.h"
#include "game/config/main/progress_room.h"
#include "game/config/shared/process_control.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/control/level_control.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/progress/achievements/achieve_control.h"
#include "game/progress/login/user_net_control.h"
#include "game/progress/player/player_control.h"
#include "game/ui/common/ui_control.h"

namespace app {

using namespace Proj_Pvlo;

namespace {

// Gives each control as a pointer to the common interface, so that unrelated classes fit into one
// list.
template <class T>
std::shared_ptr<GameFrame::IControl> Control() {
  return T::Shared();
}

}  // namespace

void JoinRooms() {
  RegisterPlay();
  RegisterActivities();
  RegisterMenuScreens();
  RegisterLevelScreens();
  GameHost& host = MineGameMain::Host();
  // This function and the next are handed over, not called.
  host.registerDataManagers = RegisterPlayerData;
  host.readAhead = Audio::AudioControl::ReadAhead;
  host.controls = {Control<ProcessControl>,        Control<UI::UIControl>,       Control<UI::UserNetControl>,
                   Control<Audio::AudioControl>,   Control<Level::LevelControl>, Control<Touch::TouchControl>,
                   Control<Player::PlayerControl>, Control<AchieveControl>};
}

}  // namespace app
