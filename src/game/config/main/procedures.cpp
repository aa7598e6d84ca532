#include "game/config/main/procedures.h"

#include "framework/core/events/msg_dispatcher.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/data_manager.h"
#include "framework/core/storage/user_data_prefs.h"
#include "framework/core/time/time_module.h"
#include "game/config/main/mine_game_main.h"
#include "sdk/report/report_manager.h"
#include "sdk/user/app_user_manager.h"
#include "sdk/user/permission_mgr.h"

namespace Proj_Pvlo {

using GameFrame::GameFrameEntry;
using GameFrame::MsgDispatcher;
using Machine = GameFrame::IFsm<GameFrame::ProcedureManager>;

void ProcedureStarGame::OnEnter(Machine* fsm) {
  ProcedureBase::OnEnter(fsm);
  KRMSDK::Permission::PermissionMgr::DefineRequestPermission(KRMSDK::Permission::PermissionType::IDFA);
  playTimer_ = GameFrameEntry::GetModule<GameFrame::TimeModule>()->AddLoopTimer(
      30, true, [](int seconds) { KRMSDK::ReportManager::Instance().ReportGamePlayTime(seconds); });
  exit_ = MsgDispatcher::Subscribe("ReadyExitGame", [fsm](const GameFrame::MsgArgs&) {
    GameFrameEntry::GetModule<GameFrame::ProcedureManager>()->ChangeProcedure<ProcedureExitGame>();
  });
  const GameHost& host = MineGameMain::Host();
  if (host.loadLoadingEffects) host.loadLoadingEffects();
  if (host.startGame) host.startGame();
}

void ProcedureStarGame::OnLeave(Machine* fsm, bool isShutdown) {
  exit_ = {};
  MsgDispatcher::SendMessage("MineGameExitLogic");
  GameFrameEntry::GetModule<GameFrame::TimeModule>()->RemoveLoopTimer(playTimer_);
  ProcedureBase::OnLeave(fsm, isShutdown);
}

void ProcedureExitGame::OnEnter(Machine* fsm) {
  ProcedureBase::OnEnter(fsm);
  GameFrame::UserDataPrefs::OnSave();
  GameFrame::DataManagerPool::Instance().SaveData();
  MsgDispatcher::SendMessage("ExitGame");
}

}  // namespace Proj_Pvlo
