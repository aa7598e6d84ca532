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

// Leaves nothing of a run to the next one, or to the next test. What somebody has taken over or listens to
// (clock, folders, log, messages) stays until he gives it back.
void Reset();
void Reset(ResetStep step);  // this one alone

}  // namespace engine
