#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"
#include "game/ui/mainmenu/result/played_level.h"

namespace Proj_Pvlo::UI {

// A level was lost: how far the player came, again, or back to the activity. Each has its own.
class GameOverBase : public GameFrame::BaseUI {
 public:
  void Awake() override;
  void OpenLater() override;

 protected:
  // Opens the screen from which the level was chosen; this one then closes.
  virtual void GoBack() { PlayedLevel::OpenActivity(); }

 private:
  void ShowProgress();

  Part<engine::Image> imageLevelPro{this, "imageLevelPro"};
  Part<engine::Text> textPro{this, "textPro"};
  Part<engine::Button> btnBackChapter{this, "btnBackChapter"};
  Part<engine::Button> btnRestart{this, "btnRestart"};
  Part<engine::Text> textMusicName{this, "textMusicName"};
  ObjectPart top{this, "top"};
};

}  // namespace Proj_Pvlo::UI
