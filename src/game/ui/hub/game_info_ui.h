#pragma once

#include "engine/ui/controls.h"
#include "game/config/tables/play_modes.h"
#include "game/ui/hub/door_screen.h"

namespace Proj_Pvlo {
struct BreakLevelConfig;
}

namespace Proj_Pvlo::UI {

// The ways to play: the next step of the ladder, the songs, the tasks, and what can be played without a song.
// It is hidden, not closed, while the player is elsewhere.
class GameInfoUI : public DoorScreen {
  GF_SCREEN(GameInfoUI, "MainMenu")

  void Awake() override;
  void Refresh() override;
  void VisibleImp(bool isShow) override;

 private:
  void BindPlatform();
  void BindWays();
  // Hides the screen when the other one is there.
  void StartFreePlay(GamePlayMode mode);
  void GoTo(const char* screen);
  void RefreshBrakeLevelInfo();
  void ShowStep(const BreakLevelConfig& step);
  void btnStartBreakLevel_Click();

  Part<engine::Image> imgBG{this, "imgBG"};
  Part<engine::Button> btnBack{this, "btnBack"};
  Part<engine::Button> btnShare{this, "btnShare"};
  Part<engine::Button> btnFeedBack{this, "btnFeedBack"};
  Part<engine::Button> BtnGDPR{this, "BtnGDPR"};
  Part<engine::Button> btnAudio{this, "btnAudio"};
  Part<engine::Image> imgAudio{this, "imgAudio"};
  Part<engine::Button> btnLevelMode{this, "btnLevelMode"};
  ObjectPart objLevelInfo{this, "objLevelInfo"};
  ObjectPart textBreakOver{this, "textBreakOver"};
  Part<engine::Text> textLevel{this, "textLevel"};
  Part<engine::Image> imgLevelModeIcon{this, "imgLevelModeIcon"};
  Part<engine::Text> textInfo_Mode{this, "textInfo_Mode"};
  Part<engine::Text> textInfo_Title{this, "textInfo_Title"};
  Part<engine::Text> textInfo_Author{this, "textInfo_Author"};
  Part<engine::Text> textInfo_DIfficult{this, "textInfo_DIfficult"};
  Part<engine::Image> imgDifficult{this, "imgDifficult"};
  Part<engine::Text> textPassLevel{this, "textPassLevel"};
  Part<engine::Button> objMusicPlay{this, "objMusicPlay"};
  Part<engine::Button> btnFun_DailyTask{this, "btnFun_DailyTask"};
  Part<engine::Text> textDailyTask{this, "textDailyTask"};
  Part<engine::Button> btnFun_WeekSTask{this, "btnFun_WeekSTask"};
  Part<engine::Button> btnMode_LevelPlay{this, "btnMode_LevelPlay"};
  Part<engine::Text> textSongCount{this, "textSongCount"};
  Part<engine::Button> btnMode_FreePianoPlay{this, "btnMode_FreePianoPlay"};
  Part<engine::Button> btnMode_DrumSetPlay{this, "btnMode_DrumSetPlay"};
};

}  // namespace Proj_Pvlo::UI
