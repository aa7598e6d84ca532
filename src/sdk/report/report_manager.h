/*
 * Splits the game's reporting into two streams, label events and JSON records, and lets
 * useReportType choose between them. A caller takes a record from GetNewReportJsonData, fills it
 * and hands it to the operation for its type; the plain ones go straight on to NewReportCustomize.
 * Macro lists pair operations with record types, and SDK_REPORT is redefined before each list to
 * say what a row expands to, so a new row brings its own declaration. The mode and level
 * operations share the timers and the in-level flag kept at the end of the class.
 */
#pragma once

#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/signal.h"
#include "engine/base/subscription.h"
#include "sdk/core/device_bridge.h"
#include "sdk/core/sdk_manager.h"
#include "sdk/report/event_records.h"
#include "sdk/report/report_define.h"

namespace GameFrame {
// The fixed underlying type makes the enum complete enough to be passed by value here; its full
// definition must state int32_t too.
enum class MineGameModel : int32_t;
}

namespace KRMSDK {

// Reports that are sent as their caller filled them.
#define SDK_PLAIN_REPORTS(REPORT)                        \
  REPORT(NewReport_game_ui_sort, game_ui_sort)           \
  REPORT(NewReport_item_get, item_get)                   \
  REPORT(NewReport_item_cost, item_cost)                 \
  REPORT(NewReport_item_use, item_use)                   \
  REPORT(NewReport_tools_unlock, tools_unlock)           \
  REPORT(NewReport_tools_fail, tools_fail)               \
  REPORT(NewReport_tools_use, tools_use)                 \
  REPORT(NewReport_develop_trail, develop_trail)         \
  REPORT(NewReport_develop_unlock, develop_unlock)       \
  REPORT(NewReport_develop_use, develop_use)             \
  REPORT(NewReport_develop_levelup, develop_levelup)     \
  REPORT(NewReport_element_use, element_use)             \
  REPORT(NewReport_element_result, element_result)       \
  REPORT(NewReport_activity_warmup, activity_warmup)     \
  REPORT(NewReport_activity_unlock, activity_unlock)     \
  REPORT(NewReport_activity_start, activity_start)       \
  REPORT(NewReport_activity_success, activity_success)   \
  REPORT(NewReport_activity_fail, activity_fail)         \
  REPORT(NewReport_activity_reset, activity_reset)       \
  REPORT(NewReport_activity_giveup, activity_giveup)     \
  REPORT(NewReport_activity_reward, activity_reward)     \
  REPORT(NewReport_activity_complete, activity_complete) \
  REPORT(NewReportSkinUnlock, skin_unlock)               \
  REPORT(NewReportSkinUse, skin_use)                     \
  REPORT(NewReportTaskGet, task_get)                     \
  REPORT(NewReportTaskComplete, task_complete)           \
  REPORT(NewReportTaskRefresh, task_refresh)

// Reports of a running level: how an error line names them, what they do to the level's clock, and whether
// they need a started level.
#define SDK_LEVEL_REPORTS(REPORT)                                                        \
  REPORT(NewReportGameProgress, game_progress, "关卡进度[GameProgress]", Keep, true)     \
  REPORT(NewReport_game_foreground, game_foreground, "关卡进度[foreground]", Keep, true) \
  REPORT(NewReport_game_background, game_background, "关卡进度[background]", Keep, true) \
  REPORT(NewReportGameFoul, game_foul, "关卡犯规[GameFoul]", Keep, true)                 \
  REPORT(NewReportGameRevive, game_revive, "关卡复活[GameRevive]", Keep, true)           \
  REPORT(NewReportGamePause, game_pause, "关卡暂停[GamePause]", Pause, true)             \
  REPORT(NewReportGameContinue, game_continue, "关卡继续[GameContinue]", Continue, true) \
  REPORT(NewReportGameSkip, game_skip, "关卡跳过[GameSkip]", End, true)                  \
  REPORT(NewReportGameQuit, game_quit, "", End, false)

// These rows have no clock or level column, and their operations take only a video's name, so the
// caller never holds the record.
#define SDK_VIDEO_REPORTS(REPORT)              \
  REPORT(NewReportVideoUnable, video_unable)   \
  REPORT(NewReportVideoNoAds, video_noAds)     \
  REPORT(NewReportVideoShow, video_show)       \
  REPORT(NewReportVideoClick, video_click)     \
  REPORT(NewReportVideoPlay, video_play)       \
  REPORT(NewReportVideoSuccess, video_success) \
  REPORT(NewReportVideoFail, video_fail)

// Everything that the game tells about its use goes through here: counted events with a label, and records
// with properties. It keeps the clocks of the running mode and level. Nothing here ever fails towards the
// caller.
class ReportManager : public SdkManager<ReportManager> {
 public:
  // Ownership is shared because dicJsonData_ keeps a record alive for reuse while a caller fills
  // it.
  template <class T>
  using Record = std::shared_ptr<T>;
  using Model = GameFrame::MineGameModel;

  // Static, so it can be set before the manager awakes. As long as it has this start value,
  // NewReportCustomize drops every record.
  static inline UseReportType useReportType = UseReportType::OldReport;
  static inline int32_t mode_Level = 0;  // the level that was started last
  // Each gate tests for the one value that shuts it, so ALL opens both. OldReport gives true here
  // and false in isUseNewReport; NewReport gives the reverse.
  static bool isUseOldReport() { return useReportType != UseReportType::NewReport; }
  static bool isUseNewReport() { return useReportType != UseReportType::OldReport; }

  // The record of an event, to be filled and sent at once: the same one is handed out again unless a fresh
  // one is asked for.
  template <class T>
  Record<T> GetNewReportJsonData(bool ClearProperties = true, bool IsNew = false) {
    // The first request for a key creates an empty slot. The reference stays valid because
    // std::map does not move its entries.
    auto& kept = dicJsonData_[T::EventKey];
    // The cast is unchecked, so an EventKey must belong to one record type only; two types with
    // the same key would be read as each other.
    auto record = kept && !IsNew ? std::static_pointer_cast<T>(kept) : std::make_shared<T>();
    // A record that is already kept stays in its slot when a fresh one is asked for.
    if (!kept) kept = record;
    // Also runs on a reused record, so it wipes values that an earlier caller may still hold.
    // Whoever needs two records of one event at the same time must ask for the second with IsNew.
    // With ClearProperties false only the game's name is set again and the old values remain.
    Prepare(*record, ClearProperties);
    return record;
  }
  using AnyRecord = NewReport::JsonProperties::NewReportJsonPropertiesBase;
  void NewReportCustomize(const std::shared_ptr<AnyRecord>& record);
  template <class T>
  void NewReport(const Record<T>& record) {
    // The pointer converts to the base type here, so T has to derive from AnyRecord.
    NewReportCustomize(record);
  }
  // NewReport before "::" still means the namespace, since such a lookup passes over functions
  // like the member template above.
  void ReportAttEvent(const NewReport::JsonProperties::AFReportBaseData& record);

// The parameter type of each operation is the exact record type, so handing over the record of
// another event does not compile.
#define SDK_REPORT(Operation, record_type)                                       \
  void Operation(const Record<NewReport::JsonProperties::record_type>& record) { \
    NewReportCustomize(record);                                                  \
  }
  SDK_PLAIN_REPORTS(SDK_REPORT)
#undef SDK_REPORT

  // Counted events; a count of 0 sends none.
  void ReportEvent(std::string_view key, std::string_view label, int32_t count);
  void OnEvenToOnlyOnce(std::string_view event_id, std::string_view label, int32_t n = 1);

  // The game and its modes.
  void StartMineGame();
  void ReportGameStartTimes();
  void ReportGamePlayTime(int32_t seconds);
  void StartGameModel(Model mineGameModel);
  void StartGameModel(const std::string& mineGameModel);
  engine::Signal<const std::string&> modeStarted;  // "game,mode"

  // A level from its start to its end. All others need a started level.
  void NewReportGameStart(const Record<NewReport::JsonProperties::game_start>& record, int32_t LevelId);
  // Start, fail and complete take the level's id beside the record, so they are declared by hand
  // and not through SDK_LEVEL_REPORTS, whose operations take the record alone.
  void NewReportGameFail(const Record<NewReport::JsonProperties::game_fail>& record, int32_t LevelId);
  void NewReportGameComplete(const Record<NewReport::JsonProperties::game_complete>& record, int32_t LevelId);
// The dots swallow the error name, the clock word and the level flag, which a declaration does not
// need.
#define SDK_REPORT(Operation, record_type, ...) \
  void Operation(const Record<NewReport::JsonProperties::record_type>& record);
  SDK_LEVEL_REPORTS(SDK_REPORT)
#undef SDK_REPORT
  bool IsInLevel() const {
    return enterLvReport_;
  }
  void StartLevel(int32_t LevelId);
  void OverLevel(int32_t LevelId, bool IsSuccess);

  // Guides, videos, screens.
  void NewReportGuideStart(int32_t guide_id, const std::string& guideModule, int32_t mode_level);
  void NewReportGuideComplete(int32_t guide_id, const std::string& guideModule, int32_t mode_level);
  void NewReportGuideSkip(int32_t guide_id, const std::string& guideModule, int32_t mode_level);
#define SDK_REPORT(Operation, record_type) void Operation(const std::string& video_name);
  SDK_VIDEO_REPORTS(SDK_REPORT)
#undef SDK_REPORT
  void ReportVideo(const std::string& videFlag);
  void NewReportOpenUI(const std::string& UIName, const std::string& UImode, const std::string& LastUIName,
                       const std::string& LastUIMode);
  void NewReportCloseUI(const std::string& UIName, int32_t _duration, const std::string& UImode);

  // The device's own calls; the rest of the class ends in them.
  SDK_REPORT_CALLS(SDK_DECLARE_CALL)
  void TrackVideo(int32_t type) {
    TrackVideoStatic(type);
  }

  void InitReportManager();
  void Awake() override;

 private:
  // The clock column of SDK_LEVEL_REPORTS uses these names as bare words, so renaming one means
  // changing the list too.
  enum class LevelClock { Keep, Pause, Continue, End };

  void Prepare(NewReportJsonProperties& record, bool clear) const;
  void SendOnce(const AnyRecord& record);
  void ReportGameTimes(const std::string& key, int32_t ms, const std::string& label);
  void MineGameExitLogic();

  void NewStartMineGame();
  void StopModeTimer();
  void ReportModeTime(int32_t seconds);

  void ReportLevelTime(int32_t seconds);
  void StopLevelTimer();
  void EndLevel();
  // needsLevel is true unless stated; in the list only NewReportGameQuit has false, and it is also
  // the one row with an empty error name.
  template <class T>
  void SendLevelEvent(const Record<T>& record, const char* word, LevelClock clock, bool needsLevel = true);
  void CountLevelStart(int32_t level);
  void CountLevelEnd(int32_t level, bool completed);
  template <class T>
  void ReportGuide(int32_t guideId, const std::string& module, int32_t level, bool started);
  template <class T>
  void ReportVideoStep(const std::string& name);

  // Holds at most one record for each event key, filled by GetNewReportJsonData on first use and
  // kept from then on.
  std::map<std::string, std::shared_ptr<NewReportJsonProperties>, std::less<>> dicJsonData_;
  // -1 means that no timer runs; ids from 0 up are real timers, which is what MineGameExitLogic
  // tests before it removes one.
  int32_t modeTimer_ = -1;
  int32_t levelTimer_ = -1;
  bool enterLvReport_ = false;
  // Doubles as the mark that InitReportManager has run. The handler behind it captures this
  // manager's address.
  engine::Subscription exit_;
};

}  // namespace KRMSDK
