#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// A level was lost: how far the player came, again, or back. Each activity has its own, which says what
// starts again and where back leads.
class GameOverBase : public GameFrame::BaseUI {
 public:
  void Awake() override;
  void OpenLater() override;

 protected:
  // The id with which the activity starts the same level again.
  virtual int RestartId() const;
  // Opens the screen from which the level was chosen; this one then closes.
  virtual void GoBack() = 0;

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
