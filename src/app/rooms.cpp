#include "app/rooms.h"

#include "game/config/main/mine_game_main.h"
#include "game/config/main/process_control.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/level_control.h"
#include "game/play/play_room.h"
#include "game/play/touch/touch_control.h"
#include "game/progress/activity/achieve_control.h"
#include "game/progress/activity/activity_room.h"
#include "game/progress/player/player_control.h"
#include "game/progress/progress_room.h"
#include "game/ui/common/ui_control.h"
#include "game/ui/level/level_room.h"
#include "game/ui/menu/menu_room.h"
#include "game/ui/menu/user_net_control.h"

namespace app {

using namespace Proj_Pvlo;

namespace {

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
  host.registerDataManagers = RegisterPlayerData;
  host.readAhead = Audio::AudioControl::ReadAhead;
  host.controls = {Control<ProcessControl>,        Control<UI::UIControl>,       Control<UI::UserNetControl>,
                   Control<Audio::AudioControl>,   Control<Level::LevelControl>, Control<Touch::TouchControl>,
                   Control<Player::PlayerControl>, Control<AchieveControl>};
}

}  // namespace app
