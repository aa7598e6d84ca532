#pragma once
#include "engine/time/frame_time.h"

namespace engine {

// The time of the running frame. The frame loop begins each frame with the sound device's clock; tests may
// begin frames of their own.
FrameTime& GameTime();
// Tests start anew.
void ResetGameTime();

}  // namespace engine
