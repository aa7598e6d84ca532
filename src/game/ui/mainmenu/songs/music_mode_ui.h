#pragma once

#include <memory>
#include <vector>

#include "engine/base/subscription.h"
#include "engine/ui/controls.h"
#include "framework/core/data/ordered_map.h"
#include "framework/effects/shown_effect.h"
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
  void Dispose() override;

 private:
  GameFrame::ObjectPart imgSelect{this, "imgSelect"};
  GameFrame::ObjectPart objModeinfoPat{this, "objModeinfoPat"};
  GameFrame::Part<engine::Image> imgModeIcon{this, "imgModeIcon"};
  GameFrame::Part<engine::Text> textModeName{this, "textModeName"};
  GameFrame::ObjectPart imgSelectBorder{this, "imgSelectBorder"};
  GameFrame::Part<engine::Image> imgSelectGray{this, "imgSelectGray"};

  int gameModeId_ = 0;
  engine::Vec2 normalPos{0};
  engine::Tween move_;
  GameFrame::ShownEffect effect_select_id;
};

// A level of the song in the chosen mode.
class MusicGameModeDifficultItem : public GameFrame::BaseItem {
 public:
  void SetData(const Proj_Pvlo::LevelConfig& levelConfig);
  void Awake() override;

 private:
  GameFrame::Part<engine::Image> imgBg{this, "imgBg"};
  GameFrame::Part<engine::Text> textDifficultName{this, "textDifficultName"};
  GameFrame::Part<engine::Image> imgScore{this, "imgScore"};
  GameFrame::Part<engine::Text> textToneCount{this, "textToneCount"};
  GameFrame::Part<engine::Text> textToneTime{this, "textToneTime"};
  GameFrame::Part<engine::Image> imgDiffcultIcon{this, "imgDiffcultIcon"};
  int levelId_ = 0;
};

// The ways to play one song, and its levels in the chosen way. Its argument is the song.
class MusicModeUI : public GameFrame::BaseUI {
  GF_SCREEN(MusicModeUI, "MainMenu")
  MusicModeUI();

  int MusicId() const { return musicId_; }
  int SelectGameModeId() const { return selectGameModeId_; }
  void SelectGameMode(int gameModeId);
  void SelectMusicLevel(int levelId);

  void Awake() override;
  void Dispose() override;

 private:
  void ShowCollection();
  void InitGameModes();
  void ShowLevels();

  GameFrame::Part<engine::Text> textMusicName{this, "textMusicName"};
  GameFrame::Part<engine::Button> btnBack{this, "btnBack"};
  GameFrame::Part<engine::Button> btnCollection{this, "btnCollection"};
  GameFrame::Part<engine::Image> imgCollection{this, "imgCollection"};
  GameFrame::Part<engine::ScrollView> scvPlayModeList{this, "scvPlayModeList"};
  GameFrame::ObjectPart modePattern_{this, "GameModeItem"};
  GameFrame::ObjectPart objDifficultList{this, "objDifficultList"};
  GameFrame::ObjectPart difficultPattern_{this, "MusicGameModeDifficultItem"};

  int musicId_ = 0, selectGameModeId_ = -1;
  std::vector<const Proj_Pvlo::LevelConfig*> musicLevelConfigs;
  GameFrame::OrderedMap<int, std::shared_ptr<GameModeItem>> gameModeItems;
  std::vector<std::shared_ptr<MusicGameModeDifficultItem>> musicDifficultItems;
  engine::Vec2 objDifficultList_NormalPos{0};
  GameFrame::ShownEffect effect_title_Id;
  engine::Subscription changed_;
};

}  // namespace Proj_Pvlo::UI
