/*
 * Sells a skin scene for stones: the checks come before Pay, and the unlock follows only when Pay
 * returns true, so a refused payment changes no scene.
 */
#include "game/progress/player/skin_shop.h"

#include <string>

#include "game/config/tables/item_tables.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/player/player_control.h"
#include "game/progress/skins/skin_manager.h"

namespace Proj_Pvlo::Player {

void BuySkinScene(int skinSceneId) {
  const SkinSceneConfig* const row = ItemTables::Instance().dicSkinScene.Find(skinSceneId);
  auto& skins = Data<Skin::SkinManager>();
  const Skin::Skin_SceneData* const skin = skins.Skin_SceneDatas.Find(skinSceneId);
  // For another unlockType, unlockParam isn't a price in stones, so it must not reach Pay.
  if (!row || row->unlockType != static_cast<int>(SkinSceneUnlockType::Stone) || !skin || skin->isUnlock)
    return;
  if (PlayerControl::I().Pay(ItemGetType::Stone_Count, row->unlockParam,
                             {"shop", "levelscene", std::to_string(skinSceneId)}))
    skins.UnlockSkinScene(skinSceneId);
}

}  // namespace Proj_Pvlo::Player
