/*
 * Holds the shared start and success steps of an activity: the play mode is set first, then the
 * level control starts the level.
 */
#include "game/play/level/control/play_fun_base.h"

#include "game/config/shared/process_control.h"
#include "game/config/tables/music_tables.h"
#include "game/play/level/control/level_control.h"

namespace Proj_Pvlo::Level {

void PlayFunBase::StartPlayMode(int levelId) {
  const LevelConfig* const level = MusicTables::Instance().dicLevel.Find(levelId);
  // Offline play overrides the mode in the level's row; otherwise an unknown id leaves the earlier
  // mode set.
  if (GameDefine::PlayFun == GamePlayFun::Offline)
    GameDefine::SetPlayMode(GamePlayMode::OfflinePlay);
  else if (level)
    GameDefine::SetPlayMode(static_cast<GamePlayMode>(level->playMode));
  LevelControl::I().StartPlayMode(levelId);
}

void PlayFunBase::PlayModeSuccess() {
  ++ProcessControl::I().SDK_CompleteLevelCount;
  ProcessControl::I().ShowEvaluate();
}

}  // namespace Proj_Pvlo::Level
