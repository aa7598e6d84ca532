#pragma once

#include "engine/base/subscription.h"
#include "engine/ui/controls.h"
#include "framework/ui/base_ui.h"
#include "game/config/tables/game_define.h"
#include "sdk/ads/ui_video_btn.h"

namespace Proj_Pvlo::UI {

// The player is short of gold, stones or energy (a StoreType): watch a video for some, or go to the store.
class GetCurrencyUI : public GameFrame::BaseUI {
  GF_SCREEN(GetCurrencyUI, "MainMenu")
  GetCurrencyUI();
  void Awake() override;
  void OpenLater() override;
  void Refresh() override;
  void CloseBefore() override;
  void Dispose() override;

 private:
  using VideoButton = GameFrame::Part<GameFrame::Tools::UIVideoBtn>;
  void ShowCurrency(VideoButton& button, const std::string& name, const std::string& icon);
  void ShowLimit(bool hasVideo);
  void GetCurrencyUI_RefreshStoneAdLimit();
  void ADGetCurrency(int productId);
  void btnGoStore_Click();
  void Leave();

  GameFrame::Part<engine::Text> textDetail{this, "textDetail"};
  GameFrame::Part<engine::Button> btnGoStore{this, "btnGoStore"};
  VideoButton btnAdGold{this, "btnAdGold"};
  VideoButton btnAdStone{this, "btnAdStone"};
  VideoButton btnAdEnergy{this, "btnAdEnergy"};
  GameFrame::Part<engine::Text> textLastLimitCount{this, "textLastLimitCount"};
  GameFrame::ObjectPart imgAdLimitClick{this, "imgAdLimitClick"};
  GameFrame::ObjectPart imgBack{this, "imgBack"};
  GameFrame::Part<engine::Button> btnClose{this, "btnClose"};
  GameFrame::ObjectPart objCurrency{this, "objCurrency"};

  StoreType storeType = StoreType::GoldStore;
  int lackProductId = 0;
  engine::Subscription limit_;
};

}  // namespace Proj_Pvlo::UI
