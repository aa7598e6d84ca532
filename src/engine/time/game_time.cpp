/*
 * One frame time for the whole program, made at first use and replaced on reset.
 */
#include "engine/time/game_time.h"

#include "engine/base/reset.h"

namespace engine {
namespace {

const OnReset reset(ResetStep::Running, [] { GameTime() = FrameTime(); });

}  // namespace

FrameTime& GameTime() {
  static FrameTime time;
  return time;
}

}  // namespace engine
