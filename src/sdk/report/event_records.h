/*
 * Describes events as plain structs of properties and turns each row of one macro list into a
 * record type. The structs in keys hold the fields, and several events may share one of them.
 * SDK_EVENT_RECORDS pairs an event name with such a struct, and SDK_MAKE_RECORD makes a final type
 * from the pair. A reporter then fills the fields of that type, and a visitor walks them in a
 * fixed order. A new event therefore needs a row, and a new struct only when its properties differ
 * from those present.
 */
#pragma once

#include "framework/core/data/record.h"
#include "sdk/report/report_record.h"

// Every event that the game can report. The record's name is the event's key; its properties are sent in the
// order of the lists below. Take a record from ReportManager::GetNewReportJsonData, fill it, send it at once.
namespace KRMSDK::NewReport::JsonProperties {

using Text = NewReportJsonProperties::Text;

namespace keys {

// Shared by activity_warmup, activity_unlock and activity_complete. It is also the base of
// ActivityStep, so a field added here is inherited by the step and success events.
struct Activity {
  Text activity_name, activity_mode, activity_param;
  GF_RECORD(activity_name, activity_mode, activity_param)
};
// Adds the step to the activity's three texts; five events share it, from activity_start to
// activity_reward.
struct ActivityStep : Activity {
  int32_t activity_step_old = 0;
  GF_RECORD_OF(Activity, activity_step_old)
};
// Only activity_success carries two steps, the old one inherited and the new one its own.
struct ActivitySuccess : ActivityStep {
  int32_t activity_step_new = 0;
  GF_RECORD_OF(ActivityStep, activity_step_new)
};

struct Develop {
  Text develop_type, develop_type2, develop_type3;
  int32_t develop_lv = 0;
  Text develop_cost;
  GF_RECORD(develop_type, develop_type2, develop_type3, develop_lv, develop_cost)
};

struct Element {
  Text ui_name, element_type, element_name, mode_name;
  int32_t mode_level = 0;
  GF_RECORD(ui_name, element_type, element_name, mode_name, mode_level)
};
// Unlike UiClose it also names the screen before, which NewReportOpenUI takes from LastUIName.
struct UiOpen {
  Text ui_name, ui_name_last, mode_name;
  int32_t mode_level = 0;
  GF_RECORD(ui_name, ui_name_last, mode_name, mode_level)
};
struct UiClose {
  Text ui_name, mode_name;
  int32_t mode_level = 0;
  GF_RECORD(ui_name, mode_name, mode_level)
};

// What all level events tell beside mode, level and time.
struct LevelState {
  Text activity_name, activity_mode, activity_param;
  int32_t activity_step_old = 0, mode_difficulty = 0, mode_maxscore = 0, mode_startnum = 0,
          mode_currentnum = 0;
  int32_t mode_maxnum = 0, mode_level_error = 0;
  Text mode_level_skin;
  int32_t mode_level_progress = 0, mode_level_score = 0;
  GF_RECORD(activity_name, activity_mode, activity_param, activity_step_old, mode_difficulty, mode_maxscore,
            mode_startnum, mode_currentnum, mode_maxnum, mode_level_error, mode_level_skin,
            mode_level_progress, mode_level_score)
};
// The start has no _duration, since the level's timer is only added when this record is reported.
struct LevelStart : LevelState {
  Text mode_name;
  int32_t mode_level = 0;
  template <class Visitor>
  void VisitFields(Visitor&& visit) {
    // Visited by hand so that mode and level come before the inherited state.
    visit("mode_name", mode_name);
    visit("mode_level", mode_level);
    LevelState::VisitFields(visit);
  }
};
// For records that pass through SendLevelEvent, mode_name and _duration are overwritten there;
// mode_level stays as the caller set it.
struct Level : LevelState {
  Text mode_name;
  int32_t mode_level = 0, _duration = 0;
  template <class Visitor>
  void VisitFields(Visitor&& visit) {
    visit("mode_name", mode_name);
    visit("mode_level", mode_level);
    // The underscore is part of the property's name; the value is in seconds.
    visit("_duration", _duration);
    LevelState::VisitFields(visit);
  }
};

// ReportGuide fills it: guide_id is the number as text, and guide_count includes the present
// report, so a guide not counted before sends 1.
struct Guide {
  Text guide_id;
  int32_t guide_count = 0;
  Text mode_name;
  int32_t mode_level = 0;
  GF_RECORD(guide_id, guide_count, mode_name, mode_level)
};

struct Item {
  int32_t item_id = 0;
  Text item_game;
  int32_t item_type1 = 0, item_type2 = 0, item_type3 = 0, item_number = 0, item_count = 0;
  Text mode_name;
  int32_t mode_level = 0;
  Text activity_name, activity_mode, activity_param;
  int32_t activity_step_old = 0;
  GF_RECORD(item_id, item_game, item_type1, item_type2, item_type3, item_number, item_count, mode_name,
            mode_level, activity_name, activity_mode, activity_param, activity_step_old)
};
// The fields of Item without item_number and item_count, for item_use alone.
struct ItemUse {
  int32_t item_id = 0;
  Text item_game;
  int32_t item_type1 = 0, item_type2 = 0, item_type3 = 0;
  Text mode_name;
  int32_t mode_level = 0;
  Text activity_name, activity_mode, activity_param;
  int32_t activity_step_old = 0;
  GF_RECORD(item_id, item_game, item_type1, item_type2, item_type3, mode_name, mode_level, activity_name,
            activity_mode, activity_param, activity_step_old)
};

struct Task {
  Text task_type, task_name;
  GF_RECORD(task_type, task_name)
};

struct ToolsUnlock {
  Text tools_name;
  GF_RECORD(tools_name)
};
// Differs from ToolsUse in one property: _case here, tools_cost there. A plain case could not be a
// field name, being a C++ keyword.
struct ToolsFail {
  Text tools_name;
  int32_t tools_usetimes = 0;
  Text _case, mode_name;
  int32_t mode_level = 0;
  GF_RECORD(tools_name, tools_usetimes, _case, mode_name, mode_level)
};
struct ToolsUse {
  Text tools_name;
  int32_t tools_usetimes = 0;
  Text tools_cost, mode_name;
  int32_t mode_level = 0;
  GF_RECORD(tools_name, tools_usetimes, tools_cost, mode_name, mode_level)
};

// ReportVideoStep sets video_name, mode_level and mode_name; it leaves the four activity fields as
// GetNewReportJsonData returned them.
struct Video {
  Text video_name, mode_name;
  int32_t mode_level = 0;
  Text activity_name, activity_mode, activity_param;
  int32_t activity_step_old = 0;
  GF_RECORD(video_name, mode_name, mode_level, activity_name, activity_mode, activity_param,
            activity_step_old)
};

// Number of different games started so far, this one included: a first game gives 1, a second one
// 2, and starting the first again leaves it at 2.
struct GameTotal {
  int32_t game_total = 0;
  GF_RECORD(game_total)
};
struct LastGame {
  Text game_name_last;
  GF_RECORD(game_name_last)
};
struct Duration {
  int32_t _duration = 0;
  GF_RECORD(_duration)
};
struct Mode {
  Text mode_name;
  GF_RECORD(mode_name)
};
struct ModeTime {
  Text mode_name;
  int32_t _duration = 0;
  GF_RECORD(mode_name, _duration)
};
struct Sort {
  Text game_sort;
  GF_RECORD(game_sort)
};
struct Skin {
  Text skin_name;
  GF_RECORD(skin_name)
};

}  // namespace keys

// All records with their keys.
#define SDK_EVENT_RECORDS(RECORD)           \
  RECORD(activity_warmup, Activity)         \
  RECORD(activity_unlock, Activity)         \
  RECORD(activity_complete, Activity)       \
  RECORD(activity_start, ActivityStep)      \
  RECORD(activity_fail, ActivityStep)       \
  RECORD(activity_reset, ActivityStep)      \
  RECORD(activity_giveup, ActivityStep)     \
  RECORD(activity_reward, ActivityStep)     \
  RECORD(activity_success, ActivitySuccess) \
  RECORD(develop_trail, Develop)            \
  RECORD(develop_unlock, Develop)           \
  RECORD(develop_use, Develop)              \
  RECORD(develop_levelup, Develop)          \
  RECORD(element_use, Element)              \
  RECORD(element_result, Element)           \
  RECORD(ui_open, UiOpen)                   \
  RECORD(ui_close, UiClose)                 \
  RECORD(level_gaming, Level)               \
  RECORD(game_foreground, Level)            \
  RECORD(game_background, Level)            \
  RECORD(game_pause, Level)                 \
  RECORD(game_continue, Level)              \
  RECORD(game_quit, Level)                  \
  RECORD(game_progress, Level)              \
  RECORD(game_foul, Level)                  \
  RECORD(game_revive, Level)                \
  RECORD(game_fail, Level)                  \
  RECORD(game_complete, Level)              \
  RECORD(game_skip, Level)                  \
  RECORD(game_start, LevelStart)            \
  RECORD(guide_start, Guide)                \
  RECORD(guide_skip, Guide)                 \
  RECORD(guide_complete, Guide)             \
  RECORD(item_get, Item)                    \
  RECORD(item_cost, Item)                   \
  RECORD(item_use, ItemUse)                 \
  RECORD(task_get, Task)                    \
  RECORD(task_complete, Task)               \
  RECORD(task_refresh, Task)                \
  RECORD(tools_unlock, ToolsUnlock)         \
  RECORD(tools_fail, ToolsFail)             \
  RECORD(tools_use, ToolsUse)               \
  RECORD(video_unable, Video)               \
  RECORD(video_noAds, Video)                \
  RECORD(video_show, Video)                 \
  RECORD(video_click, Video)                \
  RECORD(video_play, Video)                 \
  RECORD(video_success, Video)              \
  RECORD(video_fail, Video)                 \
  RECORD(start_first, GameTotal)            \
  RECORD(start, LastGame)                   \
  RECORD(gaming, Duration)                  \
  RECORD(mode_start, Mode)                  \
  RECORD(mode_gaming, ModeTime)             \
  RECORD(game_ui_sort, Sort)                \
  RECORD(skin_unlock, Skin)                 \
  RECORD(skin_use, Skin)

// The type passes itself to EventRecord, so the base can reach its EventKey. #name turns the row's
// name into that key: the row game_fail gives a struct game_fail with the key "game_fail", and
// renaming a row also renames the event.
#define SDK_MAKE_RECORD(name, Keys)                   \
  struct name final : EventRecord<name, keys::Keys> { \
    static constexpr const char* EventKey = #name;    \
  };
SDK_EVENT_RECORDS(SDK_MAKE_RECORD)
#undef SDK_MAKE_RECORD

// Whether the player came by an advert. No event of the game's own: it has no game_name.
struct AFReportBaseData {
  bool att = true;
  // Written out by hand, as this struct is no row of SDK_EVENT_RECORDS and gets no EventKey from
  // the macro.
  std::string GetEventKey() const { return "AFReportBaseData"; }
  GF_RECORD(att)
};

}  // namespace KRMSDK::NewReport::JsonProperties
