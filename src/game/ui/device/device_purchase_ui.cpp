#include "game/ui/device/device_purchase_ui.h"

#include <utility>

#include "framework/core/modules/game_frame_entry.h"
#include "framework/lang/lang_module.h"
#include "framework/ui/ui_extension.h"
#include "game/config/tables/item_tables.h"

namespace Proj_Pvlo {

namespace {

// The store's id of a product begins with the game's key for it.
bool IsOf(const std::string& id, const std::string& key) {
  return !key.empty() && id.starts_with(key) && (id.size() == key.size() || id[key.size()] == '.');
}

const GameProductConfig* ProductOf(const std::string& id) {
  for (const auto& [number, product] : ItemTables::Instance().dicGameProduct)
    if (IsOf(id, product.price)) return &product;
  return nullptr;
}

std::string PriceOf(const std::string& id) {
  for (const auto& [number, product] : ItemTables::Instance().dicProductChannel)
    if (IsOf(id, product.productGameKey)) return GameFrame::Lang{product.price}.Value();
  return {};
}

// "60 Stones"
std::string NameOf(const GameProductConfig& product) {
  const GameItemConfig* item = ItemTables::Instance().dicGameItem.Find(product.itemId);
  const std::string name = GameFrame::Lang{item ? item->name : product.name}.Value();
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
  textTag->SetText(Text("Store.Name"));
}

// The device's script may name and price a product; the game's tables know the others.
void DevicePurchaseUI::ShowProduct() {
  const GameProductConfig* known = ProductOf(product_.id);
  const bool named = !product_.name.empty() && product_.name != product_.id;
  textProduct->SetText(known && !named ? NameOf(*known) : product_.name);
  textPrice->SetText(product_.price.empty() ? PriceOf(product_.id) : product_.price);
  if (known) GameFrame::UIExtension::SetSprite(imgProduct.Get(), known->icon, "PublicIcon");
}

void DevicePurchaseUI::Answer(bool paid) {
  if (Leave()) answer_(paid);
}

}  // namespace Proj_Pvlo
