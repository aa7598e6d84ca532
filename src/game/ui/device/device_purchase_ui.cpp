/*
 * Shows one product with its name, price and picture, and reports whether the player pays. A name
 * or price that comes with the product wins over the game's own. Both buttons and Dismiss end in
 * Answer, where Leave lets only the first one through.
 */
#include "game/ui/device/device_purchase_ui.h"

#include <utility>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/tables/item_tables.h"
#include "game/progress/items/iap_control.h"
#include "game/progress/items/item_const.h"

namespace Proj_Pvlo {

namespace {

// "60 Stones"; what is held for some time has a name of its own.
std::string NameOf(const GameProductConfig& product) {
  const GameItemConfig* const item = ItemTables::Instance().dicGameItem.Find(product.itemId);
  const std::string name = GameFrame::Lang{item ? item->name : product.name}.Value();
  // Without an item row there is only the product's own name, and this test must stay before the
  // item's other fields are read.
  if (!item || item->funType == ItemKind::Subscription) return GameFrame::Lang{product.name}.Value();
  if (item->effectHours > 0)
    return name +
           ItemConst::GetTimeStrBySecond(static_cast<int>(item->effectHours * product.itemCount * 3600));
  return product.itemCount > 1 ? std::to_string(product.itemCount) + " " + name : name;
}

}  // namespace

DevicePurchaseUI::DevicePurchaseUI(sdk::DeviceProduct product, std::function<void(bool)> answer)
    : DeviceSheet(Way::Rise), product_(std::move(product)), answer_(std::move(answer)) {}

void DevicePurchaseUI::Awake() {
  ShowProduct();
  textNote->SetText(Text("Store.Info"));
  SetLabel(btnCancel.Get(), Text("Store.Cancel"));
  SetLabel(btnBuy.Get(), Text("Store.Buy"));
  btnCancel->clicked.Add(this, [this] { Answer(false); });
  btnBuy->clicked.Add(this, [this] { Answer(true); });
  DeviceSheet::Awake();
  // Comes after the base class, whose Awake writes the general name into the same tag.
  textTag->SetText(Text("Store.Name"));
}

// The device's script may name and price a product; the game's tables know the others.
void DevicePurchaseUI::ShowProduct() {
  const GameProductConfig* const known = IapControl::I().GetProductConfigByBackProductId(product_.id);
  // A product that the tables don't know goes by its id, has no price unless one came with it, and
  // keeps the template's picture.
  const std::string name = known ? NameOf(*known) : product_.id;
  textProduct->SetText(product_.name.empty() ? name : product_.name);
  const std::string price = known ? IapControl::I().LocalPrice(known->price) : "";
  textPrice->SetText(product_.price.empty() ? price : product_.price);
  if (known) GameFrame::UIExtension::SetSprite(imgProduct.Get(), known->icon, "PublicIcon");
}

void DevicePurchaseUI::Answer(bool paid) {
  if (Leave()) answer_(paid);
}

}  // namespace Proj_Pvlo
