#include "game/ui/mainmenu/level/pause_ui.h"

#include "game/config/tables/game_define.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/audio/sound/audio_control.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_fun_base.h"
#include "game/play/touch/judging/touch_control.h"
#include "game/ui/common/tap.h"

namespace Proj_Pvlo::UI {

using Level::LevelControl;

PauseUI::PauseUI() {
  UINode = GameFrame::EUINode::UIWindow;
  OpenAnim = GameFrame::EUIAnim::FadeIn;
  CloseAnim = GameFrame::EUIAnim::FadeOut;
}

void PauseUI::Awake() {
  Touch::TouchControl::I().ActiveUpdate(false);
}

// Not before it has faded in: a finger that still plays must not leave the level.
void PauseUI::OpenLater() {
  BaseUI::OpenLater();
  btnStart->clicked.Add(this, [this] { btnStart_Click(); });
  btnRestart->clicked.Add(this, [this] { btnRestart_Click(); });
  btnBackChapter->clicked.Add(this, [this] { btnBackChapter_Click(); });
  effect_screen_id.Show(GameFrame::UiEffect::PauseMotes, gameObject());
}

void PauseUI::CloseBefore() {
  BaseUI::CloseBefore();
  for (auto* button : {&btnStart, &btnRestart, &btnBackChapter})
    if (*button) (*button)->clicked.Clear();
  effect_screen_id.Close();
}

void PauseUI::btnStart_Click() {
  PlaySound(GameFrame::AudioDefine::click);
  LevelControl::I().LevelPlayPause(true, false);
  CloseSelf();
}

void PauseUI::btnRestart_Click() {
  PlaySound(GameFrame::AudioDefine::click);
  auto& control = LevelControl::I();
  control.GameStart(control.MainPlayFun()->PlayFunId(), [this] {
    LevelControl::I().LevelOver(false, true);
    CloseSelf();
  });
}

void PauseUI::btnBackChapter_Click() {
  PlaySound(GameFrame::AudioDefine::click);
  Audio::AudioControl::I().BG_PlayMsuic();
  auto& control = LevelControl::I();
  control.LevelOver(false, true);
  control.MainPlayFun()->PlayModeExit();
  CloseSelf();
}

}  // namespace Proj_Pvlo::UI
