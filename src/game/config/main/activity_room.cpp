/*
 * Adds two activity classes to the level's registry, each under the GamePlayFun value that stands
 * for it.
 */
#include "game/config/main/activity_room.h"

#include "game/progress/playfun/play_fun_level.h"

namespace Proj_Pvlo {

void RegisterActivities() {
  Level::PlayFunRegistry::Add<PlayFun_SelectLevel>(GamePlayFun::SelectLevel);
  Level::PlayFunRegistry::Add<PlayFun_Offline>(GamePlayFun::Offline);
}

}  // namespace Proj_Pvlo
