/*
 * Sets the activity globally before LevelControl starts the task; the sound, the hidden user info
 * and the closing of the hub wait in the callback given to GameStart.
 */
#include "game/ui/tasks/task_looks.h"

#include "framework/audio/ui_audio_manager.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/level/control/level_control.h"
#include "game/ui/common/ui_control.h"

namespace Proj_Pvlo::UI {

void StartTask(GamePlayFun activity, int taskIndex) {
  GameDefine::PlayFun = activity;
  Level::LevelControl::I().GameStart(taskIndex, [] {
    GameFrame::PlaySound(GameFrame::AudioDefine::levelStart);
    UIControl::I().ShowTopUserInfoUI(false);
    Screens::Close("GameFunUI");
  });
}

}  // namespace Proj_Pvlo::UI
