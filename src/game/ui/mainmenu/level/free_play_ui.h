#pragma once

#include "engine/ui/controls.h"
#include "engine/ui/graphic.h"
#include "framework/ui/base_ui.h"
#include "framework/ui/image_slider_handler.h"

namespace Proj_Pvlo::Level {
class Mode_FreePianoPlay;
}

namespace Proj_Pvlo::UI {

// Over an instrument that is played without a song.
class FreePlayScreen : public GameFrame::BaseUI {
 protected:
  // Back to the ways to play.
  void btnBack_Click();
};

// The strip over the free piano: a small picture of all keys with a frame round those in view. Moving the
// frame moves the view; it can be made wider and narrower.
class FreePlayUI : public FreePlayScreen {
  GF_SCREEN(FreePlayUI, "MainMenu")
  void Awake() override;

 private:
  void ShowKeys(int count);
  void ShowKeysAt(float sliderValue);
  void Step(int whiteKeys);
  static Level::Mode_FreePianoPlay* Piano();

  int nowKeyCountIndex_ = 0;  // white keys in view
  float nowPosValue_ = 0.5f;

  Part<engine::Slider> sliderKeyCount{this, "sliderKeyCount"};
  Part<engine::Button> btnSizeLeft{this, "btnSizeLeft"};
  Part<engine::Button> btnSizeRight{this, "btnSizeRight"};
  ObjectPart imgPianoMask{this, "imgPianoMask"};
  Part<GameFrame::ImageSliderHandler> imgPianoPat{this, "imgPianoPat"};
  Part<engine::Button> btnPosLeftMax{this, "btnPosLeftMax"};
  Part<engine::Button> btnPosLeftMin{this, "btnPosLeftMin"};
  Part<engine::Button> btnPosRightMax{this, "btnPosRightMax"};
  Part<engine::Button> btnPosRightMin{this, "btnPosRightMin"};
  Part<engine::Button> btnBack{this, "btnBack"};
};

// The drums have nothing to set.
class DrumSetPlayUI : public FreePlayScreen {
  GF_SCREEN(DrumSetPlayUI, "MainMenu")
  void Awake() override;

 private:
  Part<engine::Button> btnBack{this, "btnBack"};
};

}  // namespace Proj_Pvlo::UI
