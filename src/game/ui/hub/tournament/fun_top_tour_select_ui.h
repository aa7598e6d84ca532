/*
 * Binds the parts of the screen that lists a song's levels, and of a single row in that list. Its
 * only behaviour of its own is to open and close without animation.
 */
#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_item.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// A level of a song of the tournament; none is locked there.
class TopTour_Select_Item : public GameFrame::BaseItem {
 private:
  Part<engine::Text> textBestScore{this, "textBestScore"};
  Part<engine::Image> imgDifficult{this, "imgDifficult"};
  Part<engine::Text> textDifficult{this, "textDifficult"};
  Part<engine::Image> imgLevelSettle{this, "imgLevelSettle"};
  Part<engine::Text> textToneCount{this, "textToneCount"};
  Part<engine::Text> textToneTime{this, "textToneTime"};
  Part<engine::Button> btnPlay{this, "btnPlay"};
  ObjectPart objSettleEffectPat{this, "objSettleEffectPat"};
};

// The levels of a song of the tournament.
class Fun_TopTour_Select_UI : public GameFrame::BaseUI {
  // The constructor below sets both animations to None, so the choice is in place before the
  // screen can open.
  GF_SCREEN(Fun_TopTour_Select_UI, "Activity")
  Fun_TopTour_Select_UI() { OpenAnim = CloseAnim = EUIAnim::None; }

 private:
  ObjectPart imgBG{this, "imgBG"};
  Part<engine::Image> imgMusicPost{this, "imgMusicPost"};
  Part<engine::Text> textMusicTitle{this, "textMusicTitle"};
  ObjectPart objLevelList{this, "objLevelList"};
  // Bound under the name of the item class, not of the member as the other parts here are.
  ObjectPart levelPattern_{this, "TopTour_Select_Item"};
  Part<engine::Button> btnClose{this, "btnClose"};
};

}  // namespace Proj_Pvlo::UI
