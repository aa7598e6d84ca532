#pragma once

#include <memory>

namespace Proj_Pvlo::Audio {

class ToneBlockBase;

// All notes under way, on whatever track. What happens to them by themselves happens one after the other in
// order of time, and pictures follow once a frame.
class BlockSchedule {
 public:
  static void Add(std::shared_ptr<ToneBlockBase> block);
  // Everything due before then, in ms on the level clock. For touches, which come between two frames and
  // ahead of what happens at the same time.
  static void RunBefore(double clockMs);
  static int Count();  // notes that are not over

 private:
  static void Frame();
};

}  // namespace Proj_Pvlo::Audio
