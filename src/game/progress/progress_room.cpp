/*
 * Registers the managers of the player's data with the shared pool, under the name of the game.
 */
#include "game/progress/progress_room.h"

#include "framework/core/app_setting.h"
#include "framework/core/data_manager.h"
#include "game/progress/item/item_manager.h"
#include "game/progress/item/vip_manager.h"
#include "game/progress/level/level_manager.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/skin/skin_manager.h"
#include "game/progress/user/user_info_manager.h"

namespace Proj_Pvlo {

void RegisterPlayerData() {
  auto& pool = GameFrame::DataManagerPool::Instance();
  // One name serves for the whole list. A manager left out of it is not registered here, so a new
  // one needs its own line with the same name.
  const std::string& game = GameFrame::AppSetting::MineGameName();
  pool.Register<VIPManager>(game, true);
  pool.Register<UserInfo::UserInfoManager>(game, true);
  pool.Register<Skin::SkinManager>(game, true);
  pool.Register<Player::PlayerManager>(game, true);
  pool.Register<Level::LevelManager>(game, true);
  pool.Register<Item::ItemManager>(game, true);
}

}  // namespace Proj_Pvlo
