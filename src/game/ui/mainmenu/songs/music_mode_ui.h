/*
 * Declares the screen that offers one song's modes and levels, along with its two kinds of cards.
 * The screen owns the cards through shared pointers: mode cards stay once made, while level cards
 * are replaced whenever the mode changes or a refresh arrives. Cards hold only an id and their
 * visible parts, and get their content through SetData after they are made.
 */
#pragma once

#include <memory>
#include <vector>

#include "engine/ui/controls.h"
#include "framework/core/data/ordered_map.h"
#include "framework/ui/base_item.h"
#include "framework/ui/base_ui.h"
#include "game/config/tables/music_tables.h"

namespace Proj_Pvlo::UI {

// A way to play the song.
class GameModeItem : public GameFrame::BaseItem {
 public:
  int GameModeId() const { return gameModeId_; }
  void SetData(int playModeId);
  void IsSelect(bool isSelect);
  void Awake() override;

 private:
  ObjectPart imgSelect{this, "imgSelect"};
  ObjectPart objModeinfoPat{this, "objModeinfoPat"};
  Part<engine::Image> imgModeIcon{this, "imgModeIcon"};
  Part<engine::Text> textModeName{this, "textModeName"};
  ObjectPart imgSelectBorder{this, "imgSelectBorder"};
  Part<engine::Image> imgSelectGray{this, "imgSelectGray"};

  int gameModeId_ = 0;
  engine::Vec2 normalPos{0};
  // Kept so that IsSelect can stop a slide still under way before it starts the next.
  engine::Tween move_;
};

// A level of the song in the chosen mode.
class MusicGameModeDifficultItem : public GameFrame::BaseItem {
 public:
  void SetData(const Proj_Pvlo::LevelConfig& levelConfig);
  void Awake() override;

 private:
  Part<engine::Image> imgBg{this, "imgBg"};
  Part<engine::Text> textDifficultName{this, "textDifficultName"};
  Part<engine::Image> imgScore{this, "imgScore"};
  Part<engine::Text> textToneCount{this, "textToneCount"};
  Part<engine::Text> textToneTime{this, "textToneTime"};
  Part<engine::Image> imgDiffcultIcon{this, "imgDiffcultIcon"};
  Part<engine::Button> btnPlay{this, "btnPlay"};
  // SetData shows either this or btnPlay, never both.
  ObjectPart objLevelLock{this, "objLevelLock"};
  int levelId_ = 0;
};

// The ways to play one song, and its levels in the chosen way. Its argument is the song.
class MusicModeUI : public GameFrame::BaseUI {
  GF_SCREEN(MusicModeUI, "MainMenu")

  int MusicId() const { return musicId_; }
  int SelectGameModeId() const { return selectGameModeId_; }
  // Does nothing for the mode already chosen; any other also becomes the play mode in GameDefine.
  void SelectGameMode(int gameModeId);

  void Awake() override;

 private:
  void ShowCollection();
  void InitGameModes();
  void ShowLevels();

  Part<engine::Text> textMusicName{this, "textMusicName"};
  Part<engine::Button> btnBack{this, "btnBack"};
  Part<engine::Button> btnCollection{this, "btnCollection"};
  Part<engine::Image> imgCollection{this, "imgCollection"};
  Part<engine::ScrollView> scvPlayModeList{this, "scvPlayModeList"};
  ObjectPart modePattern_{this, "GameModeItem"};
  ObjectPart objDifficultList{this, "objDifficultList"};
  ObjectPart difficultPattern_{this, "MusicGameModeDifficultItem"};

  // The mode starts at -1 and not 0, because 0 is what a song without modes selects, and an equal
  // value would be skipped.
  int musicId_ = 0, selectGameModeId_ = -1;
  // The song's levels in all modes, gathered once. They point into the level table and are not
  // owned, so the table's rows must stay in place while the screen lives.
  std::vector<const Proj_Pvlo::LevelConfig*> musicLevelConfigs;
  GameFrame::OrderedMap<int, std::shared_ptr<GameModeItem>> gameModeItems;
  std::vector<std::shared_ptr<MusicGameModeDifficultItem>> musicDifficultItems;
  // The list's resting place; each slide ends here, wherever the last one had got to.
  engine::Vec2 objDifficultList_NormalPos{0};
};

}  // namespace Proj_Pvlo::UI
