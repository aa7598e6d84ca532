/*
 * Runs the rules over freshly read tables and decides what a broken one means. The rules report
 * through Row::Need, for harm that must stop the loading, or Row::Want, for what is merely logged;
 * both add to one list. FindFaults collects that list and mends unknown video buttons in the
 * tables it was given, so it changes its argument. CheckTables then throws for the first harmful
 * fault, or logs the rest when there is none.
 */
#include "game/config/tables/config_checks.h"

#include <algorithm>
#include <set>

#include "framework/core/storage/app_setting.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"
#include "game/config/tables/config_mgr.h"
#include "game/config/tables/table_rules.h"
#include "game/config/tables/ui_ids.h"

namespace Proj_Pvlo {

namespace TableRules {

namespace {

using GameFrame::kGeneralVideo;

void CheckSystem(const ConfigMgr& tables, Faults& faults) {
  Row{faults, "AudioConfig", 101}.Need(tables.dicAudio.ContainsKey(101), "id",
                                       "the music of the menu is missing");
  using enum GameFrame::UiEffect;
  for (const int id : {int(HomeLamp), int(HomeMotes), int(LoadingLamp), int(LoadingMotes)})
    Row{faults, "EffectConfig", id}.Need(tables.dicEffect.ContainsKey(id), "id",
                                         "the start waits for this effect");
  const int platform = static_cast<int>(GameFrame::AppSetting::EPlatformType);
  const Row here{faults, "ChannelConfig", platform};
  const ChannelConfig* const channel = tables.dicChannel.Find(platform);
  // Without the row there is no channel to read the four procedures from, so the check ends here.
  if (!here.Need(channel, "id", "this platform has no row")) return;
  for (const int procedure : {channel->noAB, channel->channelA, channel->channelB, channel->channelC})
    here.Need(tables.dicChannelProcedure.ContainsKey(procedure), "noAB to channelC",
              "there is no procedure " + std::to_string(procedure));
}

void CheckNamedByCode(const ConfigMgr& tables, Faults& faults) {
  // The ids come from lists in the code, not from other tables, so a row deleted from the table
  // shows up here. Want keeps the game starting without that sound or effect.
  for (const auto& [name, id] : GameFrame::kUiSounds)
    Row{faults, "AudioConfig", id}.Want(tables.dicAudio.ContainsKey(id), "id",
                                        std::string("the row is missing that code plays as ") + name);
  for (const auto& [name, id] : GameFrame::kUiEffects)
    Row{faults, "EffectConfig", id}.Want(tables.dicEffect.ContainsKey(id), "id",
                                         std::string("the row is missing that code shows as ") + name);
}

// Changes the id in place. 0 passes untouched, and so does an id with a row; if 57 has none, the
// fault is noted and the field becomes kGeneralVideo.
void MendVideo(const ConfigMgr& tables, const Row& row, const char* column, int& videoBtnId) {
  if (videoBtnId == 0 || tables.dicVideoBtn.ContainsKey(videoBtnId)) return;
  // The test has been made above, so false is passed just to record the fault.
  row.Want(false, column,
           "there is no video button " + std::to_string(videoBtnId) + ", the general one serves");
  videoBtnId = kGeneralVideo;
}

template <class T>
void MendRewardVideos(const ConfigMgr& tables, Faults& faults, const char* name, Table<T>& table) {
  for (auto& [id, row] : table) MendVideo(tables, {faults, name, id}, "ADReportId", row.ADReportId);
}

void MendVideos(ConfigMgr& tables, Faults& faults) {
  // This comes before the mending below, which points unknown ids at kGeneralVideo: that row must
  // exist by then. If it is missing, a plain one is built and added, and the fault is still
  // logged.
  if (!Row{faults, "VideoBtnConfig", kGeneralVideo}.Want(tables.dicVideoBtn.ContainsKey(kGeneralVideo), "id",
                                                         "the general video button is missing")) {
    VideoBtnConfig general;
    general.id = kGeneralVideo, general.ReportLable = "general";
    general.showType = GameFrame::SDK::BtnShowType::SingleShow;
    tables.dicVideoBtn.Add(kGeneralVideo, general);
  }
  for (auto& [id, product] : tables.dicGameProduct)
    MendVideo(tables, {faults, "GameProductConfig", id}, "videoBtnId", product.videoBtnId);
  MendRewardVideos(tables, faults, "DailyTaskWeekRewardConfig", tables.dicDailyTaskWeekReward);
  MendRewardVideos(tables, faults, "WeekSRewardConfig", tables.dicWeekSReward);
  MendRewardVideos(tables, faults, "BreakLevelRewardConfig", tables.dicBreakLevelReward);
  MendRewardVideos(tables, faults, "DebutRoadConfig", tables.dicDebutRoad);
  MendRewardVideos(tables, faults, "LimitPalaceConfig", tables.dicLimitPalace);
  MendRewardVideos(tables, faults, "WeeksSigninConfig", tables.dicWeeksSignin);
  // These rows have three video ids instead of one ADReportId, so the template above doesn't fit
  // them.
  for (auto& [id, task] : tables.dicWeekSTask) {
    const Row row{faults, "WeekSTaskConfig", id};
    MendVideo(tables, row, "sADReportId", task.sADReportId);
    MendVideo(tables, row, "ssADReportId", task.ssADReportId);
    MendVideo(tables, row, "sssADReportId", task.sssADReportId);
  }
  StDailyTaskConfig& daily = tables.stDailyTaskConfig;
  const Row row{faults, "StDailyTaskConfig", daily.id};
  MendVideo(tables, row, "dayReward_A_ADReportId", daily.dayReward_A_ADReportId);
  MendVideo(tables, row, "dayReward_B_ADReportId", daily.dayReward_B_ADReportId);
  SettingConfig& setting = tables.settingConfig;
  MendVideo(tables, {faults, "SettingConfig", setting.id}, "OfflineRewardADReportId",
            setting.OfflineRewardADReportId);
}

void CheckSmallThings(const ConfigMgr& tables, Faults& faults) {
  const auto& [firstRate, rate] = *tables.dicPlayRate.begin();
  // One row with a blockRate of 100 is enough. The fault names the first row because that is the
  // one that serves instead.
  Row{faults, "PlayRateConfig", firstRate}.Want(
      std::any_of(tables.dicPlayRate.begin(), tables.dicPlayRate.end(),
                  [](const auto& entry) { return entry.second.blockRate == 100; }),
      "blockRate", "no row has the speed 100, the first one serves");
  const int firstSource = tables.dicAudioSource.begin()->first;
  Row{faults, "AudioSourceConfig", firstSource}.Want(firstSource == 1, "id",
                                                     "the piano, row 1, must stand first");
  // The word "None" counts as no name, the same as an empty one.
  for (const auto& [id, mode] : tables.dicGameMode)
    Row{faults, "GameModeConfig", id}.Want(!mode.reportName.empty() && mode.reportName != "None",
                                           "reportName", "without one its reports are refused");
  // Pairs the kind of page with its place; insert tells by its second value whether the pair is
  // new. Two activities at place 2 clash, an activity and a reward at place 2 don't. A page with
  // both flags counts as an activity.
  std::set<std::pair<bool, int>> places;
  for (const auto& [id, page] : tables.dicGameFun)
    if (page.isActivity || page.isReward)
      Row{faults, "GameFunConfig", id}.Want(places.insert({page.isActivity, page.UIIndex}).second, "UIIndex",
                                            "another page has the same place");
}

// Hands isKept back so that callers can guard their next step with it. Row holds the list by
// reference, which is why a const row can add to it.
bool Keep(const Row& row, bool isKept, const char* column, const std::string& why, bool isHarmful) {
  if (!isKept) row.faults.push_back({row.table, row.id, column, why, isHarmful});
  return isKept;
}

}  // namespace

bool Row::Need(bool isKept, const char* column, const std::string& why) const {
  return Keep(*this, isKept, column, why, true);
}

bool Row::Want(bool isKept, const char* column, const std::string& why) const {
  return Keep(*this, isKept, column, why, false);
}

}  // namespace TableRules

std::string TableFault::ToText() const {
  return "The table " + table + ", row " + std::to_string(id) + ", column " + column + ": " + why + ".";
}

// The order of the checks decides which harmful fault CheckTables finds first, and so which row a
// release build leaves out first.
std::vector<TableFault> FindFaults(ConfigMgr& tables) {
  std::vector<TableFault> faults;
  TableRules::CheckSystem(tables, faults);
  TableRules::CheckSongs(tables, tables.settingConfig, faults);
  TableRules::CheckShop(tables, tables.settingConfig, faults);
  TableRules::CheckActivities(tables, faults);
  TableRules::CheckNamedByCode(tables, faults);
  TableRules::CheckSmallThings(tables, faults);
  TableRules::MendVideos(tables, faults);
  return faults;
}

void CheckTables(ConfigMgr& tables) {
  const std::vector<TableFault> faults = FindFaults(tables);
  // Harmful faults are looked for before anything is logged. A release build may come here several
  // times while it drops rows, and this way the harmless faults are logged once, in the pass that
  // succeeds.
  for (const TableFault& fault : faults)
    if (fault.isHarmful) throw FaultyRow(fault);
  for (const TableFault& fault : faults) GameFrame::CLog::Error(fault.ToText());
}

}  // namespace Proj_Pvlo
