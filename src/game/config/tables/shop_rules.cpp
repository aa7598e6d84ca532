/*
 * Checks items, products, skins, profile and a few settings against what the game's code relies
 * on. CheckShop runs the groups in turn, and they report through Row::Need into one shared list of
 * faults, going on after a broken rule so that one run can show several. Tables refer to each
 * other by id, so many rules first look up the other row and treat a missing one as a fault. A
 * rule about a whole table is reported on its first row, which is why these tables must not be
 * empty.
 */
#include <algorithm>
#include <cctype>

#include "game/config/tables/game_define.h"
#include "game/config/tables/item_tables.h"
#include "game/config/tables/system_tables.h"
#include "game/config/tables/table_rules.h"

namespace Proj_Pvlo::TableRules {

namespace {

// Accepts at most nine digits, so the value fits a 32-bit int: "999999999" passes, while ten
// digits, a sign, a space or a decimal point fail. The letter is taken as unsigned char because
// isdigit isn't defined for negative values.
bool IsWholeNumber(const std::string& text) {
  return !text.empty() && text.size() < 10 &&
         std::all_of(text.begin(), text.end(), [](unsigned char letter) { return std::isdigit(letter); });
}

// The game takes the first item of a kind; without one it would pay another.
void CheckItems(const ItemTables& tables, Faults& faults) {
  const int firstId = tables.dicGameItem.begin()->first;
  // Counts instead of stopping at the first match, since two items of a kind are as wrong as none.
  const auto needOne = [&](int funType, int itemType) {
    const auto count =
        std::count_if(tables.dicGameItem.begin(), tables.dicGameItem.end(), [&](const auto& entry) {
          return entry.second.funType == funType && entry.second.itemType == itemType;
        });
    Row{faults, "GameItemConfig", firstId}.Need(
        count == 1, "itemType",
        "there must be one item of the kind " + std::to_string(funType) + "/" + std::to_string(itemType));
  };
  // Covers the item types 0 to 4; another currency needs a higher bound here.
  for (int currency = 0; currency < 5; ++currency) needOne(ItemKind::Currency, currency);
  needOne(ItemKind::Subscription, 0);
  // Goes over all rows of these two kinds, also those whose itemType isn't asked for above.
  for (const auto& [id, item] : tables.dicGameItem)
    if (item.funType == ItemKind::Currency || item.funType == ItemKind::Subscription)
      Row{faults, "GameItemConfig", id}.Need(item.isSave, "isSave", "it would be lost at every start");
  for (const auto& [id, reward] : tables.dicGameReward) {
    const Row row{faults, "GameRewardConfig", id};
    row.Need(reward.weight > 0, "weight", "it must be above 0");
    // Equal bounds are allowed and give a fixed count.
    row.Need(reward.itemCountMin <= reward.itemCountMax, "itemCountMin", "it lies above itemCountMax");
    // Null when no item has this id; the rule below then fails without touching it.
    const GameItemConfig* const item = tables.dicGameItem.Find(reward.itemId);
    row.Need(item && item->funType == ItemKind::Currency, "itemId", "a parcel holds currencies only");
  }
}

// The meaning of price depends on getType: an amount for 1 and 2, and for 3 a key into
// ProductChannelConfig.
void CheckProduct(const ItemTables& tables, Faults& faults, const GameProductConfig& product) {
  const Row row{faults, "GameProductConfig", product.id};
  const GameItemConfig* const item = tables.dicGameItem.Find(product.itemId);
  // Compares by order, so the kinds that can be sold must keep values up to that of Package.
  row.Need(item && item->funType <= ItemKind::Package, "itemId", "such an item can't be sold");
  row.Need(!product.price.empty(), "price", "videos cost \"0\"");
  row.Need(product.getType >= 0 && product.getType <= 3, "getType", "there is no such way to pay");
  // "600" passes here, "6.00" doesn't.
  if (product.getType == 1 || product.getType == 2)
    row.Need(IsWholeNumber(product.price), "price", "it must be a whole number");
  if (product.getType != 3) return;
  const auto& channels = tables.dicProductChannel;
  // Key and product must match in the same row; the key of another product isn't enough.
  row.Need(std::any_of(channels.begin(), channels.end(),
                       [&](const auto& entry) {
                         return entry.second.productGameKey == product.price &&
                                entry.second.productId == product.id;
                       }),
           "price", "no row of ProductChannelConfig sells it by this key");
}

void CheckProducts(const ItemTables& tables, Faults& faults) {
  const auto& products = tables.dicGameProduct;
  for (const auto& [id, product] : products) CheckProduct(tables, faults, product);
  // Passes when at least one product, together with its item, satisfies isOne. Products with an
  // unknown item are skipped, as CheckProduct has already reported them.
  const auto need = [&](const char* why, auto isOne) {
    Row{faults, "GameProductConfig", products.begin()->first}.Need(
        std::any_of(products.begin(), products.end(),
                    [&](const auto& entry) {
                      const GameItemConfig* const item = tables.dicGameItem.Find(entry.second.itemId);
                      return item && isOne(entry.second, *item);
                    }),
        "getType", why);
  };
  // By video, each in the store of its own currency.
  for (const auto& [store, currency] : {std::pair(0, 0), std::pair(1, 1), std::pair(4, 2)}) {
    // Store and currency numbers needn't be equal: the last pair asks for currency 2 in store 4,
    // so a video product for it in store 2 wouldn't count.
    need("gold, stones and energy each need a product for a video",
         [&](const auto& product, const auto& item) {
           return product.storeType == store && product.getType == 0 && item.funType == ItemKind::Currency &&
                  item.itemType == currency;
         });
  }
  need("the subscription needs a product for money", [](const auto& product, const auto& item) {
    return item.funType == ItemKind::Subscription && product.getType == 3;
  });
  // These ids are fixed in code, so the rows can't be renumbered in the table alone. The fault
  // names the absent id itself.
  for (const int id : {100500, 100501, 100502})
    Row{faults, "GameProductConfig", id}.Need(products.ContainsKey(id), "id", "the VIP screens need it");
}

void CheckSkins(const ItemTables& tables, Faults& faults) {
  NeedConsecutive(faults, "SkinSceneConfig", tables.dicSkinScene);
  for (const auto& [id, skin] : tables.dicSkinScene) {
    const std::string& name = skin.sceneAnimaClass;
    constexpr std::string_view prefix = "LevelPlay_SceneAnima_Skin";
    // Exactly one digit from 1 to 9 may follow the prefix: "LevelPlay_SceneAnima_Skin3" passes, an
    // ending of "Skin0" or "Skin10" doesn't. The length is tested before back() is read, so an
    // empty name is no problem.
    Row{faults, "SkinSceneConfig", id}.Need(name.starts_with(prefix) && name.size() == prefix.size() + 1 &&
                                                name.back() >= '1' && name.back() <= '9',
                                            "sceneAnimaClass", "there is no such animation");
  }
  // First in the order of the file, which the rule on consecutive ids expects to be row 1.
  const auto& [firstId, first] = *tables.dicSkinScene.begin();
  Row{faults, "SkinSceneConfig", firstId}.Need(first.unlockType == 0, "unlockType",
                                               "the first skin must be free");
}

void CheckProfile(const ItemTables& tables, Faults& faults) {
  NeedConsecutive(faults, "UserLevelConfig", tables.dicUserLevel);
  for (const auto& [id, level] : tables.dicUserLevel)
    Row{faults, "UserLevelConfig", id}.Need(level.upgradeExp > 0, "upgradeExp", "it must be above 0");
  // Generic because the two tables have different row types that share only the column isFree.
  const auto needFree = [&faults](const char* name, const auto& table) {
    Row{faults, name, table.begin()->first}.Need(
        std::any_of(table.begin(), table.end(), [](const auto& entry) { return entry.second.isFree; }),
        "isFree", "new players need a free one");
  };
  needFree("UserIconConfig", tables.dicUserIcon);
  needFree("UserIconFrameConfig", tables.dicUserIconFrame);
}

}  // namespace

void CheckShop(const ItemTables& tables, const SettingConfig& setting, Faults& faults) {
  CheckItems(tables, faults);
  CheckProducts(tables, faults);
  CheckSkins(tables, faults);
  CheckProfile(tables, faults);
  const Row row{faults, "SettingConfig", setting.id};
  row.Need(setting.Energy_Recover_MM > 0, "Energy_Recover_MM", "it must be above 0");
  // Both ends are allowed, so 4 and 36 pass.
  row.Need(setting.UserInfo_NameMax >= 4 && setting.UserInfo_NameMax <= 36, "UserInfo_NameMax",
           "it must lie between 4 and 36");
  // A column left at 0 is looked up like any other id, so it fails unless an item 0 exists and is
  // a currency.
  const GameItemConfig* const repeated = tables.dicGameItem.Find(setting.RepeatReward_AddItemId);
  row.Need(repeated && repeated->funType == ItemKind::Currency, "RepeatReward_AddItemId",
           "there is no such currency");
}

}  // namespace Proj_Pvlo::TableRules
