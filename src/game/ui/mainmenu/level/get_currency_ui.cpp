/*
 * Helps a player who is short of a currency to a video or to the store. The StoreType given on
 * opening decides in Refresh which product, texts and icon are used; ShowCurrency then leaves one
 * video button on and brings the limit up to date. A video watched to the end leads to
 * ADGetCurrency, which buys and uses the product. lackProductId carries the choice from Refresh to
 * the display of the limit.
 */
#include "game/ui/mainmenu/level/get_currency_ui.h"

#include <string>
#include <vector>

#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/items/game_product.h"
#include "game/progress/items/item_const.h"
#include "game/progress/items/item_manager.h"
#include "game/progress/player/player_control.h"
#include "game/ui/common/ui_control.h"

namespace Proj_Pvlo::UI {

namespace {

const GameFrame::LangModule& Texts() {
  return *GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
}

}  // namespace

void GetCurrencyUI::Awake() {
  // Read first, as both Refresh and the store button go by it.
  storeType = GetArg<StoreType>();
  Keep(UIControl::I().HoldTopUserInfoUI(true));  // who is short sees what is there
  OnTap(btnGoStore, AudioDefine::none, [this] { btnGoStore_Click(); });
  Listen(Msg::UI_RefreshStoneAdCount, [this] { GetCurrencyUI_RefreshStoneAdLimit(); });
}

void GetCurrencyUI::OpenLater() {
  OnTap(imgBack, AudioDefine::close, [this] { CloseSelf(); });
  OnTap(btnClose, AudioDefine::close, [this] { CloseSelf(); });
  OnTap(imgAdLimitClick, AudioDefine::none, [] { Screens::Tell("Tip.DaliyAdStone"); });
  // Each button keeps its own product id by value, so the reward doesn't depend on lackProductId.
  // A video that isn't over gives nothing.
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
  // Any other StoreType matches no branch and leaves texts, buttons and lackProductId untouched.
  if (storeType == StoreType::GoldStore) {
    lackProductId = ItemConst::ProductId_GoldByAD();
    ShowCurrency(btnAdGold, ItemConst::lang_gold(), ItemConst::icon_gold());
  } else if (storeType == StoreType::StoneStore) {
    lackProductId = ItemConst::ProductId_StoreByAD();
    ShowCurrency(btnAdStone, ItemConst::lang_stone(), ItemConst::icon_stone());
  } else if (storeType == StoreType::EnergyStore) {
    lackProductId = ItemConst::ProductId_EnergyByAD();
    // Energy takes its icon from the item table, where the row may be missing, unlike the other
    // two.
    const GameItemConfig* energy = ItemTables::Instance().GetItemConfigById(ItemConst::ItemId_Energy());
    ShowCurrency(btnAdEnergy, ItemConst::lang_energy(), energy ? energy->icon : "");
  }
}

void GetCurrencyUI::ShowCurrency(VideoButton& button, const std::string& name, const std::string& icon) {
  textDetail->SetText(Texts().GetFormat("GetCurrencyUI.Need", name));
  btnGoStore.Object()->GetBelow<engine::Text>(true)->SetText(Texts().GetFormat("GetCurrencyUI.Buy", name));
  button.Object()->GetBelow<engine::Text>(true)->SetText(Texts().GetFormat("GetCurrency.GetAD", name));
  // Compares addresses, so the button passed in has to be one of these three members.
  for (VideoButton* one : {&btnAdGold, &btnAdStone, &btnAdEnergy}) one->Object()->SetActive(one == &button);
  std::vector<engine::Image*> coins;
  objCurrency->CollectBelow(coins);
  // Every image below objCurrency gets the same icon, however many there are.
  for (engine::Image* coin : coins) GameFrame::UIExtension::SetSprite(coin, icon, "PublicIcon");
  // Has to follow the switching of the buttons, because the limit looks at which of them are
  // active.
  GetCurrencyUI_RefreshStoneAdLimit();
}

void GetCurrencyUI::GetCurrencyUI_RefreshStoneAdLimit() {
  const GameProductConfig* product = ItemTables::Instance().dicGameProduct.Find(lackProductId);
  // The buttons hide themselves where no videos are offered.
  const bool hasVideo = btnAdGold.Object()->ActiveSelf() || btnAdStone.Object()->ActiveSelf() ||
                        btnAdEnergy.Object()->ActiveSelf();
  const bool isLimited = hasVideo && product && product->buyLimit != 0;
  // A buyLimit of 0 means no limit, and 1 then stands in for the count to keep imgAdLimitClick
  // off. With a limit, 3 left shows 3 and leaves it off, while 0 left turns it on, and a tap on it
  // explains why.
  const int left = isLimited ? Data<Item::ItemManager>().GetProductLastBuyCount(lackProductId) : 1;
  textLastLimitCount.Object()->Parent()->SetActive(isLimited);
  textLastLimitCount->SetText(std::to_string(left));
  imgAdLimitClick->SetActive(left < 1);
}

void GetCurrencyUI::ADGetCurrency(int productId) {
  const GameProductConfig* config = ItemTables::Instance().dicGameProduct.Find(productId);
  // An unknown id, or a row for which GetProduct gives null, ends here without a purchase.
  const auto product = config ? ItemConst::GetProduct(*config, 1) : nullptr;
  if (product) product->BuyAndUse();
}

void GetCurrencyUI::btnGoStore_Click() {
  // Opens the store at the same currency this screen was opened for.
  Player::PlayerControl::I().ShowStoreType(storeType);
  CloseSelf();
}

}  // namespace Proj_Pvlo::UI
