/*
 * Binds GamePlayMode values to the classes that run them, next to the notes and sceneries these
 * need, and hooks the setup of fall and lines to GameDefine::playModeSet.
 */
#include "game/play/level/modes/register_play.h"

#include "game/play/audio/notes/register_notes.h"
#include "game/play/level/modes/mode_drum_set_play.h"
#include "game/play/level/modes/mode_free_piano_play.h"
#include "game/play/level/modes/mode_function.h"
#include "game/play/level/modes/mode_level_play.h"
#include "game/play/level/modes/mode_no_line_key_level_play.h"
#include "game/play/level/modes/mode_no_line_no_key_level_play.h"
#include "game/play/level/modes/mode_offline.h"
#include "game/play/level/modes/mode_pause_play.h"
#include "game/play/level/scene/skin_animas.h"
#include "game/play/touch/lines/touch_const.h"

namespace Proj_Pvlo {

void RegisterPlay() {
  Audio::RegisterNotes();
  Level::RegisterScenery();
  Level::PlayModeRegistry::Add<Level::Mode_Function>(GamePlayMode::Func);
  Level::PlayModeRegistry::Add<Level::Mode_LevelPlay>(GamePlayMode::LevelPlay);
  Level::PlayModeRegistry::Add<Level::Mode_PausePlay>(GamePlayMode::PausePlay);
  Level::PlayModeRegistry::Add<Level::Mode_MusicPlay>(GamePlayMode::MusicPlay);
  Level::PlayModeRegistry::Add<Level::Mode_Offline>(GamePlayMode::OfflinePlay);
  Level::PlayModeRegistry::Add<Level::Mode_NoLineKeyLevelPlay>(GamePlayMode::NoLineKeyPlay);
  Level::PlayModeRegistry::Add<Level::Mode_NoLineNoKeyLevelPlay>(GamePlayMode::NoLineNoKeyPlay);
  Level::PlayModeRegistry::Add<Level::Mode_FreePianoPlay>(GamePlayMode::FreePianoPlay);
  Level::PlayModeRegistry::Add<Level::Mode_DrumSetPlay>(GamePlayMode::DrumSetPlay);
  // A static local is initialised on the first call only, so the callback is added a single time
  // however often RegisterPlay runs; a plain call would add one more InitFallAndLines each time.
  // The value itself is never read, hence maybe_unused.
  [[maybe_unused]] static const int once =
      GameDefine::playModeSet.Add([] { Touch::TouchConst::InitFallAndLines(); });
}

}  // namespace Proj_Pvlo
