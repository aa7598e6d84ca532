#include "game/config/main/rooms.h"

#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/data_manager.h"
#include "game/config/shared/process_control.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/modes/register_play.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/progress/achievements/achieve_control.h"
#include "game/progress/items/item_kinds.h"
#include "game/progress/items/item_manager.h"
#include "game/progress/login/user_net_control.h"
#include "game/progress/player/level_manager.h"
#include "game/progress/player/player_control.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/player/vip_manager.h"
#include "game/progress/playfun/break_level_manager.h"
#include "game/progress/playfun/play_fun_break_level.h"
#include "game/progress/playfun/play_fun_level.h"
#include "game/progress/skins/skin_manager.h"
#include "game/progress/user/user_info_manager.h"
#include "game/ui/common/ui_control.h"

namespace Proj_Pvlo {

void JoinRooms() {
  RegisterPlay();
  RegisterActivities();
  RegisterScreens();
}

void RegisterActivities() {
  Level::PlayFunRegistry::Add<PlayFun_SelectLevel>(GamePlayFun::SelectLevel);
  Level::PlayFunRegistry::Add<PlayFun_BreakLevel>(GamePlayFun::BraekLevel);
  Level::PlayFunRegistry::Add<PlayFun_Offline>(GamePlayFun::Offline);
}

void RegisterPlayerData() {
  auto& pool = GameFrame::DataManagerPool::Instance();
  const std::string& game = GameFrame::AppSetting::MineGameName();
  pool.Register<VIPManager>(game, true);
  pool.Register<UserInfo::UserInfoManager>(game, true);
  pool.Register<Skin::SkinManager>(game, true);
  pool.Register<Player::PlayerManager>(game, true);
  pool.Register<Level::LevelManager>(game, true);
  pool.Register<Item::ItemManager>(game, true);
  pool.Register<PlayFun_BreakLevelManager>(game, true);
  RegisterItemKinds();
}

std::vector<std::shared_ptr<GameFrame::IControl>> AllControls() {
  return {ProcessControl::Shared(),        UI::UIControl::Shared(),       UserNetControl::Shared(),
          Audio::AudioControl::Shared(),   Level::LevelControl::Shared(), Touch::TouchControl::Shared(),
          Player::PlayerControl::Shared(), AchieveControl::Shared()};
}

}  // namespace Proj_Pvlo
