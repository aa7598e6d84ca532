/*
 * Goes straight from AwaitStart to the level's start, and switches between running and standing at
 * once, with no countdown.
 */
#include "game/play/level/modes/mode_function.h"

#include "game/config/shared/process_control.h"

namespace Proj_Pvlo::Level {

void Mode_Function::AwaitStart() {
  --ProcessControl::I().SDK_StartLevelCount;  // lessons bring no advert nearer
  LevelStart_SDK();
}

engine::Routine Mode_Function::PlayMode_PlayPause(bool isPlay, bool) {
  SetRunning(isPlay);
  co_return;
}

}  // namespace Proj_Pvlo::Level
