/*
 * Ties the offer items to the screen that owns them: each item carries its product and reports a
 * tap through chosen, and the screen keeps the pick and marks the matching item. One flag, isSub,
 * switches the screen between selling and showing the time left.
 */
#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/routine/routine.h"
#include "engine/ui/controls.h"
#include "framework/ui/base_item.h"
#include "framework/ui/base_ui.h"
#include "game/config/tables/item_tables.h"

namespace Proj_Pvlo::UI {

// How long the subscription runs, and at what price.
class Subscribe_AdvanceVer_Item : public GameFrame::BaseItem {
 public:
  // The product comes in here because Awake already reads it to fill the texts.
  explicit Subscribe_AdvanceVer_Item(const GameProductConfig& product) : ProductConfig(product) {}
  void Awake() override;
  void IsSelect(bool isSelect);

  const GameProductConfig ProductConfig;
  std::function<void()> chosen;

 private:
  Part<engine::Image> objClick{this, "objClick"};
  ObjectPart imgSelect{this, "imgSelect"};
  Part<engine::Text> textTime{this, "textTime"}, textTip{this, "textTip"}, textPrice{this, "textPrice"};
};

// The subscription that opens all songs: its offers side by side. While it runs it tells how much of it is
// left.
class Subscribe_AdvanceVerUI : public GameFrame::BaseUI {
  GF_SCREEN(Subscribe_AdvanceVerUI, "MainMenu")
  void Awake() override;

 private:
  void InitSub();
  void SelectSubItem(int productId);
  void Subscribe_AdvanceVerUI_RefreshSubInfo();
  void btnStartSub_Click();
  // Loops without end, so it has to stop with the screen that it reads through self.
  static engine::Routine FollowTime(Subscribe_AdvanceVerUI* self);
  void ShowTime();

  Part<engine::Button> btnBack{this, "btnBack"}, btnReBuy{this, "btnReBuy"};
  Part<engine::Button> btnStartSub{this, "btnStartSub"};
  Part<engine::Button> btnUserDeal{this, "btnUserDeal"}, btnPivacy{this, "btnPivacy"};
  ObjectPart objSubsList{this, "objSubsList"};
  ObjectPart itemPattern_{this, "Subscribe_AdvanceVer_Item"};
  Part<engine::Text> textStartSub{this, "textStartSub"}, textRenews{this, "textRenews"};

  std::vector<std::shared_ptr<Subscribe_AdvanceVer_Item>> subAdvanceVerItems;
  // No product until Awake selects one; btnStartSub_Click looks it up, so it must be a real id by
  // then.
  int nowSelectItemId = -1;
  bool isSub = false;
};

}  // namespace Proj_Pvlo::UI
