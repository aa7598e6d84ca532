/*
 * Shows how far a lost level got and offers a restart or the way back, which subclasses choose
 * through GoBack. The buttons react only from OpenLater on.
 */
#include "game/ui/mainmenu/result/game_over_base.h"

#include <cmath>
#include <string>

#include "engine/tween/tween.h"
#include "framework/audio/ui_audio_manager.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/level/control/level_control.h"
#include "game/play/level/control/play_mode_base.h"
#include "game/ui/common/lamp_smoke.h"

namespace Proj_Pvlo::UI {

using Level::LevelControl;

void GameOverBase::Awake() {
  textMusicName->SetText(PlayedLevel().Title());
  ShowProgress();
  Screens::Close("ReliveUI");
  PlaySound(AudioDefine::defeat);
  ShowLampSmoke(*this, top.Get());
}

void GameOverBase::ShowProgress() {
  constexpr float kSeconds = 0.6f;
  const auto& mode = LevelControl::I().PlayModeInstance;
  // Without a mode the progress counts as 0. The text shows the final figure at once, 0.456 as
  // 46%, while the bar grows to it.
  const float progress = mode ? mode->ModeProgress() : 0;
  textPro->SetText(std::to_string(static_cast<int>(std::nearbyint(progress * 100))) + "%");
  imageLevelPro->fill = 0;
  engine::AnimateValue<float>(imageLevelPro.Get(), 0, progress, kSeconds,
                              [image = imageLevelPro.Get()](float fill) { image->fill = fill; });
}

void GameOverBase::OpenLater() {
  // Closes only when GameStart calls back, whereas the way back closes at once.
  OnTap(btnRestart,
        [this] { LevelControl::I().GameStart(PlayedLevel::RestartId(), [this] { CloseSelf(); }); });
  OnTap(btnBackChapter, [this] {
    GoBack();
    CloseSelf();
  });
}

}  // namespace Proj_Pvlo::UI
