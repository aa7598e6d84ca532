#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// Just before a level: helpers to buy and the speed of the notes. The level starts when either of its buttons
// has closed it; one of them drops what was chosen. Before the very first song it tells how to play instead.
class LevelFunItemUI : public GameFrame::BaseUI {
  GF_SCREEN(LevelFunItemUI, "MainMenu")
  void Awake() override;
  void CloseBefore() override;
  void Dispose() override;

 private:
  void ShowRate();
  void InitItems();
  void TellHowToPlay();
  void Start();

  Part<engine::Button> btnClose{this, "btnClose"};
  Part<engine::ScrollView> scvItemList{this, "scvItemList"};
  ObjectPart itemPattern_{this, "FunItem"};
  Part<engine::Button> btnStart{this, "btnStart"};
  Part<engine::Button> btnMusicRateDown{this, "btnMusicRateDown"};
  Part<engine::Button> btnMusicRateUp{this, "btnMusicRateUp"};
  Part<engine::Text> textMusicRate{this, "textMusicRate"};
  Part<engine::Text> textTitle{this, "textTitle"};
  Part<engine::Text> textHint{this, "textHint"};
  ObjectPart objHowTo{this, "objHowTo"};
  ObjectPart objLevelPat{this, "objLevelPat"};

  bool starts_ = false;
};

}  // namespace Proj_Pvlo::UI
