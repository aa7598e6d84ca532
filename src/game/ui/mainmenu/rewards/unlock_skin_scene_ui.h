/*
 * Declares a notice on the tip layer that is opened with a scene id as its int argument, keeps
 * that id for looking up name and picture, and closes by its one button.
 */
#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// The player has got a scene to play in.
class UnlockSkinSceneUI : public GameFrame::BaseUI {
  GF_SCREEN(UnlockSkinSceneUI, "MainMenu")
  UnlockSkinSceneUI() {
    UINode = EUINode::UITip;
    CloseAnim = EUIAnim::ScaleOut;
  }
  void Awake() override;
  void Refresh() override;

 private:
  Part<engine::Button> btnGet{this, "btnGet"};
  Part<engine::Image> imgSkinScene{this, "imgSkinScene"};
  Part<engine::Text> textMusicTitle{this, "textMusicTitle"};
  ObjectPart objTitle{this, "objTitle"};

  int skinSceneId = 0;
};

}  // namespace Proj_Pvlo::UI
