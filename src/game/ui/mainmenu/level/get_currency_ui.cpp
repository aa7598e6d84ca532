#include "game/ui/mainmenu/level/get_currency_ui.h"

#include <string>
#include <vector>

#include "framework/core/events/msg_dispatcher.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/config_mgr.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/items/game_product.h"
#include "game/progress/items/item_const.h"
#include "game/progress/items/item_manager.h"
#include "game/ui/common/models.h"
#include "game/ui/common/tap.h"
#include "game/ui/common/ui_control.h"
#include "sdk/core/sdk_tool_manager.h"

namespace Proj_Pvlo::UI {

namespace {

const GameFrame::LangModule& Texts() {
  return *GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
}

}  // namespace

GetCurrencyUI::GetCurrencyUI() {
  UINode = GameFrame::EUINode::UIPopup;
  OpenAnim = GameFrame::EUIAnim::FadeIn;
  CloseAnim = GameFrame::EUIAnim::FadeOut;
}

void GetCurrencyUI::Awake() {
  storeType = GetArg<StoreType>();
}

void GetCurrencyUI::OpenLater() {
  BaseUI::OpenLater();
  AddTap(imgBack.Get(), this, [this] { Leave(); });
  btnClose->clicked.Add(this, [this] { Leave(); });
  AddTap(imgAdLimitClick.Get(), this,
         [] { KRMSDK::SDKToolManager::Instance().ShowToast(Texts().Get("Tip.DaliyAdStone")); });
  const auto pays = [this](VideoButton& button, int productId) {
    button->AddVideoPlayCallBack([this, productId](bool isOver) {
      if (isOver) ADGetCurrency(productId);
    });
  };
  pays(btnAdGold, ItemConst::ProductId_GoldByAD());
  pays(btnAdStone, ItemConst::ProductId_StoreByAD());
  pays(btnAdEnergy, ItemConst::ProductId_EnergyByAD());
}

void GetCurrencyUI::Refresh() {
  btnGoStore->clicked.Clear();
  btnGoStore->clicked.Add(this, [this] { btnGoStore_Click(); });
  if (storeType == StoreType::GoldStore) {
    lackProductId = ItemConst::ProductId_GoldByAD();
    ShowCurrency(btnAdGold, ItemConst::lang_gold(), ItemConst::icon_gold());
  } else if (storeType == StoreType::StoneStore) {
    lackProductId = ItemConst::ProductId_StoreByAD();
    ShowCurrency(btnAdStone, ItemConst::lang_stone(), ItemConst::icon_stone());
  } else if (storeType == StoreType::EnergyStore) {
    lackProductId = ItemConst::ProductId_EnergyByAD();
    const GameItemConfig* energy = ConfigMgr::Instance().GetItemConfigById(ItemConst::ItemId_Energy());
    ShowCurrency(btnAdEnergy, ItemConst::lang_energy(), energy ? energy->icon : "");
  }
}

void GetCurrencyUI::ShowCurrency(VideoButton& button, const std::string& name, const std::string& icon) {
  textDetail->SetText(Texts().GetFormat("GetCurrencyUI.Need", name));
  btnGoStore.Object()->GetBelow<engine::Text>(true)->SetText(Texts().GetFormat("GetCurrencyUI.Buy", name));
  button.Object()->GetBelow<engine::Text>(true)->SetText(Texts().GetFormat("GetCurrency.GetAD", name));
  for (VideoButton* one : {&btnAdGold, &btnAdStone, &btnAdEnergy}) one->Object()->SetActive(one == &button);
  std::vector<engine::Image*> coins;
  objCurrency->CollectBelow(coins);
  for (engine::Image* coin : coins) GameFrame::UIExtension::SetSprite(coin, icon, "PublicIcon");
  // The button has hidden itself where no videos are offered.
  ShowLimit(button.Object()->ActiveSelf());
}

void GetCurrencyUI::ShowLimit(bool hasVideo) {
  const GameProductConfig* product = ConfigMgr::Instance().dicGameProduct.Find(lackProductId);
  const bool isLimited = hasVideo && product && product->buyLimit != 0;
  textLastLimitCount.Object()->Parent()->SetActive(isLimited);
  imgAdLimitClick->SetActive(false);
  if (!isLimited) return;
  GetCurrencyUI_RefreshStoneAdLimit();
  limit_ = GameFrame::MsgDispatcher::Subscribe(
      "UI_RefreshStoneAdCount", [this](const GameFrame::MsgArgs&) { GetCurrencyUI_RefreshStoneAdLimit(); });
}

void GetCurrencyUI::GetCurrencyUI_RefreshStoneAdLimit() {
  const int left = Model<Item::ItemManager>().GetProductLastBuyCount(lackProductId);
  imgAdLimitClick->SetActive(left < 1);
  textLastLimitCount->SetText(std::to_string(left));
}

void GetCurrencyUI::ADGetCurrency(int productId) {
  const GameProductConfig* config = ConfigMgr::Instance().dicGameProduct.Find(productId);
  const auto product = config ? ItemConst::GetProduct(*config, 1) : nullptr;
  if (product) product->BuyAndUse();
}

void GetCurrencyUI::btnGoStore_Click() {
  if (Screens::OpenStore(storeType)) CloseSelf();
}

void GetCurrencyUI::Leave() {
  PlaySound(GameFrame::AudioDefine::close);
  CloseSelf();
}

void GetCurrencyUI::CloseBefore() {
  BaseUI::CloseBefore();
  for (VideoButton* button : {&btnAdGold, &btnAdStone, &btnAdEnergy})
    if (*button) (*button)->clicked.Clear();
}

void GetCurrencyUI::Dispose() {
  limit_.End();
  BaseUI::Dispose();
}

}  // namespace Proj_Pvlo::UI
