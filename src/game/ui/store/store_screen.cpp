/*
 * Fills a store page from the product table and keeps its tabs in step with the chosen type. Awake
 * builds one tab for each type from Tabs(), then picks the first page. A tap on a tab and a
 * reopening both go through ShowStoreType, which hands over to ShowPage. The products on show sit
 * in one list, thrown away and built anew with each page.
 */
#include "game/ui/store/store_screen.h"

#include <algorithm>
#include <set>

#include "game/config/tables/item_tables.h"
#include "game/config/tables/ui_ids.h"
#include "game/progress/items/iap_control.h"

namespace Proj_Pvlo::UI {

namespace {

// A privilege is listed once, however many products grant it. The page of the VIP sells in its own way.
std::vector<const GameProductConfig*> ProductsOf(StoreType type) {
  std::vector<const GameProductConfig*> products;
  if (type == StoreType::VIPStore) return products;
  for (const auto& [id, product] : ItemTables::Instance().dicGameProduct) {
    const auto isSame = [item = product.itemId](const auto* listed) { return listed->itemId == item; };
    if (product.storeType != static_cast<int>(type)) continue;
    // The first product in the order of the table stands for its item: of two that grant item 7,
    // the second is skipped.
    if (type == StoreType::PrivilegeStore && std::any_of(products.begin(), products.end(), isSame)) continue;
    products.push_back(&product);
  }
  return products;
}

// How many smaller amounts of the same are sold.
int HeapOf(const GameProductConfig& product) {
  // A set, so equal amounts count once: with 100, 300, 300 and 500 of one item on sale, the 500
  // gets 2 and the 100 gets 0.
  std::set<int> smaller;
  for (const auto& [id, other] : ItemTables::Instance().dicGameProduct)
    if (other.itemId == product.itemId && other.itemCount < product.itemCount)
      smaller.insert(other.itemCount);
  return static_cast<int>(smaller.size());
}

}  // namespace

void StoreScreen::Awake() {
  OnTap(btnBack, AudioDefine::close, [this] { CloseSelf(); });
  OnTap(btnReBuy, AudioDefine::none, [] { IapControl::I().RequestRestore(); });
  ShowEffect(UiEffect::HallLight, imgBG);
  for (const StoreType type : Tabs()) {
    auto tab = MakeItem<StoreTypeItem>(tabPattern_.Get(), scvStoreTypeList->Content(), tabCaptions_);
    tab->SetData(type);
    tab->chosen = [this](StoreType chosen) { ShowStoreType(chosen); };
    storeTypeItems.Add(type, std::move(tab));
  }
  // Only now, since ShowStoreType ignores a type that has no tab yet.
  ShowStoreType(GetArg<StoreType>());
}

void StoreScreen::Reopened() {
  if (gameObject()) ShowStoreType(GetArg<StoreType>());
}

void StoreScreen::ShowStoreType(StoreType type) {
  // The type on show is left alone, so its products are not built again.
  if (type == nowStoreType || !storeTypeItems.ContainsKey(type)) return;
  nowStoreType = type;
  for (const auto& [tabType, tab] : storeTypeItems) tab->IsSelect(tabType == type);
  ShowPage(type);
}

void StoreScreen::RefreshStoreProduct(StoreType type, const ObjectPart& pattern, engine::SceneObject* list) {
  constexpr float kNext = 0.04f;  // seconds
  GameFrame::Dispose(storeProductItems);
  for (const GameProductConfig* product : ProductsOf(type)) {
    auto item = MakeItem<StoreProductItem>(pattern.Get(), list);
    item->SetData(*product, HeapOf(*product));
    // The size before the push sets the delay: 0, 0.04, 0.08 seconds and so on.
    item->Appear(kNext * static_cast<float>(storeProductItems.size()));
    storeProductItems.push_back(std::move(item));
  }
}

}  // namespace Proj_Pvlo::UI
