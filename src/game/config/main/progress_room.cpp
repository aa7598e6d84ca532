/*
 * Puts six managers of the player's data into the shared DataManagerPool, each under the name of
 * the game.
 */
#include "game/config/main/progress_room.h"

#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/data_manager.h"
#include "game/progress/items/item_manager.h"
#include "game/progress/player/level_manager.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/player/vip_manager.h"
#include "game/progress/skins/skin_manager.h"
#include "game/progress/user/user_info_manager.h"

namespace Proj_Pvlo {

// The name is read at the moment of the call, so AppSetting must already know it. The order of the
// lines is the order in the pool and must be changed with care.
void RegisterPlayerData() {
  auto& pool = GameFrame::DataManagerPool::Instance();
  const std::string& game = GameFrame::AppSetting::MineGameName();
  pool.Register<VIPManager>(game, true);
  pool.Register<UserInfo::UserInfoManager>(game, true);
  pool.Register<Skin::SkinManager>(game, true);
  pool.Register<Player::PlayerManager>(game, true);
  pool.Register<Level::LevelManager>(game, true);
  pool.Register<Item::ItemManager>(game, true);
}

}  // namespace Proj_Pvlo
