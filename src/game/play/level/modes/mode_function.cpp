#include "game/play/level/modes/mode_function.h"

#include "game/config/shared/process_control.h"
#include "game/play/audio/notes/tone_key_base.h"

namespace Proj_Pvlo::Level {

void Mode_Function::AwaitStart() {
  --ProcessControl::I().SDK_StartLevelCount;  // lessons bring no advert nearer
  LevelStart_SDK();
}

void Mode_Function::LevelStart() {
  sceneFlow_->JoinSong();
  SongField::LevelStart();
  for (const auto& [number, key] : levelToneKeys_) key->InitKeyStartTimer();
}

engine::Routine Mode_Function::PlayMode_PlayPause(bool isPlay, bool) {
  SetRunning(isPlay);
  co_return;
}

}  // namespace Proj_Pvlo::Level
