#pragma once

namespace GameFrame {

// Base of the records that events hand to their handlers. A record is cleared after the last handler returns,
// so handlers copy what they keep.
class GameFrameEventArgs {
 public:
  virtual ~GameFrameEventArgs() = default;
  virtual void Clear() {}
};

}  // namespace GameFrame
