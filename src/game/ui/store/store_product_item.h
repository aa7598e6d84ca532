#pragma once

#include <memory>

#include "engine/ui/controls.h"
#include "framework/ui/base_item.h"
#include "sdk/ads/ui_video_btn.h"

namespace Proj_Pvlo {
class GameProductBase;
struct GameProductConfig;
}  // namespace Proj_Pvlo

namespace Proj_Pvlo::UI {

// A product with the one way to get it: by a video, for gold or stones, or for money. A privilege leads to
// its own screen instead. The fragment "productBuy" holds the buttons, and the cover of what is sold out.
class StoreProductItem : public GameFrame::BaseItem {
 public:
  // `heap`: how many smaller amounts of the same there are; the picture grows with it where it can.
  void SetData(const GameProductConfig& config, int heap);
  // Comes up after so many seconds.
  void Appear(float delay);
  void Awake() override;

 private:
  void ShowTexts();
  void ShowPrice();
  void StoneUI_RefreshStoneAdLimit();
  std::shared_ptr<GameProductBase> Product() const;
  void btnBuyCurrency_Click();
  void btnBuyMoney_Click();
  void btnBuyAd_CallBack(bool isOver);
  void imgAdLimitClick_Click();

  ObjectPart objProductIcon{this, "objProductIcon"};
  Part<engine::Text> textProductName{this, "textProductName"};
  Part<engine::Text> textProductDetail{this, "textProductDetail"};
  ObjectPart objLockBuy{this, "objLockBuy"};
  ObjectPart imgLockBuy{this, "imgLockBuy"};
  Part<engine::Image> imgLockIcon{this, "imgLockIcon"};
  Part<GameFrame::Tools::UIVideoBtn> btnBuyAD{this, "btnBuyAD"};
  Part<engine::Button> btnBuyMoney{this, "btnBuyMoney"};
  Part<engine::Button> btnBuyCurrency{this, "btnBuyCurrency"};
  Part<engine::Image> imgBuyCurrencyIcon{this, "imgBuyCurrencyIcon"};
  Part<engine::Button> btnBuyDetial{this, "btnBuyDetial"};

  const GameProductConfig* productConfig = nullptr;
};

}  // namespace Proj_Pvlo::UI
