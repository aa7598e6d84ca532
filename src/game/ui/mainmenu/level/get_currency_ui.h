/*
 * Keeps what the popup needs to know about the shortage: storeType says what is lacking, and
 * Refresh derives lackProductId from it. The video buttons share one type so that a single method
 * can show one and hide the others.
 */
#pragma once

#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"
#include "game/config/tables/game_define.h"
#include "sdk/ads/ui_video_btn.h"

namespace Proj_Pvlo::UI {

// The player is short of gold, stones or energy (a StoreType): watch a video for some, or go to the store.
class GetCurrencyUI : public GameFrame::BaseUI {
  GF_SCREEN(GetCurrencyUI, "MainMenu")
  GetCurrencyUI() { UINode = EUINode::UIPopup; }
  void Awake() override;
  void OpenLater() override;
  void Refresh() override;

 private:
  using VideoButton = Part<GameFrame::Tools::UIVideoBtn>;
  // Shows the given button, which must be one of the three members, and hides the other two.
  void ShowCurrency(VideoButton& button, const std::string& name, const std::string& icon);
  // Also runs on a message, so it relies on the product and buttons that Refresh chose before.
  void GetCurrencyUI_RefreshStoneAdLimit();
  void ADGetCurrency(int productId);
  void btnGoStore_Click();

  Part<engine::Text> textDetail{this, "textDetail"};
  Part<engine::Button> btnGoStore{this, "btnGoStore"};
  VideoButton btnAdGold{this, "btnAdGold"};
  VideoButton btnAdStone{this, "btnAdStone"};
  VideoButton btnAdEnergy{this, "btnAdEnergy"};
  Part<engine::Text> textLastLimitCount{this, "textLastLimitCount"};
  ObjectPart imgAdLimitClick{this, "imgAdLimitClick"};
  ObjectPart imgBack{this, "imgBack"};
  Part<engine::Button> btnClose{this, "btnClose"};
  ObjectPart objCurrency{this, "objCurrency"};

  StoreType storeType = StoreType::GoldStore;
  // Stays 0 until Refresh has picked a product.
  int lackProductId = 0;
};

}  // namespace Proj_Pvlo::UI
