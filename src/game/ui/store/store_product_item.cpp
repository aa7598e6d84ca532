/*
 * Shows one product of the store and starts its purchase in the way its getType asks for: money,
 * an item the player holds, or a video. SetData must come before the rest, because texts, price,
 * limit and the purchase handlers all read the config it stores. Each purchase makes its product
 * anew from that config. A privilege gets a button that opens the subscription screen instead.
 */
#include "game/ui/store/store_product_item.h"

#include <algorithm>
#include <vector>

#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "framework/lang/lang_module.h"
#include "framework/lang/ui_lang.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/account/record_manager.h"
#include "game/progress/items/game_product.h"
#include "game/progress/items/iap_control.h"
#include "game/progress/items/item_const.h"
#include "game/progress/items/item_manager.h"

namespace Proj_Pvlo::UI {

namespace {

using GameFrame::UIExtension;

constexpr int kForLife = 2;  // buyLimit

bool IsPrivilege(const GameProductConfig& product) {
  return product.storeType == static_cast<int>(StoreType::PrivilegeStore);
}

// Each child draws a larger heap than the one before.
void ShowHeap(const engine::SceneObject* heaps, const std::string& icon, int heap) {
  // Counted from 0 and held at the last child: with four children, heap 1 shows child 1 and heap 6
  // shows child 3. Without children nothing is switched.
  const int shown = std::min(heap, heaps->ChildCount() - 1);
  for (int i = 0; i < heaps->ChildCount(); ++i) heaps->Child(i)->SetActive(i == shown);
  std::vector<engine::Image*> pictures;
  heaps->CollectBelow(pictures);
  for (engine::Image* picture : pictures) UIExtension::SetSprite(picture, icon, "PublicIcon");
}

void SetLabel(const GameFrame::PartBase& button, const std::string& text) {
  button.Object()->GetBelow<engine::Text>(true)->SetText(text);
}

// What was bought before is still on its way to the player: a second tap was meant for the first.
bool IsServed() {
  return !Screens::IsOpen("PublicRewardUI");
}

}  // namespace

void StoreProductItem::Awake() {
  OnTap(btnBuyCurrency, [this] { btnBuyCurrency_Click(); });
  OnTap(btnBuyMoney, [this] { btnBuyMoney_Click(); });
  OnTap(btnBuyDetial, [] { Screens::Open("Subscribe_AdvanceVerUI"); });
  OnTap(imgLockBuy, AudioDefine::none, [this] { imgAdLimitClick_Click(); });
  btnBuyAD->AddVideoPlayCallBack([this](bool isOver) { btnBuyAd_CallBack(isOver); });
  Listen(Msg::UI_RefreshStoneAdCount, [this] { StoneUI_RefreshStoneAdLimit(); });
  Listen(GameFrame::Msg::LanguageSwitched, [this] { ShowTexts(); });
}

void StoreProductItem::SetData(const GameProductConfig& config, int heap) {
  // Only the address is kept, so the config has to outlive this item or the next SetData.
  productConfig = &config;
  // A privilege isn't bought here. The -1 lies outside the valid ways checked below, so it matches
  // neither money nor video.
  const auto getType = IsPrivilege(config) ? ItemGetType{-1} : static_cast<ItemGetType>(config.getType);
  btnBuyDetial.Object()->SetActive(IsPrivilege(config));
  btnBuyMoney.Object()->SetActive(getType == ItemGetType::Purchasing);
  // An id of 0 means that this way of getting the product isn't paid with an item.
  btnBuyCurrency.Object()->SetActive(ItemLookup::ItemIdOf(getType) != 0);
  gameObject()->SetActive(true);
  // This one hides itself where no videos are offered, and the product with it.
  if (getType == ItemGetType::Ad_Count) {
    btnBuyAD->ResetVideoBtnData(config.videoBtnId);
    btnBuyAD.Object()->SetActive(true);
    // Has to be read after the button was switched on, since it shows whether the button stayed
    // on.
    gameObject()->SetActive(btnBuyAD.Object()->ActiveSelf());
  }
  // Tests the value from the table, not the -1 put in for privileges. A wrong value is only
  // logged; the rest is still filled in.
  if (config.getType < 0 || config.getType > static_cast<int>(ItemGetType::Purchasing))
    GameFrame::CLog::Error(
        GameFrame::Utility::Text::Format("商品id: {0} 的获得方式 {1} 错误", config.id, config.getType));
  if (!config.icon.empty()) ShowHeap(objProductIcon.Get(), config.icon, heap);
  ShowTexts();
}

void StoreProductItem::Appear(float delay) {
  constexpr float kSeconds = 0.25f, kFrom = 0.9f;
  auto* const group = gameObject()->GetOrAdd<engine::CanvasGroup>();
  // OutBack runs past 1 before it settles. The scale follows it, so a share of 1.1 gives 0.9 + 0.1
  // * 1.1 = 1.01, while the alpha is held at 1.
  const auto show = [this, group](float share) {
    group->alpha = std::min(share, 1.f);
    gameObject()->SetLocalScale(kFrom + (1 - kFrom) * share);
  };
  // Applied at once, because with a delay the item would stand there in full until the animation
  // starts.
  show(0);
  engine::Animate(this, kSeconds, show, engine::Ease::OutBack).SetDelay(delay);
}

void StoreProductItem::ShowTexts() {
  const auto& texts = *GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>();
  // The screen of a privilege lists its products; here it stands for all of them.
  const GameItemConfig& item = ItemTables::Instance().dicGameItem.At(productConfig->itemId);
  const bool isPrivilege = IsPrivilege(*productConfig);
  textProductName->SetText(isPrivilege ? texts.Get(item.name) : ItemConst::ProductName(*productConfig));
  const std::string& detail = isPrivilege ? item.detail : productConfig->detail;
  textProductDetail->SetKey(detail);
  textProductDetail->Object()->SetActive(!detail.empty());
  ShowPrice();
  StoneUI_RefreshStoneAdLimit();
}

void StoreProductItem::ShowPrice() {
  const auto getType = static_cast<ItemGetType>(productConfig->getType);
  // The price field serves two ways: for money it goes through LocalPrice, for an item it is shown
  // as it stands beside that item's icon. A video has no price to show.
  if (getType == ItemGetType::Purchasing) {
    SetLabel(btnBuyMoney, IapControl::I().LocalPrice(productConfig->price));
  } else if (getType != ItemGetType::Ad_Count) {
    SetLabel(btnBuyCurrency, productConfig->price);
    UIExtension::SetSprite(imgBuyCurrencyIcon.Get(), ItemConst::IconOf(getType), "PublicIcon");
  }
}

void StoreProductItem::StoneUI_RefreshStoneAdLimit() {
  const bool isLimited = productConfig->buyLimit != 0 && !IsPrivilege(*productConfig);
  const bool isForLife = productConfig->buyLimit == kForLife;
  // Without a limit the 1 merely keeps the lock off. With one, 3 left shows 3 and no lock, while 0
  // or less shows 0 and the lock.
  const int left = isLimited ? Data<Item::ItemManager>().GetProductLastBuyCount(productConfig->id) : 1;
  objLockBuy->SetActive(isLimited);
  SetLabel(objLockBuy, GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>()->GetFormat(
                           isForLife ? "Store.getLimit.forever" : "Store.getLimit.day", std::max(left, 0)));
  imgLockBuy->SetActive(left < 1);
  UIExtension::SetSprite(imgLockIcon.Get(), isForLife ? "icon_tick" : "icon_clock", "PublicIcon");
}

void StoreProductItem::imgAdLimitClick_Click() {
  // The lock shows only when nothing is left, so a limit for life means sold out; other limits get
  // the daily text.
  Screens::Tell(productConfig->buyLimit == kForLife ? "Tip.SoldOut" : "Tip.DaliyAdStone");
}

std::shared_ptr<GameProductBase> StoreProductItem::Product() const {
  // The result may be null, so each purchase handler tests it before use.
  return ItemConst::GetProduct(*productConfig, 1);
}

void StoreProductItem::btnBuyCurrency_Click() {
  const auto product = Product();
  // Tested from left to right: without a product, or with the reward screen open, CheckBuy isn't
  // even asked.
  if (product && IsServed() && product->CheckBuy()) product->BuyAndUse();
}

void StoreProductItem::btnBuyMoney_Click() {
  if (const auto product = Product()) product->Buy();
}

void StoreProductItem::btnBuyAd_CallBack(bool isOver) {
  // If the video wasn't seen to its end no product is made, and the null then stops the purchase
  // below.
  const auto product = isOver ? Product() : nullptr;
  if (product) product->BuyAndUse();
}

}  // namespace Proj_Pvlo::UI
