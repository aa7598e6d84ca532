/*
 * Two states of the game's procedure machine: one sets up services, levels and purchases while the
 * title is being prepared, the other saves and ends the game. The first listens for the request to
 * exit and switches the machine to the second. What it must take back when it is left, a
 * subscription and a loop timer, is kept in its members between OnEnter and OnLeave.
 */
#include "game/config/main/procedures.h"

#include "framework/core/events/game_messages.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/data_manager.h"
#include "framework/core/storage/user_data_prefs.h"
#include "framework/core/time/time_module.h"
#include "game/config/shared/screens.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/items/iap_control.h"
#include "game/ui/common/anti_addiction_ui.h"
#include "game/ui/common/loading_ui.h"
#include "resources/loading/resources_module.h"
#include "sdk/iap/iap_manager.h"
#include "sdk/report/report_manager.h"
#include "sdk/user/app_user_manager.h"
#include "sdk/user/permission_mgr.h"

namespace Proj_Pvlo {

using GameFrame::GameFrameEntry;
using Machine = GameFrame::IFsm<GameFrame::ProcedureManager>;

void ProcedureStarGame::OnEnter(Machine* fsm) {
  ProcedureBase::OnEnter(fsm);
  auto& user = KRMSDK::AppUserManager::Instance();
  user.SetFirstEvaluateTimes(1);
  user.antiAddiction = std::make_shared<UI::AntiAddiction>();
  user.ShowAntiAddiction(false, 0, "#FFFFFF", "");  // below the title's buttons
  KRMSDK::Permission::PermissionMgr::DefineRequestPermission(KRMSDK::Permission::PermissionType::IDFA);
  // The id is the only handle on this timer, so OnLeave needs it to stop the reports of play time.
  playTimer_ = GameFrameEntry::GetModule<GameFrame::TimeModule>()->AddLoopTimer(
      30, true, [](int seconds) { KRMSDK::ReportManager::Instance().ReportGamePlayTime(seconds); });
  exit_ = GameFrame::Msg::ReadyExitGame.Listen(
      [] { GameFrameEntry::GetModule<GameFrame::ProcedureManager>()->ChangeProcedure<ProcedureExitGame>(); });
  if (auto* loading = Screens::Get<UI::LoadingUI>()) loading->LoadEffect();
  // The title opens when the levels and the tones are there; its pictures come meanwhile.
  GameFrameEntry::GetModule<GameFrame::ResourcesModule>()->LoadPrefab("UI/MainMenu/HomeUI", nullptr);
  IapControl::I().InitIap(true, true);
  auto& levels = Level::LevelControl::I();
  engine::StartRoutine(&levels, levels.Init_Confuse_ZipConfig());
}

void ProcedureStarGame::OnLeave(Machine* fsm, bool isShutdown) {
  // The listener goes first, so that nothing sent or called below can ask for ProcedureExitGame
  // while this procedure is already being left.
  exit_ = {};
  GameFrame::Msg::MineGameExitLogic.Send();
  // If the timer stayed, entering this procedure again would add a second one, and play time would
  // be reported by both.
  GameFrameEntry::GetModule<GameFrame::TimeModule>()->RemoveLoopTimer(playTimer_);
  ProcedureBase::OnLeave(fsm, isShutdown);
}

void ProcedureExitGame::OnEnter(Machine* fsm) {
  ProcedureBase::OnEnter(fsm);
  // Both stores are written before ExitGame is sent, so the player's data is kept whatever the
  // listeners tear down.
  GameFrame::UserDataPrefs::OnSave();
  GameFrame::DataManagerPool::Instance().SaveData();
  GameFrame::Msg::ExitGame.Send();
  KRMSDK::IapManager::Instance().CloseIapProcedure();
}

}  // namespace Proj_Pvlo
