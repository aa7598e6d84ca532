/*
 * Polls a condition on unscaled time, so slowed game time doesn't stretch the limit.
 */
#include "engine/routine/patience.h"

#include "engine/base/log.h"
#include "engine/time/game_time.h"

namespace engine {

Routine WaitPatiently(std::function<bool()> ready, std::string what) {
  constexpr double kPatience = 30;
  const double end = GameTime().UnscaledTime() + kPatience;
  const std::function<bool()> over = [ready, end] { return ready() || GameTime().UnscaledTime() >= end; };
  if (!ready()) co_await Until(over);
  // Asked again because the deadline ends the wait too; a condition met by then logs nothing.
  if (!ready()) Log::Write(LogKind::Error, "Gave up waiting for " + what + ".");
}

}  // namespace engine
