/*
 * Declares the procedure that leads to the title and the one that ends the game; the machine
 * drives both through their OnEnter and OnLeave overrides.
 */
#pragma once

#include "engine/base/subscription.h"
#include "framework/core/modules/procedure_manager.h"

namespace Proj_Pvlo {

// From the loaded tables to the title.
class ProcedureStarGame : public GameFrame::ProcedureBase {
 public:
  static constexpr const char* ClassName = "Proj_Pvlo.ProcedureStarGame";
  void OnEnter(GameFrame::IFsm<GameFrame::ProcedureManager>* fsm) override;
  void OnLeave(GameFrame::IFsm<GameFrame::ProcedureManager>* fsm, bool isShutdown) override;

 private:
  // Stays -1 until OnEnter has added the timer.
  int playTimer_ = -1;
  // Listens for as long as it holds a subscription; assigning an empty one ends that.
  engine::Subscription exit_;
};

// Saves everything and says good-bye.
class ProcedureExitGame : public GameFrame::ProcedureBase {
 public:
  static constexpr const char* ClassName = "Proj_Pvlo.ProcedureExitGame";
  void OnEnter(GameFrame::IFsm<GameFrame::ProcedureManager>* fsm) override;
};

}  // namespace Proj_Pvlo
