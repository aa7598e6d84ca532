#include "game/play/level/modes/mode_level_play.h"

#include "framework/core/events/msg_dispatcher.h"
#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/notes/tone_key_base.h"

namespace Proj_Pvlo::Level {

using GameFrame::MsgDispatcher;

void Mode_LevelPlay::InitGameMode(int levelId) {
  PayEnergy();
  SongField::InitGameMode(levelId);
}

void Mode_LevelPlay::LevelStart() {
  sceneFlow_->Start();
  SongField::LevelStart();
  MsgDispatcher::SendMessage("MainUI_ShowLevelInfoDisposeAnima");
  for (const auto& [number, key] : levelToneKeys_) key->InitKeyStartTimer();
}

engine::Routine Mode_LevelPlay::PlayMode_PlayPause(bool isPlay, bool isFirstStart) {
  if (isPlay && isFirstStart) co_await engine::Seconds(LeadInSeconds());
  if (isPlay && !isFirstStart) {
    MsgDispatcher::SendMessage("MainUI_ShowStartReady");
    co_await engine::Seconds(Audio::AudioConst::LevelStartTime / 1000);
  }
  SetRunning(isPlay);
}

}  // namespace Proj_Pvlo::Level
