/*
 * Lists the offers of one subscription, lets the player pick one and buy it, and counts down the
 * time left while it runs. Subscribe_AdvanceVerUI_RefreshSubInfo reads into isSub whether it runs,
 * and the button, the countdown and the purchase go by that flag. The pick is kept as a product
 * id, which SelectSubItem sets and btnStartSub_Click looks up again in the product table.
 */
#include "game/ui/subscribe/subscribe_advance_ver_ui.h"

#include <string>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/time/time_helper.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/shared/screens.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/account/player_messages.h"
#include "game/progress/items/game_product.h"
#include "game/progress/items/iap_control.h"
#include "game/progress/items/item_const.h"
#include "game/progress/player/iap_manager.h"
#include "game/progress/player/player_manager.h"
#include "sdk/core/sdk_tool_manager.h"

namespace Proj_Pvlo::UI {

namespace {

// The f makes these float divisions: 146 / 255.f is about 0.57, where whole numbers would give 0.
constexpr engine::Color kNormalText{146 / 255.f, 172 / 255.f, 1}, kSelectedText{231 / 255.f, 237 / 255.f, 1};
constexpr float kNormalSize = 1, kSelectedSize = 1.1f;
constexpr int kDay = 24 * 3600;

// "29 d 23 h", on the last day "05:07:12".
std::string TimeText(int seconds) {
  // Below 86400 seconds the clock form is used: 18432 is 5 hours, 7 minutes and 12 seconds.
  if (seconds < kDay) return GameFrame::TimeHelper::ToHHMMSS(seconds);
  const std::string text = ItemConst::GetTimeStrBySecond(seconds);
  // Cuts leading spaces. The text must hold something else, for substr throws when
  // find_first_not_of finds nothing.
  return text.substr(text.find_first_not_of(' '));
}

}  // namespace

void Subscribe_AdvanceVer_Item::Awake() {
  // The key ends in the product id, so product 12 needs a text under Subscribe_AdvanceVer.time.12.
  textTime->SetKey("Subscribe_AdvanceVer.time." + std::to_string(ProductConfig.id));
  textTip->SetKey(ProductConfig.detail);
  const ProductChannelConfig* const sold = IapControl::I().GetProductChannel(ProductConfig.price);
  textPrice->SetKey(sold ? sold->price : "");
  OnTap(objClick, [this] { chosen(); });
  gameObject()->SetActive(true);
}

void Subscribe_AdvanceVer_Item::IsSelect(bool isSelect) {
  imgSelect->SetActive(isSelect);
  for (engine::Text* text : {textTime.Get(), textTip.Get(), textPrice.Get()}) {
    text->SetColor(isSelect ? kSelectedText : kNormalText);
    text->Object()->SetLocalScale(isSelect ? kSelectedSize : kNormalSize);
  }
}

void Subscribe_AdvanceVerUI::Awake() {
  Listen(Msg::Subscribe_AdvanceVerUI_RefreshSubInfo, [this] { Subscribe_AdvanceVerUI_RefreshSubInfo(); });
  OnTap(btnBack, AudioDefine::close, [this] { CloseSelf(); });
  OnTap(btnReBuy, [] { IapControl::I().RequestRestore(); });
  OnTap(btnStartSub, [this] { btnStartSub_Click(); });
  OnTap(btnPivacy, [] { KRMSDK::SDKToolManager::Instance().GotoPrivacyPolicyStatic(); });
  OnTap(btnUserDeal, [] { KRMSDK::SDKToolManager::Instance().GotoTermsServiceStatic(); });
  // Comes before the choice below, which needs isSub; InitSub does too, since SelectSubItem marks
  // only items that exist.
  Subscribe_AdvanceVerUI_RefreshSubInfo();
  InitSub();
  const std::string& sold = Data<IapManager>().userData.subscribedProduct;
  // The running offer is chosen if the stored product is known; otherwise, or without a
  // subscription, the default one.
  const auto* const running = isSub ? IapControl::I().GetProductConfigByBackProductId(sold) : nullptr;
  SelectSubItem(running ? running->id : ItemConst::Subscribe_AdvanceVerFree_Id());
  engine::StartRoutine(this, FollowTime(this));
}

void Subscribe_AdvanceVerUI::InitSub() {
  const int subscription = ItemConst::Subscribe_AdvanceVer_ItemId();
  for (const GameProductConfig* offer : ItemTables::Instance().GetProductConfigsByItemId(subscription)) {
    const auto item = MakeItem<Subscribe_AdvanceVer_Item>(itemPattern_.Get(), objSubsList.Get(), *offer);
    // The id is copied into the callback, since the loop variable offer is gone by the time of a
    // tap.
    item->chosen = [this, id = offer->id] { SelectSubItem(id); };
    subAdvanceVerItems.push_back(item);
  }
}

void Subscribe_AdvanceVerUI::SelectSubItem(int productId) {
  nowSelectItemId = productId;
  for (const auto& item : subAdvanceVerItems) item->IsSelect(item->ProductConfig.id == productId);
}

void Subscribe_AdvanceVerUI::Subscribe_AdvanceVerUI_RefreshSubInfo() {
  isSub = Data<IapManager>().GetSubscribe_AdvanceVer_Used();
  textStartSub->SetKey(isSub ? "Subscribe.AdvanceVer.InSub" : "Subscribe_AdvanceVer.Start");
  GameFrame::UIExtension::SetGray(btnStartSub.Object(), isSub);
  ShowTime();
}

engine::Routine Subscribe_AdvanceVerUI::FollowTime(Subscribe_AdvanceVerUI* self) {
  while (true) {
    // Waits first, as the refresh in Awake has already shown the time.
    co_await engine::RealSeconds(1);
    if (self->isSub) self->ShowTime();
  }
}

void Subscribe_AdvanceVerUI::ShowTime() {
  const int subscription = ItemConst::Subscribe_AdvanceVer_ItemId();
  // The player's entry for the subscription is looked up only while it runs.
  if (isSub)
    textRenews->SetText(GameFrame::GameFrameEntry::GetModule<GameFrame::LangModule>()->GetFormat(
        "NormalUI.LastTime",
        TimeText(Data<Player::PlayerManager>().playerItemDatas.At(subscription).holdTime)));
  else
    textRenews->SetKey("Subscribe_AdvanceVer.Renews");
}

void Subscribe_AdvanceVerUI::btnStartSub_Click() {
  // Stops a second purchase while the subscription runs, whatever the button looks like.
  if (isSub) return Screens::Tell("Subscribe.AdvanceVer.InSub");
  const GameProductConfig& offer = ItemTables::Instance().dicGameProduct.At(nowSelectItemId);
  if (const auto product = ItemConst::GetProduct(offer, 1)) product->Buy();
}

}  // namespace Proj_Pvlo::UI
