/*
 * Updates the program's state machines and ends them on request. An ended machine moves to a
 * second list that the next update empties, so a state can destroy its own machine and still
 * return into living memory.
 */
#include "framework/core/modules/fsm.h"

#include <algorithm>

namespace GameFrame {

bool FsmManager::Has(const std::string& fullName) const {
  return std::any_of(machines_.begin(), machines_.end(),
                     [&fullName](const auto& machine) { return machine->FullName() == fullName; });
}

bool FsmManager::DestroyFsm(FsmBase* fsm) {
  if (!fsm) throw GameFrameException("FSM is invalid.");
  const auto found = std::find_if(machines_.begin(), machines_.end(),
                                  [fsm](const auto& machine) { return machine.get() == fsm; });
  if (found == machines_.end()) return false;
  const auto machine = *found;
  machines_.erase(found);
  // Already off the live list when Shutdown runs, so a second DestroyFsm from OnLeave or OnDestroy
  // finds nothing and returns false.
  ended_.push_back(machine);
  machine->Shutdown();
  return true;
}

std::vector<FsmBase*> FsmManager::GetAllFsms() const {
  std::vector<FsmBase*> machines;
  for (const auto& machine : machines_) machines.push_back(machine.get());
  return machines;
}

void FsmManager::OnUpdate(float elapseSeconds, float realElapseSeconds) {
  ended_.clear();
  const auto walked = machines_;
  for (const auto& machine : walked) {
    // The copied list still holds machines that were ended earlier in this pass.
    if (machine->IsDestroyed()) continue;
    try {
      machine->Update(elapseSeconds, realElapseSeconds);
    } catch (...) {
      LogCallbackException();
    }
  }
}

void FsmManager::Shutdown() {
  GameFrameModule::Shutdown();
  while (!machines_.empty()) DestroyFsm(machines_.back().get());
}

}  // namespace GameFrame
