/*
 * Declares the stages of the program and the module that switches between them. Register must come
 * first, then StartProcedure, and ChangeProcedure only once a stage is current; called too early,
 * the last two raise.
 */
#pragma once

#include <utility>

#include "framework/core/modules/fsm.h"

namespace GameFrame {

class ProcedureManager;

// One stage of the program's life: the start of the game, its end.
class ProcedureBase : public FsmState<ProcedureManager> {
 public:
  // Overrides call the base.
  void OnEnter(IFsm<ProcedureManager>* fsm) override;
  void OnLeave(IFsm<ProcedureManager>* fsm, bool isShutdown) override;

 private:
  // Opens the protected members that a procedure inherits to the manager, which changes state
  // through the current procedure.
  friend class ProcedureManager;
};

class ProcedureManager : public GameFrameModule {
 public:
  static constexpr const char* ClassName = "GameFrame.ProcedureManager";

  void Register(IFsm<ProcedureManager>::States procedures);
  template <class... TProcedures>
  void Register() {
    Register(MakeStates<ProcedureManager, TProcedures...>());
  }
  template <class T>
  void StartProcedure() {
    Machine()->template Start<T>();
  }
  template <class T>
  void ChangeProcedure() {
    auto* current = CurrentProcedure();
    // Covers both cases: no machine registered, or a machine without a current state.
    if (!current) throw GameFrameException("Current state is invalid.");
    current->template ChangeState<T>(fsm_);
  }
  ProcedureBase* CurrentProcedure() const;

  void Shutdown() override;

 private:
  IFsm<ProcedureManager>* Machine() const;
  // Not owned: made and destroyed through FsmManager, and null before Register and after Shutdown.
  IFsm<ProcedureManager>* fsm_ = nullptr;
};

}  // namespace GameFrame
