/*
 * Carries one world tour level from its start to its report. InitPlayFun finds the stop by the
 * level's song, and the win, the loss and the reports all read WorldTourId afterwards, so it has
 * to run first. A win moves the tour on, settles the level and reports a step only if it is the
 * first; a loss opens its screen and reports no step.
 */
#include "game/progress/playfun/play_fun_world_tour.h"

#include <string>

#include "game/config/shared/screens.h"
#include "game/config/tables/music_tables.h"
#include "game/progress/player/player_manager.h"
#include "game/progress/tour/world_tour_manager.h"
#include "sdk/report/report_manager.h"

namespace Proj_Pvlo {

namespace {

namespace Records = KRMSDK::NewReport::JsonProperties;

template <class Record>
std::shared_ptr<Record> StepReport(const PlayFun_WorldTour& run, bool wasWon) {
  auto report = KRMSDK::ReportManager::Instance().GetNewReportJsonData<Record>();
  report->activity_name = "worldTour";
  report->activity_mode = std::to_string(run.WorldTourId);
  report->activity_param = std::to_string(run.PlayFunId());
  report->activity_step_old = wasWon;
  return report;
}

// Also when an earlier win was repeated: nothing new has been reached.
void ReportNoStep(const PlayFun_WorldTour& run, bool wasWon) {
  KRMSDK::ReportManager::Instance().NewReport_activity_fail(StepReport<Records::activity_fail>(run, wasWon));
}

}  // namespace

void PlayFun_WorldTour::InitPlayFun(int playFunId) {
  const LevelConfig* const level = MusicTables::Instance().dicLevel.Find(playFunId);
  // An unknown level gives stop 0, the same as a song that no stop has. The stop is set before the
  // base class starts its own work.
  WorldTourId = level ? Data<PlayFun_WorldTourManager>().StopOf(level->levelMusicId) : 0;
  PlayFunLevel::InitPlayFun(playFunId);
}

void PlayFun_WorldTour::PlayModeSuccess() {
  const auto* const best = Data<Player::PlayerManager>().playerLevelDatas.Find(PlayFunId());
  // Looked up before the win is settled, so that it tells of earlier wins and not of this one.
  const bool wasWon = best && best->BestScore > 0;
  Data<PlayFun_WorldTourManager>().WinStop(WorldTourId);  // saved together with the win
  // When the settling returns false, nothing is reported, though the stop has been passed on
  // already.
  if (!SettleWonLevel("Settle_WorldTour_UI")) return;
  if (wasWon) return ReportNoStep(*this, true);
  auto report = StepReport<Records::activity_success>(*this, false);
  report->activity_step_new = 1;
  KRMSDK::ReportManager::Instance().NewReport_activity_success(report);
}

void PlayFun_WorldTour::PlayModeOver() {
  Screens::Open("GameOver_WorldTour_UI");
  ReportNoStep(*this, false);
}

void PlayFun_WorldTour::PlayModeExit() {
  Screens::OpenActivity(GamePlayFun::WorldTour);
}

}  // namespace Proj_Pvlo
