#include "game/play/level/modes/mode_pause_play.h"

#include "game/play/level/control/level_control.h"
#include "game/play/touch/judging/touch_control.h"

namespace Proj_Pvlo::Level {

using Audio::PauseToneKey;
using Touch::TouchControl;

void Mode_PausePlay::AwaitStart() {
  LevelStart_SDK();
  LevelControl::I().LevelStart();
}

engine::Routine Mode_PausePlay::PlayMode_PlayPause(bool isPlay, bool) {
  RunKeys(isPlay && !PauseToneKey::IsAnyAwaited(levelToneKeys_));
  TouchControl::I().ActiveUpdate(isPlay);
  co_return;
}

// The clock stands exactly at the note that waits, however late the frame was that saw it come.
void Mode_PausePlay::Freeze(bool frozen) {
  if (frozen)
    SetClock(PauseToneKey::NextNoteMs(levelToneKeys_));
  else if (PauseToneKey::IsAnyAwaited(levelToneKeys_))
    return;
  RunKeys(!frozen);
}

// What sounds with a note of the player or after it can't be promised before that has been struck.
bool Mode_PausePlay::PlanTone(const MusicPlayConfig& musicConfig, float forcePercent, double inMs) {
  return musicConfig.time < PauseToneKey::NextNoteMs(levelToneKeys_) &&
         SongField::PlanTone(musicConfig, forcePercent, inMs);
}

}  // namespace Proj_Pvlo::Level
