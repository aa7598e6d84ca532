/*
 * Turns records and counted events into calls to the device. Records pass through
 * NewReportCustomize, SendOnce or ReportAttEvent, which read the event key and the JSON text from
 * the record; label events pass through ReportEvent, OnEvenToOnlyOnce and ReportGameTimes. Each of
 * these logs the event before it sends it. Awake also subscribes to the game's exit message, which
 * stops the mode timer.
 */
#include "sdk/report/report_manager.h"

#include "framework/core/data/json.h"
#include "framework/core/events/game_messages.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/storage/app_setting.h"
#include "framework/core/text/clog.h"
#include "framework/core/time/time_module.h"

namespace KRMSDK {
namespace {

using GameFrame::AppSetting;
using GameFrame::CLog;
using GameFrame::LogColor;

constexpr LogColor kCyan{0, 1, 1}, kGreen{0, 1, 0};

GameFrame::TimeModule& Time() {
  return *GameFrame::GameFrameEntry::GetModule<GameFrame::TimeModule>();
}

}  // namespace

#define SDK_CALL_OWNER ReportManager
// The header applies SDK_DECLARE_CALL to this same list, so declarations and definitions stay in
// step.
SDK_REPORT_CALLS(SDK_DEFINE_CALL)

void ReportManager::Awake() {
  SdkManager::Awake();
  InitReportManager();
}

void ReportManager::InitReportManager() {
  // A held subscription means that the handler is already in place; a second one would run it
  // twice for each exit.
  if (exit_) return;
  exit_ = GameFrame::Msg::MineGameExitLogic.Listen([this] { MineGameExitLogic(); });
}

// The player leaves the game: the mode's last seconds are not told.
void ReportManager::MineGameExitLogic() {
  // The exchange sets modeTimer_ back to -1 before the removal, so a second exit message finds no
  // timer to remove.
  if (modeTimer_ >= 0) Time().RemoveLoopTimer(std::exchange(modeTimer_, -1));
}

void ReportManager::Prepare(NewReportJsonProperties& record, bool clear) const {
  record.game_name(AppSetting::MineGameName());
  if (clear) record.ClearProperties();
}

void ReportManager::NewReportCustomize(const std::shared_ptr<AnyRecord>& record) {
  // The null test comes first because the record is read right below.
  if (!record || !isUseNewReport()) return;
  const std::string key = record->GetEventKey(), json = record->ToReport();
  CLog::LogCodeByColor(kCyan, "上报：OnNewEvent:key[" + key + "]--JsonProperties[" + json + "]");
  OnNewEvent(key, json);
}

// Does not look at useReportType, unlike NewReportCustomize, so a caller that wants this gate has
// to test it first.
void ReportManager::SendOnce(const AnyRecord& record) {
  const std::string key = record.GetEventKey(), json = record.ToReport();
  CLog::LogCodeByColor(kCyan, "上报：OnNewEventOnlyOnce:key[" + key + "]--JsonProperties[" + json + "]");
  OnNewEventOnlyOnce(key, json);
}

// Sent whatever useReportType says, and written by the general JSON writer instead of ToReport.
void ReportManager::ReportAttEvent(const NewReport::JsonProperties::AFReportBaseData& record) {
  const std::string key = record.GetEventKey(), json = GameFrame::Tools::Json::ToJson(record);
  CLog::LogCodeByColor(kCyan, "AF归因上报：key[" + key + "]--JsonProperties[" + json + "]");
  OnNewEvent(key, json);
}

void ReportManager::ReportEvent(std::string_view key, std::string_view label, int32_t count) {
  if (!isUseOldReport()) return;
  CLog::LogCodeByColor(kGreen, GameFrame::Utility::Text::Format(
                                   "上报：ReportEvent:key[{0}]--label[{1}]--count[{2}]", key, label, count));
  count != 0 ? OnEvent(key, label, count) : OnEvent(key, label);
}

void ReportManager::OnEvenToOnlyOnce(std::string_view event_id, std::string_view label, int32_t n) {
  if (!isUseOldReport()) return;
  CLog::LogCodeByColor(
      kGreen, GameFrame::Utility::Text::Format("上报：OnEvenToOnlyOnce:key[{0}]--label[{1}]--count[{2}]",
                                               event_id, label, n));
  OnEventOnlyOnce(event_id, label, n);
}

void ReportManager::ReportGameTimes(const std::string& key, int32_t ms, const std::string& label) {
  if (!isUseOldReport()) return;
  CLog::LogCodeByColor(
      kGreen, GameFrame::Utility::Text::Format("调用代理层ReportGameTimes:key[{0}]--ms[{1}]--label[{2}]", key,
                                               ms, label));
  // An empty label selects the overload without one.
  label.empty() ? OnEventDuration(key, ms) : OnEventDuration(key, label, ms);
}

}  // namespace KRMSDK
