/*
 * Waits on a condition for at most 30 seconds of unscaled time, so a stopped game clock can't hold
 * it up.
 */
#include "game/config/main/patience.h"

#include "engine/time/game_time.h"
#include "framework/core/clog.h"

namespace Proj_Pvlo {

engine::Routine WaitPatiently(std::function<bool()> ready, std::string what) {
  constexpr double kPatience = 30;
  const double end = engine::GameTime().UnscaledTime() + kPatience;
  const std::function<bool()> over = [ready, end] {
    return ready() || engine::GameTime().UnscaledTime() >= end;
  };
  if (!ready()) co_await engine::Until(over);
  // Asked once more: a condition met at the last moment is no failure.
  if (!ready()) GameFrame::CLog::Error("Gave up waiting for " + what + ".");
}

}  // namespace Proj_Pvlo
