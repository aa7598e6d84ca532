#pragma once

namespace GameFrame {

// From now on each frame drives the modules and the update handles.
void JoinFrames();

}  // namespace GameFrame
