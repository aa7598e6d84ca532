#include "game/play/level/modes/mode_level_play.h"

#include "game/play/audio/fall/audio_const.h"
#include "game/play/audio/notes/tone_key_base.h"
#include "game/play/touch/lines/level_messages.h"

namespace Proj_Pvlo::Level {

void Mode_LevelPlay::InitGameMode(int levelId) {
  PayEnergy();
  SongField::InitGameMode(levelId);
}

void Mode_LevelPlay::LevelStart() {
  sceneFlow_->Start();
  SongField::LevelStart();
  Msg::MainUI_ShowLevelInfoDisposeAnima.Send();
  for (const auto& [number, key] : levelToneKeys_) key->InitKeyStartTimer();
}

engine::Routine Mode_LevelPlay::PlayMode_PlayPause(bool isPlay, bool isFirstStart) {
  if (isPlay && !isFirstStart) {
    Msg::MainUI_ShowStartReady.Send();
    co_await engine::Seconds(Audio::AudioConst::LevelStartTime / 1000);
  }
  // What is left of the lead-in after a pause too, or notes and scenery would lose their common beat.
  const double leadIn = isPlay ? LeadInSeconds() - sceneFlow_->MovedSeconds() : 0;
  if (leadIn > 0) {
    sceneFlow_->Active = true;
    co_await engine::Seconds(leadIn);
  }
  SetRunning(isPlay);
}

}  // namespace Proj_Pvlo::Level
