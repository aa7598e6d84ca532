/*
 * Announces the start of a song, and lets a paused one run again only after a wait; the first
 * start and each pause take effect at once.
 */
#include "game/play/level/modes/mode_level_play.h"

#include "game/play/audio/fall/audio_const.h"
#include "game/play/touch/lines/level_messages.h"

namespace Proj_Pvlo::Level {

void Mode_LevelPlay::LevelStart() {
  SongField::LevelStart();
  Msg::MainUI_ShowLevelInfoDisposeAnima.Send();
}

engine::Routine Mode_LevelPlay::PlayMode_PlayPause(bool isPlay, bool isFirstStart) {
  if (isPlay && !isFirstStart) {
    Msg::MainUI_ShowStartReady.Send();
    co_await engine::Seconds(Audio::AudioConst::LevelStartTime / 1000);
  }
  SetRunning(isPlay);
}

}  // namespace Proj_Pvlo::Level
