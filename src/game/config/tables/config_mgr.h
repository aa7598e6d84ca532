#pragma once

#include <string>
#include <vector>

#include "framework/core/data/ordered_map.h"
#include "game/config/tables/activity_tables.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/music_tables.h"
#include "game/config/tables/system_tables.h"

namespace Proj_Pvlo {

// All tables of the game. Each enumerates in the order of its file; a missing key raises.
class ConfigMgr {
 public:
  template <class T>
  using Table = GameFrame::OrderedMap<int, T>;

  static ConfigMgr& Instance();

  // From ConfigRead. Throws GameFrameException naming table, row and column when the game can't run with
  // them.
  void Load();
  // Takes a table from the back end in place of the shipped one, unless the game can't run with it.
  void ReplaceTable(const std::string& name, const std::string& text);

  Table<MusicConfig> dicMusic;
  Table<LevelConfig> dicLevel;
  Table<PlayDifficultConfig> dicPlayDifficult;
  Table<GameModeConfig> dicGameMode;
  Table<MusicTagConfig> dicMusicTag;
  Table<LevelMusicStatisticConfig> dicLevelMusicStatistic;
  Table<HitConfig> dicHit;
  Table<SettleScoreConfig> dicSettleScore;
  Table<PlayRateConfig> dicPlayRate;
  Table<KeyArrangeConfig> dicKeyArrange;
  Table<FreePlayKeyConfig> dicFreePlayKey;
  Table<NoLineNoKeyArtConfig> dicNoLineNoKeyArt;
  Table<AudioSourceConfig> dicAudioSource;

  Table<GameItemConfig> dicGameItem;
  Table<GameProductConfig> dicGameProduct;
  Table<ProductChannelConfig> dicProductChannel;
  Table<GameRewardConfig> dicGameReward;
  Table<VIPConfig> dicVIP;
  FunctionOpenConfig functionOpenConfig;
  Table<SkinSceneConfig> dicSkinScene;
  Table<SkinQualityConfig> dicSkinQuality;
  Table<UserLevelConfig> dicUserLevel;
  Table<UserIconConfig> dicUserIcon;
  Table<UserIconFrameConfig> dicUserIconFrame;
  Table<UserRecordConfig> dicUserRecord;

  Table<GameFunConfig> dicGameFun;
  Table<WorldTourConfig> dicWorldTour;
  StDailyTaskConfig stDailyTaskConfig;
  Table<DailyTaskWeekRewardConfig> dicDailyTaskWeekReward;
  Table<DailyTaskSettleConfig> dicDailyTaskSettle;
  Table<WeekSTaskConfig> dicWeekSTask;
  Table<WeekSRewardConfig> dicWeekSReward;
  Table<BreakLevelConfig> dicBreakLevel;
  Table<BreakLevelRewardConfig> dicBreakLevelReward;
  Table<BreakLevelConditionConfig> dicBreakLevelCondition;
  Table<DebutRoadConfig> dicDebutRoad;
  Table<LimitPalaceConfig> dicLimitPalace;
  Table<WeeksSigninConfig> dicWeeksSignin;
  Table<OfflineConfig> dicOffline;
  Table<AchieveConfig> dicAchieve;

  Table<EffectConfig> dicEffect;
  Table<AudioConfig> dicAudio;
  Table<VideoBtnConfig> dicVideoBtn;
  Table<LoadingTipConfig> dicLoadingTip;
  Table<GuideConfig> dicGuide;
  Table<ChannelConfig> dicChannel;
  Table<ChannelProcedureConfig> dicChannelProcedure;
  SettingConfig settingConfig;

  // The arrangement for the present play mode and the shape of the screen.
  int GetKeyArrangeId(int normalId) const;
  const GameItemConfig* GetItemConfigById(int id) const;  // none is logged
  std::vector<const GameProductConfig*> GetProductConfigsByItemId(int itemId) const;
  std::vector<GameRewardConfig> GetRewardConfigsByRewardTypeId(int rewardTypeId, int RandomCount) const;
};

}  // namespace Proj_Pvlo
