/*
 * Halts the touch handling as soon as it opens and offers three ways out, each of which closes the
 * screen; the buttons react only from OpenLater on.
 */
#include "game/ui/mainmenu/level/pause_ui.h"

#include "game/config/tables/game_define.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_fun_base.h"
#include "game/play/touch/judging/touch_control.h"

namespace Proj_Pvlo::UI {

using Level::LevelControl;

void PauseUI::Awake() {
  Touch::TouchControl::I().ActiveUpdate(false);
}

// Not before it has faded in: a finger that still plays must not leave the level.
void PauseUI::OpenLater() {
  OnTap(btnStart, [this] { btnStart_Click(); });
  OnTap(btnRestart, [this] { btnRestart_Click(); });
  OnTap(btnBackChapter, [this] { btnBackChapter_Click(); });
  ShowEffect(UiEffect::PauseMotes, gameObject());
}

void PauseUI::btnStart_Click() {
  LevelControl::I().LevelPlayPause(true, false);
  CloseSelf();
}

void PauseUI::btnRestart_Click() {
  auto& control = LevelControl::I();
  // Ending the old run and closing both wait for GameStart to call back, so until then this screen
  // stays open.
  control.GameStart(control.MainPlayFun()->PlayFunId(), [this] {
    LevelControl::I().LevelOver(false, true);
    CloseSelf();
  });
}

void PauseUI::btnBackChapter_Click() {
  Audio::AudioControl::I().BG_PlayMsuic();
  auto& control = LevelControl::I();
  // The run is ended before the activity is told to leave its mode.
  control.LevelOver(false, true);
  control.MainPlayFun()->PlayModeExit();
  CloseSelf();
}

}  // namespace Proj_Pvlo::UI
