#pragma once

namespace engine {

// In the order in which a reset takes them.
enum class ResetStep {
  Modules,  // they may still need everything else
  Workers,
  Jobs,     // for the main thread, left over by workers too
  Running,  // what frames drive: objects, routines, tweens, and their time
  Memory,   // values that nobody needs any more
};

// Adds a call to the program's resets. Statics with a memory keep one beside them:
//
//   const engine::OnReset reset(engine::ResetStep::Memory, [] { Get() = State(); });
class OnReset {
 public:
  OnReset(ResetStep step, void (*call)());
};

// Leaves nothing of one run or test to the next in the same process. What a caller has taken over, and must
// give back himself, stays: the clock, folders, listeners.
void Reset();
void Reset(ResetStep step);  // this one alone

}  // namespace engine
