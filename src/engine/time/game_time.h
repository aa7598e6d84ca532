#pragma once
#include "engine/time/frame_time.h"

namespace engine {

// The time of the running frame; the frame loop begins each.
FrameTime& GameTime();

}  // namespace engine
