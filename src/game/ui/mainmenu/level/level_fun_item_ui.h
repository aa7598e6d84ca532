#pragma once

#include <memory>
#include <vector>

#include "engine/base/subscription.h"
#include "engine/ui/controls.h"
#include "framework/effects/shown_effect.h"
#include "framework/ui/base_ui.h"

namespace Proj_Pvlo::UI {

class FunItem;

// Just before a level: helpers to buy and the speed of the notes. The level starts when either of its buttons
// has closed it.
class LevelFunItemUI : public GameFrame::BaseUI {
  GF_SCREEN(LevelFunItemUI, "MainMenu")
  LevelFunItemUI();
  ~LevelFunItemUI() override;
  void Awake() override;
  void CloseBefore() override;
  void Dispose() override;

 private:
  void ShowRate();
  void ChangeRate(bool isUp);
  void InitItems();
  void Start();

  GameFrame::Part<engine::Button> btnClose{this, "btnClose"};
  GameFrame::Part<engine::ScrollView> scvItemList{this, "scvItemList"};
  GameFrame::ObjectPart itemPattern_{this, "FunItem"};
  GameFrame::Part<engine::Button> btnStart{this, "btnStart"};
  GameFrame::Part<engine::Button> btnMusicRateDown{this, "btnMusicRateDown"};
  GameFrame::Part<engine::Button> btnMusicRateUp{this, "btnMusicRateUp"};
  GameFrame::Part<engine::Text> textMusicRate{this, "textMusicRate"};
  GameFrame::ObjectPart objLevelPat{this, "objLevelPat"};

  std::vector<std::shared_ptr<FunItem>> funitems;
  GameFrame::ShownEffect effect_bg_id;
  engine::Subscription rate_;
  bool starts_ = false;
};

}  // namespace Proj_Pvlo::UI
