#include "engine/time/game_time.h"

namespace engine {

FrameTime& GameTime() {
  static FrameTime time;
  return time;
}

void ResetGameTime() {
  GameTime() = FrameTime();
}

}  // namespace engine
