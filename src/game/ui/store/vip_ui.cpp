/*
 * Fills the benefit rows of the store and runs the two VIP popups. A buy button in the store opens
 * VIPTipUI with a product id; that id picks the text and, on commit, the product to buy.
 */
#include "game/ui/store/vip_ui.h"

#include "framework/ui/ui_extension.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/items/game_product.h"
#include "game/progress/items/item_const.h"
#include "sdk/core/sdk_extension.h"

namespace Proj_Pvlo::UI {

using KRMSDK::SDKExtension;
using KRMSDK::SDKOpenFunction;

void VIPInfoItem::SetData(int vipId) {
  const VIPConfig& benefit = ItemTables::Instance().dicVIP.At(vipId);
  textTitle->SetKey(benefit.title);
  textDes->SetKey(benefit.des);
  GameFrame::UIExtension::SetSprite(imgIcon.Get(), benefit.icon, "VIP");
  // Signs are white; things have colours of their own.
  if (benefit.icon.starts_with("icon_")) imgIcon->SetColor(engine::Color::Hex("FFCF6B"));
  gameObject()->SetActive(true);
}

void VIPTipUI::Awake() {
  productId = GetArg<int>();
  // Any product other than the one day gets the text for a month.
  textInfo->SetKey(productId == ItemLookup::ProductId_VIP_1Day ? "VIP.tip.des.day" : "VIP.tip.des.month");
  OnTap(btnCommit, [this] { btnCommit_Click(); });
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowPolicy, btnPivacy.Get());
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowUserProtocol, btnUserDeal.Get());
  OnTap(btnBack, AudioDefine::close, [this] { CloseSelf(); });
}

void VIPTipUI::btnCommit_Click() {
  // GetProduct may give nothing; then there is no purchase, and the popup closes all the same.
  if (const auto product = ItemConst::GetProduct(ItemTables::Instance().dicGameProduct.At(productId), 1))
    product->Buy();
  CloseSelf();
}

void VIPINfoUI::Awake() {
  OnTap(btnClose, AudioDefine::close, [this] { CloseSelf(); });
}

}  // namespace Proj_Pvlo::UI
