/*
 * Answers questions about the current mode, the hub's first pages and the kinds of songs and
 * levels. Most answers come from the rows in ConfigMgr, so the tables must be loaded before they
 * are asked for.
 */
#include "game/config/tables/game_define.h"

#include <algorithm>

#include "game/config/tables/config_mgr.h"

namespace Proj_Pvlo {

namespace {

const ConfigMgr& Tables() {
  return ConfigMgr::Instance();
}

const GameModeConfig* ModeRow() {
  return Tables().dicGameMode.Find(static_cast<int>(GameDefine::PlayMode()));
}

// The hub's page that stands first.
int FirstPage(bool GameFunConfig::*belongs) {
  const GameFunConfig* first = nullptr;
  // The lowest UIIndex wins, and of two equal ones the row met first. Without a matching page the
  // result is 0.
  for (const auto& [id, row] : Tables().dicGameFun)
    if (row.*belongs && (!first || row.UIIndex < first->UIIndex)) first = &row;
  return first ? first->id : 0;
}

}  // namespace

void GameDefine::SetPlayMode(GamePlayMode mode) {
  playMode_ = mode;
  // Raised after the mode is stored, so listeners that ask PlayMode get the new one.
  playModeSet.Raise();
}

int GameDefine::TopActivity() {
  // Worked out at the first call and kept, so a table replaced later doesn't change it.
  static const int id = FirstPage(&GameFunConfig::isActivity);
  return id;
}

int GameDefine::TopReward() {
  static const int id = FirstPage(&GameFunConfig::isReward);
  return id;
}

bool GameDefine::IsFunctionMusic(const MusicConfig& musicConfig) {
  const auto& tags = musicConfig.musicTags;
  // A song without tags counts as function music, as does one with the tag 0 among others.
  return tags.empty() || std::find(tags.begin(), tags.end(), 0) != tags.end();
}

bool GameDefine::IsFunctionLevel(const LevelConfig& levelConfig) {
  return !TraitsOf(static_cast<GamePlayMode>(levelConfig.playMode)).isSong;
}

std::string GameDefine::GetGamePlayModeName(GamePlayMode mode) {
  const GameModeConfig* row = Tables().dicGameMode.Find(static_cast<int>(mode));
  return row ? row->reportName : "";
}

int GameDefine::GetGameMode_MissHP() {
  const GameModeConfig* row = ModeRow();
  // A mode without a row falls back to the general setting.
  return row ? row->MissHP : Tables().settingConfig.MissHP;
}

int GameDefine::GetGameMode_CorrectHP() {
  const GameModeConfig* row = ModeRow();
  return row ? row->CorrectHP : Tables().settingConfig.CorrectHP;
}

}  // namespace Proj_Pvlo
