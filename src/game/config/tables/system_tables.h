/*
 * Declares the rows for effects, sounds, tips, the guide and channels, the one row of settings,
 * and the structure that holds them together. Each row lists its fields in GF_RECORD, and
 * TableReader goes over that list to learn the columns. kRefers marks columns whose value points
 * elsewhere, to a text or an item, so that such references can be found without knowing the row.
 * The settings reach the checks and the play code as one plain structure, while the other tables
 * are looked up by id.
 */
#pragma once

#include <string>
#include <vector>

#include "framework/core/data/audio_data.h"
#include "framework/core/data/base_config.h"
#include "framework/core/data/effect_data.h"
#include "framework/core/data/video_btn_data.h"
#include "game/config/tables/table.h"

// Presentation, guide and release channels.
namespace Proj_Pvlo {

// The framework's own rows.
using EffectConfig = GameFrame::EffectData;
using AudioConfig = GameFrame::AudioData;
using VideoBtnConfig = GameFrame::SDK::VideoBtnData;

// Tables that the back end may replace; there need be none.
struct OnlineConfig : GameFrame::BaseConfig {
  // SystemTables has no member for these rows, unlike the others declared here.
  int id = 0;
  std::string tableName, netKey;
  GF_RECORD(id, tableName, netKey)
  int UniqueID() const { return id; }
};

struct LoadingTipConfig : GameFrame::BaseConfig {
  int id = 0;
  // A key among the game's texts, not the words themselves. kRefers says so, and TableReader notes
  // it unless it is empty.
  std::string des;
  int weight = 0, userLevel = 0;
  GF_RECORD(id, des, weight, userLevel)
  static constexpr Refers kRefers[] = {{"des", Text}};
  int UniqueID() const { return id; }
};

struct GuideConfig : GameFrame::BaseConfig {
  int id = 0, moduleId = 0;
  // Both are keys of texts, as kRefers states. The other strings of this row aren't marked, so
  // TableReader doesn't note them as texts.
  std::string detail, textShow;
  int textType = 0;
  std::string textParam, textOffset;
  bool useFinger = false;
  std::string fingerOffset;
  // The spelling is that of the column; correcting it here alone would make the row ask for a
  // column that the file doesn't have.
  int excuteId = 0, showType = 0;
  std::string showParam;
  int overType = 0;
  std::string overParam;
  // rewardId is marked as the id of an item, so it points into another table and can't be changed
  // freely.
  int overFlag = 0, rewardId = 0;
  GF_RECORD(id, moduleId, detail, textShow, textType, textParam, textOffset, useFinger, fingerOffset,
            excuteId, showType, showParam, overType, overParam, overFlag, rewardId)
  static constexpr Refers kRefers[] = {{"detail", Text}, {"textShow", Text}, {"rewardId", Item}};
  int UniqueID() const { return id; }
};

struct ChannelConfig : GameFrame::BaseConfig {
  int id = 0, noAB = 0, channelA = 0, channelB = 0, channelC = 0;
  GF_RECORD(id, noAB, channelA, channelB, channelC)
  int UniqueID() const { return id; }
};

struct ChannelProcedureConfig : GameFrame::BaseConfig {
  int id = 0, AD_startLevel = 0;
  std::string AD_startLevel_netKey;
  GF_RECORD(id, AD_startLevel, AD_startLevel_netKey)
  int UniqueID() const { return id; }
};

// One row: the game's numbers. Times in milliseconds unless told.
struct SettingConfig : GameFrame::BaseConfig {
  // CheckShop limits some of these: Energy_Recover_MM must be above 0, UserInfo_NameMax must lie
  // from 4 to 36, and RepeatReward_AddItemId must name an item that is a currency.
  int id = 0, Player_Base_GoldCount = 0, Player_Base_StoneCount = 0, Energy_Max = 0, Energy_Recover_MM = 0,
      Level_UseEnergy = 0, LevelOver_Exp = 0, LevelOver_GoldBase = 0, RepeatReward_AddItemId = 0,
      RepeatReward_AddItemCount = 0, LevelUnlock_Normal_EasySettle = 0, LevelUnlock_Normal_NormalSettle = 0,
      LevelUnlock_Normal_HardSettle = 0, LevelUnlock_Hard_EasySettle = 0, LevelUnlock_Hard_NormalSettle = 0,
      LevelUnlock_Hard_HardSettle = 0, LevelLockHP_EasySettle = 0, Relive_Gold_BaseCost = 0,
      Relive_Gold_MaxCost = 0, Relive_Stone = 0, WorldTour_MaxStepCount = 0, SkinScene_AdGetDay = 0,
      UserInfo_NameMin = 0, UserInfo_NameMax = 0, UserInfo_RenameCost = 0, DetectAdapte_Spacing = 0,
      DetectAdapte_Floor = 0, DetectAdapte_Top = 0, OfflineRewardItemId = 0, OfflineBaseRewardCount = 0,
      OfflineRewardMaxTime = 0;
  // Unlike OfflineRewardMaxTime this may have a fraction, and its column is noted as Number
  // instead of Whole.
  double OfflineRewardPopWinMinTime = 0;
  // AllMusic_HP and AllMusic_DownTime must be above 0. The latter is the time to fall at a rate of
  // 100 for a mode without a row in GameModeConfig; at 200 it is halved.
  int OfflineRewardADRewardMul = 0, OfflineRewardADReportId = 0, AllMusic_HP = 0, MissHP = 0, CorrectHP = 0,
      AllMusic_PlayWaitTime = 0, AllMusic_DownTime = 0;
  // The distance to fall for modes without a row of their own; such a row replaces it with
  // DownPosZ. It must be above 0.
  double AllMusic_DownPos = 0;
  // A row in GameModeConfig brings its own touch times, so a change here doesn't reach modes that
  // have one.
  int Touch_GreatTime = 0, Touch_GoodTime = 0, Touch_DetectTime = 0, Touch_MissUpTime = 0,
      Touch_MissDownTime = 0;
  double key_White_Weight = 0, key_Black_Weight = 0, key_White_Length = 0, key_Black_Length = 0;
  int FreeMusic_NextDays = 0;
  double BGMusic_MaxAudioForce = 0, CustomMusic_MaxAudioForce = 0, MusicMode_MaxAudioForce = 0;
  // Must name every field above that comes from the file. One left out would get no column and
  // keep its 0.
  GF_RECORD(id, Player_Base_GoldCount, Player_Base_StoneCount, Energy_Max, Energy_Recover_MM, Level_UseEnergy,
            LevelOver_Exp, LevelOver_GoldBase, RepeatReward_AddItemId, RepeatReward_AddItemCount,
            LevelUnlock_Normal_EasySettle, LevelUnlock_Normal_NormalSettle, LevelUnlock_Normal_HardSettle,
            LevelUnlock_Hard_EasySettle, LevelUnlock_Hard_NormalSettle, LevelUnlock_Hard_HardSettle,
            LevelLockHP_EasySettle, Relive_Gold_BaseCost, Relive_Gold_MaxCost, Relive_Stone,
            WorldTour_MaxStepCount, SkinScene_AdGetDay, UserInfo_NameMin, UserInfo_NameMax,
            UserInfo_RenameCost, DetectAdapte_Spacing, DetectAdapte_Floor, DetectAdapte_Top,
            OfflineRewardItemId, OfflineBaseRewardCount, OfflineRewardMaxTime, OfflineRewardPopWinMinTime,
            OfflineRewardADRewardMul, OfflineRewardADReportId, AllMusic_HP, MissHP, CorrectHP,
            AllMusic_PlayWaitTime, AllMusic_DownTime, AllMusic_DownPos, Touch_GreatTime, Touch_GoodTime,
            Touch_DetectTime, Touch_MissUpTime, Touch_MissDownTime, key_White_Weight, key_Black_Weight,
            key_White_Length, key_Black_Length, FreeMusic_NextDays, BGMusic_MaxAudioForce,
            CustomMusic_MaxAudioForce, MusicMode_MaxAudioForce)
  static constexpr Refers kRefers[] = {{"OfflineRewardItemId", Item}};
  int UniqueID() const { return id; }
};

// The tables of the game's numbers and of how it presents itself.
struct SystemTables {
  // The play code asks here each time it needs a setting, so the tables have to be read before
  // that.
  static SystemTables& Instance();

  // The rows of this table and the next two are types of the framework under local names, so their
  // columns are changed there and not here.
  Table<EffectConfig> dicEffect;
  Table<AudioConfig> dicAudio;
  Table<VideoBtnConfig> dicVideoBtn;
  Table<LoadingTipConfig> dicLoadingTip;
  Table<GuideConfig> dicGuide;
  Table<ChannelConfig> dicChannel;
  Table<ChannelProcedureConfig> dicChannelProcedure;
  // A row and not a Table, so TableReader picks its overload for one row and no id is needed to
  // reach it.
  SettingConfig settingConfig;
};

}  // namespace Proj_Pvlo
