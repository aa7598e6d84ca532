/*
 * Sends the play reports along two lines: counters through ReportEvent, OnEvenToOnlyOnce and
 * ReportGameTimes, and event records, mostly through NewReportCustomize. NewStartMineGame loads
 * the saved counts; entering a mode ends the level and timer of the one before and starts a mode
 * timer. NewReportGameStart opens a level with a timer of its own, and SendLevelEvent reads that
 * timer for later level events and may pause or end it. The current mode name, mode_Level,
 * enterLvReport_ and two timer ids are shared by these steps, so their order matters.
 */
#include <optional>

#include "engine/base/clock.h"
#include "engine/base/numbers.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/storage/global_data.h"
#include "framework/core/text/clog.h"
#include "framework/core/time/time_module.h"
#include "sdk/report/cash_data.h"
#include "sdk/report/report_manager.h"

// The reports that keep state: the game, its modes, a level and its clock, guides, videos, screens.
namespace KRMSDK {

using namespace NewReport::JsonProperties;  // the event records

namespace {

using CashData::CashDataUtility;
using GameFrame::AppSetting;
using GameFrame::CLog;
using GameFrame::MineGameModel;

constexpr int32_t kStepSeconds = 30;
constexpr const char* kNoMode = "None";

GameFrame::TimeModule& Time() {
  return *GameFrame::GameFrameEntry::GetModule<GameFrame::TimeModule>();
}
const std::string& Mode() {
  return AppSetting::mineGameModelName;
}
std::string ForGame(const char* prefix) {
  return prefix + AppSetting::MineGameName();
}

// The place of a text in a list of names; a number stands for itself.
template <size_t N>
std::optional<int32_t> Member(const char* const (&names)[N], const std::string& text) {
  for (size_t i = 0; i < N; ++i) {
    if (text == names[i]) return static_cast<int32_t>(i);
  }
  // No name matched, so the text may be the place itself: for kVideoKinds "1" gives 1 just as
  // "Flag2" does, while "3" gives none, as N is 3.
  const auto number = engine::ToNumber<int32_t>(text);
  return number && *number >= 0 && *number < static_cast<int32_t>(N) ? number : std::nullopt;
}

// Values of Model and MineGameModel are used as places in this list, so its order has to match
// both enums.
constexpr const char* kModes[] = {"None", "LevelModel", "InterminableModel", "PVPModel", "Customize"};
constexpr const char* kVideoKinds[] = {"Flag1", "Flag2", "Flag3"};

}  // namespace

void ReportManager::StartMineGame() {
  OnEvenToOnlyOnce(ReportDefine::playpeople, AppSetting::MineGameName());
  if (isUseNewReport()) NewStartMineGame();
}

void ReportManager::NewStartMineGame() {
  // Loaded first, since the lines below read and change the counts; they are saved last for the
  // next run.
  CashDataUtility::LoadSDKCashData();
  auto& counts = CashDataUtility::SDKCashData();
  const std::string& game = AppSetting::MineGameName();
  const auto first = GetNewReportJsonData<start_first>();
  const auto each = GetNewReportJsonData<start>();
  each->game_name_last = std::exchange(counts.lastGameName, game);
  auto& played = counts.GameIsplayed;
  // A game is added only once and before the size is taken, so game_total counts different games
  // and includes this one.
  if (std::find(played.begin(), played.end(), game) == played.end()) played.push_back(game);
  first->game_total = static_cast<int32_t>(played.size());
  SendOnce(*first);
  NewReportCustomize(each);
  CashDataUtility::SaveSDKCashData();
}

void ReportManager::ReportGameStartTimes() {
  const std::string seconds = std::to_string(static_cast<int32_t>(engine::Clock::SteadySeconds()));
  // The flag is false until the first report of this kind. That one sends FirsStartGametimes and
  // sets the flag before OnSave, so later calls take this branch.
  if (GameFrame::GlobalData::IsFirstStart) {
    ReportEvent("OpenTime", ReportDefine::StartGametimes + seconds, 0);
    return;
  }
  ReportEvent("OpenTime", ReportDefine::FirsStartGametimes + seconds, 0);
  GameFrame::GlobalData::IsFirstStart = true;
  GameFrame::UserDataPrefs::OnSave();
}

void ReportManager::ReportGamePlayTime(int32_t seconds) {
  // The counter takes milliseconds, the record seconds: 90 seconds go out as 90000 here and as 90
  // in _duration.
  ReportGameTimes(ReportDefine::playtime, seconds * 1000, AppSetting::MineGameName());
  const auto record = GetNewReportJsonData<gaming>();
  record->_duration = seconds;
  NewReportCustomize(record);
}

void ReportManager::StartGameModel(Model mineGameModel) {
  StartGameModel(kModes[static_cast<int32_t>(mineGameModel)]);
}

void ReportManager::StartGameModel(const std::string& mineGameModel) {
  const std::string name = mineGameModel;  // may be the current name itself
  if (name.empty()) {
    CLog::Error("切换模式失败，模式名称为空字符串");
    return;
  }
  // The old mode is closed before the name changes below, because the callbacks passed on removing
  // the timers read Mode() and would credit the time to the new mode.
  if (Mode() != kNoMode) {
    CLog::LogCode("离开模式[" + Mode() + "]");
    EndLevel();  // one that was given up has no report of its own
    StopModeTimer();
  }
  const auto member = Member(kModes, name);
  if (!member) CLog::LogCode("不属于正常模式：[" + name + "]");
  // An unlisted name is not refused: it runs as Customize and keeps its own name in the reports.
  AppSetting::mineGameModel = member ? static_cast<MineGameModel>(*member) : MineGameModel::Customize;
  AppSetting::mineGameModelName = name;
  OnEvenToOnlyOnce(ForGame(ReportDefine::playpeopleGameModel), name);
  const auto record = GetNewReportJsonData<mode_start>();
  record->mode_name = name;
  NewReportCustomize(record);
  modeStarted.Raise(AppSetting::MineGameName() + "," + name);
  CLog::LogCode("开始模式[" + name + "]");
  // "None" is reported as a mode too but gets no timer, so no play time is counted for it.
  if (name != kNoMode) {
    modeTimer_ =
        Time().AddLoopTimer(kStepSeconds, true, [this](int32_t seconds) { ReportModeTime(seconds); });
  }
}

void ReportManager::StopModeTimer() {
  // A negative id stands for no timer, which makes a second call do nothing.
  if (modeTimer_ < 0) return;
  Time().RemoveLoopTimer(std::exchange(modeTimer_, -1), [this](int32_t seconds) { ReportModeTime(seconds); });
}

void ReportManager::ReportModeTime(int32_t seconds) {
  const auto record = GetNewReportJsonData<mode_gaming>();
  record->mode_name = Mode();
  record->_duration = seconds;
  NewReportCustomize(record);
  ReportGameTimes(ForGame(ReportDefine::playtimeGameModel), seconds * 1000, Mode());
}

void ReportManager::CountLevelStart(int32_t level) {
  ReportEvent(ReportDefine::starttimes, AppSetting::MineGameName(), 0);
  if (Mode() != kNoMode) ReportEvent(ForGame(ReportDefine::starttimesGameModel), Mode(), 0);
  // Matches by ending, so levels are also counted for an unlisted mode name such as
  // "MyLevelModel".
  if (!Mode().ends_with("LevelModel")) return;
  ReportEvent(ForGame(ReportDefine::levelstarttimes), std::to_string(level), 0);
  OnEvenToOnlyOnce(ForGame(ReportDefine::levelFirsstarttimes), std::to_string(level));
}

void ReportManager::CountLevelEnd(int32_t level, bool completed) {
  ReportEvent(ReportDefine::overtimes, AppSetting::MineGameName(), 0);
  if (Mode() != kNoMode) ReportEvent(ForGame(ReportDefine::overtimesGameModel), Mode(), 0);
  // A failed level stops after the two counters above; only a completed one is counted by its
  // number.
  if (!completed || !Mode().ends_with("LevelModel")) return;
  ReportEvent(ForGame(ReportDefine::levelovertimes), std::to_string(level), 0);
  OnEvenToOnlyOnce(ForGame(ReportDefine::levelFirstovertimes), std::to_string(level));
}

void ReportManager::StartLevel(int32_t LevelId) {
  // Counts only: no record is sent and no level timer starts, so SendLevelEvent does not regard
  // the level as open.
  CountLevelStart(LevelId);
}
void ReportManager::OverLevel(int32_t LevelId, bool IsSuccess) {
  CountLevelEnd(LevelId, IsSuccess);
}

void ReportManager::NewReportGameStart(const Record<game_start>& record, int32_t LevelId) {
  const bool tells = record && isUseNewReport();
  // Without a record, or with new reports off, LevelId is counted and no level is opened;
  // otherwise the record's own level is used.
  CountLevelStart(tells ? record->mode_level : LevelId);
  if (!tells) return;
  StopLevelTimer();  // of a level without an end, while its number still stands
  record->mode_name = Mode();
  // EndLevel does not reset it, so a video report between two levels carries the number of the
  // last one.
  mode_Level = record->mode_level;
  enterLvReport_ = true;
  levelTimer_ =
      Time().AddLoopTimer(kStepSeconds, true, [this](int32_t seconds) { ReportLevelTime(seconds); });
  NewReportCustomize(record);
}

void ReportManager::ReportLevelTime(int32_t seconds) {
  const auto record = GetNewReportJsonData<level_gaming>(false);
  record->mode_level = mode_Level;
  record->_duration = seconds;
  record->mode_name = Mode();
  NewReportCustomize(record);
}

void ReportManager::StopLevelTimer() {
  if (levelTimer_ < 0) return;
  Time().RemoveLoopTimer(std::exchange(levelTimer_, -1),
                         [this](int32_t seconds) { ReportLevelTime(seconds); });
}

// Closes the level without an end event; events that need a level are turned away until the next
// NewReportGameStart.
void ReportManager::EndLevel() {
  enterLvReport_ = false;
  StopLevelTimer();
}

// Common path of the level events: checks first, then mode and time, then the clock, and the
// sending last. A record that fails a check is dropped, and the clock stays as it was.
template <class T>
void ReportManager::SendLevelEvent(const Record<T>& record, const char* word, LevelClock clock,
                                   bool needsLevel) {
  if (!record || !isUseNewReport()) return;
  if (needsLevel && !enterLvReport_) {
    CLog::Error(std::string(word) + "上报不合法，请先开始关卡GameStart上报");
    return;
  }
  record->mode_name = Mode();
  // Read before the switch, as End removes the timer and sets levelTimer_ to -1.
  record->_duration = Time().GetLoopTimerValue(levelTimer_);
  switch (clock) {
    case LevelClock::Keep:
      break;
    case LevelClock::Pause:
      Time().PauseLoopTimer(levelTimer_);
      break;
    case LevelClock::Continue:
      Time().PlayLoopTimer(levelTimer_);
      break;
    case LevelClock::End:
      EndLevel();
      break;
  }
  NewReportCustomize(record);
}

void ReportManager::NewReportGameFail(const Record<game_fail>& record, int32_t LevelId) {
  // Counted outside the checks of SendLevelEvent, so the counters move even when the record is
  // missing or dropped.
  CountLevelEnd(LevelId, false);
  SendLevelEvent(record, "关卡失败[GameFail]", LevelClock::End);
}

void ReportManager::NewReportGameComplete(const Record<game_complete>& record, int32_t LevelId) {
  CountLevelEnd(record && isUseNewReport() ? record->mode_level : LevelId, true);
  SendLevelEvent(record, "关卡完成[GameComplete]", LevelClock::End);
}

#define SDK_REPORT(Operation, record_type, word, clock, needsLevel)  \
  void ReportManager::Operation(const Record<record_type>& record) { \
    SendLevelEvent(record, word, LevelClock::clock, needsLevel);     \
  }
SDK_LEVEL_REPORTS(SDK_REPORT)
#undef SDK_REPORT

template <class T>
void ReportManager::ReportGuide(int32_t guideId, const std::string& module, int32_t level, bool started) {
  if (!isUseNewReport()) return;
  auto& counts = CashDataUtility::SDKCashData();
  // Complete and skip share one list: a new guide that is skipped once and then completed sends 1
  // and then 2.
  auto& list = started ? counts.StartguideCount : counts.CompleteguideCount;
  const auto record = GetNewReportJsonData<T>();
  record->guide_id = std::to_string(guideId);
  record->mode_name = module;
  // Incremented before it is copied, so a guide without a counter yet starts at 1.
  record->guide_count = ++CashData::CashData::GetGuideCashData(guideId, list).count;
  record->mode_level = level;
  NewReportCustomize(record);
  CashDataUtility::SaveSDKCashData();
}

void ReportManager::NewReportGuideStart(int32_t guide_id, const std::string& guideModule,
                                        int32_t mode_level) {
  ReportGuide<guide_start>(guide_id, guideModule, mode_level, true);
}
void ReportManager::NewReportGuideComplete(int32_t guide_id, const std::string& guideModule,
                                           int32_t mode_level) {
  ReportGuide<guide_complete>(guide_id, guideModule, mode_level, false);
}
void ReportManager::NewReportGuideSkip(int32_t guide_id, const std::string& guideModule, int32_t mode_level) {
  ReportGuide<guide_skip>(guide_id, guideModule, mode_level, false);
}

template <class T>
void ReportManager::ReportVideoStep(const std::string& name) {
  const auto record = GetNewReportJsonData<T>();
  record->video_name = name;
  record->mode_level = mode_Level;
  record->mode_name = Mode();
  NewReportCustomize(record);
}

// Makes one method for each row of SDK_VIDEO_REPORTS; it passes only the name, and ReportVideoStep
// adds level and mode.
#define SDK_REPORT(Operation, record_type)                       \
  void ReportManager::Operation(const std::string& video_name) { \
    ReportVideoStep<record_type>(video_name);                    \
  }
SDK_VIDEO_REPORTS(SDK_REPORT)
#undef SDK_REPORT

void ReportManager::ReportVideo(const std::string& videFlag) {
  const auto kind = Member(kVideoKinds, videFlag);
  // An unknown kind is dropped without a log line.
  if (!kind) return;
  // In the chosen pair, first is counted by game and second by mode, the latter only while a mode
  // is set.
  ReportEvent(ReportDefine::Videos[*kind].first, AppSetting::MineGameName(), 0);
  if (Mode() != kNoMode) ReportEvent(ForGame(ReportDefine::Videos[*kind].second), Mode(), 0);
}

// The fourth text is accepted but not sent, and mode_level is not set here.
void ReportManager::NewReportOpenUI(const std::string& UIName, const std::string& UImode,
                                    const std::string& LastUIName, const std::string&) {
  const auto record = GetNewReportJsonData<ui_open>();
  record->ui_name = UIName;
  record->mode_name = UImode;
  record->ui_name_last = LastUIName;
  NewReportCustomize(record);
}

void ReportManager::NewReportCloseUI(const std::string& UIName, int32_t, const std::string& UImode) {
  const auto record = GetNewReportJsonData<ui_close>();
  record->ui_name = UIName;
  record->mode_name = UImode;
  NewReportCustomize(record);
}

}  // namespace KRMSDK
