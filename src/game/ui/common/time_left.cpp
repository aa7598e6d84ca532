/*
 * Words the time that is left and repeats a display once a minute.
 */
#include "game/ui/common/time_left.h"

#include <algorithm>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "game/progress/items/item_const.h"

namespace Proj_Pvlo::UI {

std::string TimeLeft(int seconds) {
  // Zero or less is shown as one second, so a time that has run out never reads as negative.
  const std::string time = ItemConst::GetTimeStrBySecond(std::max(seconds, 1));
  return GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>()->GetFormat("NormalUI.LastTime",
                                                                                  time.substr(1));
}

// Shows before the first wait and has no end of its own; whoever starts it must stop it before
// what `show` uses is gone.
engine::Routine EveryMinute(std::function<void()> show) {
  while (true) {
    show();
    co_await engine::Seconds(60);
  }
}

}  // namespace Proj_Pvlo::UI
