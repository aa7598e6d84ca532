/*
 * Runs the procedures as states of a single machine borrowed from FsmManager. Register replaces
 * the machine, Shutdown gives it back, and the base procedure logs each entering and leaving.
 */
#include "framework/core/modules/procedure_manager.h"

#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/text/clog.h"

namespace GameFrame {

void ProcedureBase::OnEnter(IFsm<ProcedureManager>* fsm) {
  CLog::LogProcedure(Utility::Text::Format("Enter '{0}' procedure.", fsm->CurrentStateName()));
}

void ProcedureBase::OnLeave(IFsm<ProcedureManager>* fsm, bool isShutdown) {
  CLog::LogProcedure(Utility::Text::Format("Leave '{0}' procedure.", fsm->NameOf(this)));
}

void ProcedureManager::Register(IFsm<ProcedureManager>::States procedures) {
  auto* const machines = GameFrameEntry::GetModule<FsmManager>();
  if (fsm_) machines->DestroyFsm(fsm_);
  // Cleared before the new machine is made, so no pointer to the destroyed one remains if
  // CreateFsm throws.
  fsm_ = nullptr;
  fsm_ = machines->CreateFsm(this, std::move(procedures));
}

IFsm<ProcedureManager>* ProcedureManager::Machine() const {
  if (!fsm_) throw GameFrameException("You must register procedures first.");
  return fsm_;
}

ProcedureBase* ProcedureManager::CurrentProcedure() const {
  return fsm_ ? static_cast<ProcedureBase*>(fsm_->CurrentState()) : nullptr;
}

void ProcedureManager::Shutdown() {
  GameFrameModule::Shutdown();
  // The member is emptied first, so CurrentProcedure already returns none while the machine is
  // being destroyed.
  if (auto* machine = std::exchange(fsm_, nullptr))
    GameFrameEntry::GetModule<FsmManager>()->DestroyFsm(machine);
}

}  // namespace GameFrame
