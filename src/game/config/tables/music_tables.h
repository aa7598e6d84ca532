#pragma once

#include <string>
#include <vector>

#include "framework/core/data/base_config.h"
#include "game/config/tables/table.h"

// Songs, levels and how they are played.
namespace Proj_Pvlo {

// A song. Texts title and author are language keys; beats: each of them by the level's clock, in
// milliseconds.
struct MusicConfig : GameFrame::BaseConfig {
  int id = 0;
  std::string title, author, post, BGMName;
  std::vector<int> musicTags, lockParams, weights, beats;
  int layoutOrder = 0, lineTimeOffset = 0, BPM = 0;
  GF_RECORD(id, title, author, post, BGMName, musicTags, lockParams, weights, layoutOrder, lineTimeOffset,
            BPM, beats)
  static constexpr Refers kRefers[] = {{"title", Text}, {"author", Text}};
  int UniqueID() const { return id; }
};

// One difficulty of a song, or a level of another mode.
struct LevelConfig : GameFrame::BaseConfig {
  int id = 0;
  std::string levelPlayName;
  int playMode = 0, keyArrangeId = 0, levelMusicId = 0, difficultId = 0, difficultLevel = 0, delayTime = 0,
      downTime = 0;
  GF_RECORD(id, levelPlayName, playMode, keyArrangeId, levelMusicId, difficultId, difficultLevel, delayTime,
            downTime)
  int UniqueID() const { return id; }
};

struct PlayDifficultConfig : GameFrame::BaseConfig {
  int id = 0;
  std::string name, titleSprite;
  GF_RECORD(id, name, titleSprite)
  static constexpr Refers kRefers[] = {{"name", Text}, {"titleSprite", Sprite, "PublicBG"}};
  int UniqueID() const { return id; }
};

struct GameModeConfig : GameFrame::BaseConfig {
  int id = 0;
  std::string name, icon, iconLit;
  int layoutOrder = 0;
  std::string reportName;
  int Touch_GreatTime = 0, Touch_GoodTime = 0, Touch_DetectTime = 0, Touch_MissUpTime = 0,
      Touch_MissDownTime = 0, MissHP = 0, CorrectHP = 0;
  double DownPosZ = 0;
  int DownTime = 0;
  GF_RECORD(id, name, icon, iconLit, layoutOrder, reportName, Touch_GreatTime, Touch_GoodTime,
            Touch_DetectTime, Touch_MissUpTime, Touch_MissDownTime, MissHP, CorrectHP, DownPosZ, DownTime)
  static constexpr Refers kRefers[] = {
      {"name", Text}, {"icon", Sprite, "PublicIcon"}, {"iconLit", Sprite, "PublicIcon"}};
  int UniqueID() const { return id; }
};

struct MusicTagConfig : GameFrame::BaseConfig {
  int id = 0;
  std::string name;
  bool isShowTag = false;
  int belongTagId = 0;
  GF_RECORD(id, name, isShowTag, belongTagId)
  static constexpr Refers kRefers[] = {{"name", Text}};
  int UniqueID() const { return id; }
};

// By level.
struct LevelMusicStatisticConfig : GameFrame::BaseConfig {
  int id = 0, toneCount = 0;
  std::string levelTime;
  GF_RECORD(id, toneCount, levelTime)
  int UniqueID() const { return id; }
};

// Scores of a hit by the combo it belongs to.
struct HitConfig : GameFrame::BaseConfig {
  int id = 0, hitCount = 0, perfectScore = 0, greatScore = 0, goodScore = 0;
  GF_RECORD(id, hitCount, perfectScore, greatScore, goodScore)
  int UniqueID() const { return id; }
};

// Grades, best first.
struct SettleScoreConfig : GameFrame::BaseConfig {
  int id = 0;
  double scorePercent = 0;
  std::string gradeText, gradeIcon;
  int musicInfo_settleEffect = 0;
  GF_RECORD(id, scorePercent, gradeText, gradeIcon, musicInfo_settleEffect)
  static constexpr Refers kRefers[] = {{"gradeIcon", Sprite, "Victory"}, {"musicInfo_settleEffect", Effect}};
  int UniqueID() const { return id; }
};

// Speeds in percent.
struct PlayRateConfig : GameFrame::BaseConfig {
  int id = 0, blockRate = 0, flowRate = 0, terrainRate = 0, musicBPMRate = 0;
  GF_RECORD(id, blockRate, flowRate, terrainRate, musicBPMRate)
  int UniqueID() const { return id; }
};

// How the keys and the camera stand.
struct KeyArrangeConfig : GameFrame::BaseConfig {
  int id = 0, keyCount = 0;
  std::string keyArranges, keyScale;
  int projection = 0;
  double perfectOffsetX = 0, keyOffsetX = 0, cameraView = 0;
  std::string cameraPos, cameraRotate;
  GF_RECORD(id, keyCount, keyArranges, keyScale, projection, perfectOffsetX, keyOffsetX, cameraView,
            cameraPos, cameraRotate)
  int UniqueID() const { return id; }
};

struct FreePlayKeyConfig : GameFrame::BaseConfig {
  int id = 0;
  double keyScaleX = 0, sliderValue = 0, uiSizeX = 0;
  GF_RECORD(id, keyScaleX, sliderValue, uiSizeX)
  int UniqueID() const { return id; }
};

// By the number of taps that sound together.
struct NoLineNoKeyArtConfig : GameFrame::BaseConfig {
  int id = 0, blockColorId = 0, blockLineColorId = 0, hitEffectId = 0;
  GF_RECORD(id, blockColorId, blockLineColorId, hitEffectId)
  static constexpr Refers kRefers[] = {{"hitEffectId", Effect}};
  int UniqueID() const { return id; }
};

struct AudioSourceConfig : GameFrame::BaseConfig {
  int id = 0, audioCount = 0;
  std::string sourceName, fileName;
  GF_RECORD(id, audioCount, sourceName, fileName)
  int UniqueID() const { return id; }
};

// What stands at each place from left to right, 0 for none: its column keyArranges.
std::vector<int> KeysOf(const KeyArrangeConfig& arrangement);

// The tables of songs and of playing them.
struct MusicTables {
  static MusicTables& Instance();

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

  // The arrangement for the present play mode and the shape of the screen: its width by its height.
  int GetKeyArrangeId(int normalId, float screenRatio) const;
  // How notes look of which so many sound together; like single ones where the table says nothing.
  const NoLineNoKeyArtConfig& ChordArt(int noteCount) const;
};

}  // namespace Proj_Pvlo
