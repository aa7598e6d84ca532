#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"
#include "game/ui/common/song_cover.h"
#include "game/ui/mainmenu/songs/music_info_level_item.h"

namespace Proj_Pvlo::UI {

// A level of a stop's song, with the player's best score.
class WorldTour_Select_Item : public MusicInfoUI_LevelItem {
 public:
  void SetData(int worldTourId, const LevelConfig& level);

 protected:
  void Play() override;

 private:
  ObjectPart objBestScore{this, "objBestScore"};
  Part<engine::Text> textBestScore{this, "textBestScore"};
  int worldTourId_ = 0;
};

// The levels of a stop, whose number is the argument.
class Fun_WorldTour_Select_UI : public GameFrame::BaseUI {
  GF_SCREEN(Fun_WorldTour_Select_UI, "Activity")
  void Awake() override;

 private:
  void InitMusicLevelInfo();

  Part<engine::Image> imgMusicPost{this, "imgMusicPost"};
  Part<engine::Text> textMusicTitle{this, "textMusicTitle"};
  Part<engine::Text> textStop{this, "textStop"};
  ObjectPart objLevelList{this, "objLevelList"};
  ObjectPart levelPattern_{this, "WorldTour_Select_Item"};
  Part<engine::Button> btnClose{this, "btnClose"};
  SongCover cover_;
};

}  // namespace Proj_Pvlo::UI
