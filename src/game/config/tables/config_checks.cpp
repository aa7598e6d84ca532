#include "game/config/tables/config_checks.h"

#include <set>

#include "framework/core/storage/app_setting.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"
#include "framework/core/text/text.h"
#include "game/config/tables/table_rules.h"
#include "game/config/tables/ui_ids.h"

namespace Proj_Pvlo {

namespace TableRules {

namespace {

using GameFrame::CLog;
using GameFrame::kGeneralVideo;
using GameFrame::Utility::Text;

void CheckSystem(const ConfigMgr& tables) {
  Row{"AudioConfig", 101}.Need(tables.dicAudio.ContainsKey(101), "id", "the music of the menu is missing");
  for (const int id : {1001, 1101, 1102, 1601})
    Row{"EffectConfig", id}.Need(tables.dicEffect.ContainsKey(id), "id", "the start waits for this effect");
  const int platform = static_cast<int>(GameFrame::AppSetting::EPlatformType);
  const Row here{"ChannelConfig", platform};
  const ChannelConfig* const channel = tables.dicChannel.Find(platform);
  here.Need(channel, "id", "this platform has no row");
  for (const int procedure : {channel->noAB, channel->channelA, channel->channelB, channel->channelC})
    here.Need(tables.dicChannelProcedure.ContainsKey(procedure), "noAB to channelC",
              "there is no procedure " + std::to_string(procedure));
}

void MendVideo(const ConfigMgr& tables, const char* table, int row, int& videoBtnId) {
  if (videoBtnId == 0 || tables.dicVideoBtn.ContainsKey(videoBtnId)) return;
  CLog::Error(
      Text::Format("{0} {1}: there is no video button {2}; the general one serves.", table, row, videoBtnId));
  videoBtnId = kGeneralVideo;
}

template <class T>
void MendRewardVideos(const ConfigMgr& tables, const char* name, ConfigMgr::Table<T>& table) {
  for (auto& [id, row] : table) MendVideo(tables, name, id, row.ADReportId);
}

void MendVideos(ConfigMgr& tables) {
  if (!tables.dicVideoBtn.ContainsKey(kGeneralVideo)) {
    CLog::Error("VideoBtnConfig: the general video button is missing.");
    VideoBtnConfig general;
    general.id = kGeneralVideo, general.showType = 1, general.AudioId = -1, general.ReportLable = "general";
    tables.dicVideoBtn.Add(kGeneralVideo, general);
  }
  for (auto& [id, product] : tables.dicGameProduct)
    MendVideo(tables, "GameProductConfig", id, product.videoBtnId);
  MendRewardVideos(tables, "DailyTaskWeekRewardConfig", tables.dicDailyTaskWeekReward);
  MendRewardVideos(tables, "WeekSRewardConfig", tables.dicWeekSReward);
  MendRewardVideos(tables, "BreakLevelRewardConfig", tables.dicBreakLevelReward);
  MendRewardVideos(tables, "DebutRoadConfig", tables.dicDebutRoad);
  MendRewardVideos(tables, "LimitPalaceConfig", tables.dicLimitPalace);
  MendRewardVideos(tables, "WeeksSigninConfig", tables.dicWeeksSignin);
  for (auto& [id, task] : tables.dicWeekSTask)
    for (int* video : {&task.sADReportId, &task.ssADReportId, &task.sssADReportId})
      MendVideo(tables, "WeekSTaskConfig", id, *video);
  StDailyTaskConfig& daily = tables.stDailyTaskConfig;
  for (int* video : {&daily.dayReward_A_ADReportId, &daily.dayReward_B_ADReportId})
    MendVideo(tables, "StDailyTaskConfig", daily.id, *video);
  MendVideo(tables, "SettingConfig", 1, tables.settingConfig.OfflineRewardADReportId);
}

void TellEffects(const ConfigMgr& tables) {
  const auto tell = [&](const char* table, int row, int effect) {
    if (effect != 0 && !tables.dicEffect.ContainsKey(effect))
      CLog::Error(Text::Format("{0} {1}: there is no effect {2}.", table, row, effect));
  };
  for (const auto& [id, skin] : tables.dicSkinScene) {
    for (const int effect :
         {skin.toneKeyEid, skin.toneClickEid, skin.toneLineEid, skin.blockHitEid, skin.holdLineHitEid})
      tell("SkinSceneConfig", id, effect);
    for (const int effect : skin.sceneEids) tell("SkinSceneConfig", id, effect);
  }
  for (const auto& [id, grade] : tables.dicSettleScore)
    tell("SettleScoreConfig", id, grade.musicInfo_settleEffect);
  for (const auto& [id, page] : tables.dicGameFun) tell("GameFunConfig", id, page.enterEffectId);
}

void TellSmallFaults(const ConfigMgr& tables) {
  bool hasPlainRate = false;
  for (const auto& [id, rate] : tables.dicPlayRate) hasPlainRate |= rate.blockRate == 100;
  if (!hasPlainRate) CLog::Error("PlayRateConfig: no row has the speed 100; the first one serves.");
  if (tables.dicAudioSource.begin()->first != 1)
    CLog::Error("AudioSourceConfig: the piano, row 1, does not stand first.");
  for (const auto& [id, mode] : tables.dicGameMode)
    if (mode.reportName.empty() || mode.reportName == "None")
      CLog::Error(Text::Format("GameModeConfig {0}: without a reportName its reports are refused.", id));
  std::set<std::pair<bool, int>> places;
  for (const auto& [id, page] : tables.dicGameFun)
    if ((page.isActivity || page.isReward) && !places.insert({page.isActivity, page.UIIndex}).second)
      CLog::Error(Text::Format("GameFunConfig {0}: another page has the same UIIndex.", id));
}

}  // namespace

void Row::Need(bool isKept, const char* column, const std::string& why) const {
  if (isKept) return;
  throw GameFrame::GameFrameException(std::string("The table ") + table + ", row " + std::to_string(id) +
                                      ", column " + column + ": " + why + ".");
}

void Mend(ConfigMgr& tables) {
  MendVideos(tables);
  TellEffects(tables);
  TellSmallFaults(tables);
}

}  // namespace TableRules

void CheckTables(ConfigMgr& tables) {
  TableRules::CheckSystem(tables);
  TableRules::CheckSongs(tables);
  TableRules::CheckShop(tables);
  TableRules::CheckActivities(tables);
  TableRules::Mend(tables);
}

}  // namespace Proj_Pvlo
