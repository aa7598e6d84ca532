/*
 * Runs a ladder step and decides whether it is passed. PlayFunId holds the step, not the level;
 * Step looks up its row. StartStatistic creates the condition, SettleStatistic ends its events,
 * asks for the verdict and lets the manager move on. Screens and the payment for a won level
 * belong to the PlayMode methods, apart from that verdict.
 */
#include "game/progress/playfun/play_fun_break_level.h"

#include "game/config/shared/screens.h"
#include "game/config/tables/activity_tables.h"
#include "game/config/tables/break_level_tables.h"
#include "game/play/level/control/level_control.h"
#include "game/progress/playfun/break_level_condition.h"
#include "game/progress/playfun/break_level_manager.h"
#include "sdk/report/report_manager.h"

namespace Proj_Pvlo {

namespace {

namespace Records = KRMSDK::NewReport::JsonProperties;
constexpr GamePlayFun kLadder = GamePlayFun::BraekLevel;

// Fills what the start, fail and success records share; activity_mode is left to the caller.
template <class Record>
std::shared_ptr<Record> StepReport(const BreakLevelConfig& step) {
  auto report = KRMSDK::ReportManager::Instance().GetNewReportJsonData<Record>();
  report->activity_name = ActivityTables::Instance().dicGameFun.At(static_cast<int>(kLadder)).funReport;
  report->activity_param = std::to_string(step.levelId);
  report->activity_step_old = step.breakLevelId;
  return report;
}

void ReportFail(const BreakLevelConfig& step) {
  KRMSDK::ReportManager::Instance().NewReport_activity_fail(StepReport<Records::activity_fail>(step));
}

void ReportSuccess(const BreakLevelConfig& step) {
  auto report = StepReport<Records::activity_success>(step);
  report->activity_step_new = step.breakLevelId + 1;
  KRMSDK::ReportManager::Instance().NewReport_activity_success(report);
}

}  // namespace

// Constructor and destructor are defined here because the unique_ptr needs the complete
// BreakLevelConditionBase to delete it, and the header only declares that class.
PlayFun_BreakLevel::PlayFun_BreakLevel() = default;
PlayFun_BreakLevel::~PlayFun_BreakLevel() = default;

const BreakLevelConfig* PlayFun_BreakLevel::Step() const {
  return BreakLevelTables::Instance().dicBreakLevel.Find(PlayFunId());
}

void PlayFun_BreakLevel::InitPlayFun(int breakLevelId) {
  PlayFunId(breakLevelId);
  const BreakLevelConfig* const step = Step();
  // A number past the last step has no row, so the activity's screen opens instead of a run.
  if (!step) {
    Screens::OpenActivity(kLadder);
    return;
  }
  StartPlayMode(step->levelId);
  auto report = StepReport<Records::activity_start>(*step);
  report->activity_mode = "challenge";
  KRMSDK::ReportManager::Instance().NewReport_activity_start(report);
}

bool PlayFun_BreakLevel::IsPlayFunWork() {
  const BreakLevelConfig* const step = Step();
  // Compares levels, not the way the run was started, so a run from the song list counts when it
  // plays the level of the step.
  return step && step->levelId == Level::LevelControl::I().LevelId;
}

void PlayFun_BreakLevel::StartStatistic() {
  // Runs that didn't come through InitPlayFun get the step here; it must be set before
  // IsPlayFunWork, which looks it up.
  PlayFunId(Data<PlayFun_BreakLevelManager>().BreakLevelId());
  if (!IsPlayFunWork()) return;
  breakLevelConditionInstance = PlayFun_BreakLevelConst::GetBreakLevelCondition(*Step());
  if (breakLevelConditionInstance) breakLevelConditionInstance->InitCondition();
}

void PlayFun_BreakLevel::ShowMainUI() {
  if (breakLevelConditionInstance) breakLevelConditionInstance->ShowCondition();
}

void PlayFun_BreakLevel::SettleStatistic() {
  // A step whose condition couldn't be created is neither passed nor reported here.
  if (!IsPlayFunWork() || !breakLevelConditionInstance) return;
  const bool isMain = GameDefine::PlayFun == kLadder;
  OverCondition();
  if (breakLevelConditionInstance->IsBreakLevel()) {
    Data<PlayFun_BreakLevelManager>().SettleBreakLevelInfo();
    // Step still finds the step just played: the manager has moved on, but PlayFunId hasn't. For
    // step 5 the report says old 5, new 6.
    if (isMain) ReportSuccess(*Step());
  } else if (isMain) {
    ReportFail(*Step());
  }
}

void PlayFun_BreakLevel::PlayModeSuccess() {
  SettleWonLevel("Settle_BreakLevel_UI");
  OverCondition();
}

void PlayFun_BreakLevel::PlayModeOver() {
  Screens::Open("GameOver_BreakLevel_UI");
  OverCondition();
  if (const BreakLevelConfig* const step = Step()) ReportFail(*step);
}

void PlayFun_BreakLevel::PlayModeExit() {
  Screens::OpenActivity(kLadder);
  OverCondition();
}

void PlayFun_BreakLevel::ClearModeData() {
  // OverCondition ends only the events; the condition itself stays readable until it is dropped
  // here or replaced by StartStatistic.
  breakLevelConditionInstance.reset();
}

void PlayFun_BreakLevel::OverCondition() {
  if (breakLevelConditionInstance) breakLevelConditionInstance->OverCondition();
}

}  // namespace Proj_Pvlo
