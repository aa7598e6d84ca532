/*
 * Finds the ids of items and products by scanning the item tables, for a kind and type of item or
 * for the store and item of a video product. FirstItem and ByVideo keep no result, so each call
 * walks its table again. Product lookups, currencies without an item and prices give 0 when
 * nothing fits.
 */
#include "game/progress/player/item_lookup.h"

#include "engine/base/numbers.h"

namespace Proj_Pvlo {

namespace {

const ItemTables& Tables() {
  return ItemTables::Instance();
}

// The first item of its kind stands for all of them; the check of the tables sees to it that there is one.
int FirstItem(int funType, int itemType) {
  const auto& items = Tables().dicGameItem;
  for (const auto& [id, item] : items)
    if (item.funType == funType && item.itemType == itemType) return id;
  // Without a match the first row's id is returned, so 0 comes back only from an empty table.
  return items.empty() ? 0 : items.begin()->first;
}

int ByVideo(StoreType store, int itemId) {
  for (const auto& [id, product] : Tables().dicGameProduct) {
    if (product.storeType == static_cast<int>(store) && product.itemId == itemId &&
        product.getType == static_cast<int>(ItemGetType::Ad_Count))
      return id;
  }
  return 0;
}

}  // namespace

int ItemLookup::ItemId_Gold() {
  return FirstItem(ItemKind::Currency, 0);
}
int ItemLookup::ItemId_Stone() {
  return FirstItem(ItemKind::Currency, 1);
}
int ItemLookup::ItemId_Energy() {
  return FirstItem(ItemKind::Currency, 2);
}
int ItemLookup::ItemId_EnergyUp() {
  return FirstItem(ItemKind::Currency, 3);
}
int ItemLookup::ItemId_Exp() {
  return FirstItem(ItemKind::Currency, 4);
}
int ItemLookup::Subscribe_AdvanceVer_ItemId() {
  return FirstItem(ItemKind::Subscription, 0);
}
int ItemLookup::Subscribe_AdvanceVerFree_Id() {
  const auto products = Tables().GetProductConfigsByItemId(Subscribe_AdvanceVer_ItemId());
  return products.empty() ? 0 : products.front()->id;
}

int ItemLookup::ProductId_GoldByAD() {
  return ByVideo(StoreType::GoldStore, ItemId_Gold());
}
int ItemLookup::ProductId_StoreByAD() {
  return ByVideo(StoreType::StoneStore, ItemId_Stone());
}
int ItemLookup::ProductId_EnergyByAD() {
  return ByVideo(StoreType::EnergyStore, ItemId_Energy());
}

// The 0 for other ways to pay is a signal: PriceOf and the purse read it as "no item to take
// from".
int ItemLookup::ItemIdOf(ItemGetType currency) {
  if (currency == ItemGetType::Gold_Count) return ItemId_Gold();
  return currency == ItemGetType::Stone_Count ? ItemId_Stone() : 0;
}

int ItemLookup::PriceOf(const GameProductConfig& product) {
  const bool isCurrency = ItemIdOf(static_cast<ItemGetType>(product.getType)) != 0;
  // The price is text in the table, and text that is no number counts as 0. A price of "300" gives
  // 300 for gold, but 0 for a video.
  return isCurrency ? engine::ToNumber<int>(product.price).value_or(0) : 0;
}

}  // namespace Proj_Pvlo
