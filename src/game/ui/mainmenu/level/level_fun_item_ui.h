#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

// Just before a level: helpers to buy and the speed of the notes. The level starts when either of its buttons
// has closed it.
class LevelFunItemUI : public GameFrame::BaseUI {
  GF_SCREEN(LevelFunItemUI, "MainMenu")
  void Awake() override;
  void CloseBefore() override;
  void Dispose() override;

 private:
  void ShowRate();
  void InitItems();
  void Start();

  Part<engine::Button> btnClose{this, "btnClose"};
  Part<engine::ScrollView> scvItemList{this, "scvItemList"};
  ObjectPart itemPattern_{this, "FunItem"};
  Part<engine::Button> btnStart{this, "btnStart"};
  Part<engine::Button> btnMusicRateDown{this, "btnMusicRateDown"};
  Part<engine::Button> btnMusicRateUp{this, "btnMusicRateUp"};
  Part<engine::Text> textMusicRate{this, "textMusicRate"};
  ObjectPart objLevelPat{this, "objLevelPat"};

  bool starts_ = false;
};

}  // namespace Proj_Pvlo::UI
