#include "game/ui/tasks/task_looks.h"

#include <algorithm>

#include "framework/audio/ui_audio_manager.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/ui_ids.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/items/item_const.h"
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

std::string TimeLeft(int seconds) {
  const std::string time = ItemConst::GetTimeStrBySecond(std::max(seconds, 1));
  return GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>()->GetFormat("NormalUI.LastTime",
                                                                                  time.substr(1));
}

engine::Routine EveryMinute(std::function<void()> show) {
  while (true) {
    show();
    co_await engine::Seconds(60);
  }
}

}  // namespace Proj_Pvlo::UI
