// Products are bought, items granted.
#include "game/config/tables/item_tables.h"
#include "game/progress/items/game_product.h"
#include "game/progress/items/item_const.h"
#include "game/progress/items/item_kinds.h"
#include "player_fixture.h"

using namespace Proj_Pvlo;

namespace {

std::shared_ptr<GameProductBase> Product(int id, int count = 1) {
  return ItemConst::GetProduct(ItemTables::Instance().dicGameProduct.At(id), count);
}

}  // namespace

// Buying has separate steps: CheckBuy asks, Buy takes the price, and Use on the item gives what
// was bought. The cap costs 20 of 50 stones. The 30 left would pay for another, so the last
// refusal comes from the limit on purchases and not from the purse.
TEST_F(PlayerTest, AProductIsPaidThenGiven) {
  const auto cap = Product(101);
  ASSERT_TRUE(cap->CheckBuy());
  cap->Buy();
  EXPECT_EQ(Player().PlayerEnergyUp(), 0) << "buying only pays";
  cap->GameItem->Use();
  EXPECT_EQ(Player().PlayerStone(), 30);
  EXPECT_EQ(Player().PlayerEnergyUp(), 5);
  EXPECT_FALSE(cap->CheckBuy()) << "once for life";
}

TEST_F(PlayerTest, WhoIsShortIsLedToTheStore) {
  EXPECT_FALSE(Product(102)->CheckBuy()) << "a helper without a level";
  EXPECT_FALSE(Asked("GetCurrencyUI"));
  // A helper is sold only while a level wants it. Before this hook is set the refusal opens no
  // store, since more gold would not help.
  LevelItem::isWanted = [](int productId) { return productId == 102; };
  EXPECT_TRUE(Product(102)->CheckBuy());
  // One helper costs 30 gold, so three fit into the 100 at hand and four, at 120, do not.
  EXPECT_FALSE(Product(102, 4)->CheckBuy());
  EXPECT_TRUE(Asked("GetCurrencyUI"));
  EXPECT_FALSE(Product(103)->CheckBuy()) << "without a price nothing is sold";
  EXPECT_TRUE(control.CheckProductsCost({{102, 3}}, ItemGetType::Gold_Count, true));
  // Only the products priced in the asked currency are summed: 120 gold are too many, while the
  // single product for stones costs 20 of 50.
  EXPECT_FALSE(control.CheckProductsCost({{102, 4}, {101, 1}}, ItemGetType::Gold_Count, false));
  EXPECT_TRUE(control.CheckProductsCost({{102, 4}, {101, 1}}, ItemGetType::Stone_Count, false));
}

TEST_F(PlayerTest, ThePursePaysOnceAndTellsWhy) {
  using testing::HasSubstr;
  EXPECT_TRUE(control.Pay(ItemGetType::Gold_Count, 70, {"shop", "music", "3"}));
  EXPECT_THAT(Reported("item_cost"), HasSubstr(R"("item_number":70,"item_count":30,)"));
  EXPECT_THAT(Reported("item_cost"),
              HasSubstr(R"("activity_name":"shop","activity_mode":"music","activity_param":"3")"));
  // Only 30 gold are left, so the second payment is refused whole and takes nothing.
  EXPECT_FALSE(control.Pay(ItemGetType::Gold_Count, 70, {"shop", "music", "3"}));
  EXPECT_EQ(Player().PlayerGold(), 30);
  EXPECT_TRUE(Asked("GetCurrencyUI"));

  // Spends exactly the 30 gold that the first payment left, which is why the report ends at 0.
  Product(102)->Buy();
  EXPECT_THAT(Reported("item_cost"), HasSubstr(R"("item_number":30,"item_count":0,)"))
      << "a helper is a cost";
  // The purse is empty by now, so the 40 gold received are also the new total.
  Product(100)->BuyAndUse();
  EXPECT_THAT(Reported("item_get"), HasSubstr(R"("item_number":40,"item_count":40,)"));
  EXPECT_THAT(Reported("item_get"), HasSubstr(R"("activity_mode":"0","activity_param":"100")"));
  EXPECT_EQ(Items().GetProductLastBuyCount(100), 1);
}

TEST_F(PlayerTest, AHelperIsPaidBackOnlyWhenUntouched) {
  const auto product = Product(102);
  const auto helper = std::dynamic_pointer_cast<LevelItemBase>(product->GameItem);
  product->Buy();
  EXPECT_EQ(helper->LevelItemType(), LevelItemType::GoodToGreat);
  EXPECT_EQ(helper->ItemUseCount(), 3);
  // Gives back the 30 gold and uses the helper up, so it can no longer be triggered.
  helper->RebackLevelItem();
  EXPECT_EQ(Player().PlayerGold(), 100);
  EXPECT_FALSE(helper->TriggerLevelItem());

  // This helper was never bought, so the purse stays at 100. A payback after its use would show as
  // 130.
  const auto used = std::dynamic_pointer_cast<LevelItemBase>(Product(102)->GameItem);
  EXPECT_TRUE(used->TriggerLevelItem());
  used->RebackLevelItem();
  EXPECT_EQ(Player().PlayerGold(), 100);
}

TEST_F(PlayerTest, RewardsOfEveryKindTakeEffect) {
  const auto give = [](int item, int count) { FactoryBase(item).Produce()->AddItem(count); };
  give(8, 5);  // a parcel holds 3 stones or 10 gold
  // What a parcel holds may differ from run to run, so the test counts parcels. Two with gold and
  // three with stones make 20 / 10 + 9 / 3 = 5.
  EXPECT_EQ((Player().PlayerGold() - 100) / 10 + (Player().PlayerStone() - 50) / 3, 5);
  // Read only now, because the parcels may have changed it.
  const int gold = Player().PlayerGold();
  give(7, 2);
  // Two pieces of 3600 seconds each. While they last a won level pays 40 gold instead of 20.
  EXPECT_EQ(VIP().VIPTime(), 7200);
  EXPECT_EQ(control.GetSettle_Gold(), 40);
  give(10, 1);
  EXPECT_EQ(Skins().Skin_SceneDatas.At(2).holdTime, 7200);
  give(9, 1);
  EXPECT_TRUE(Profile().UserIconDatas.At(2).isUnlock);
  EXPECT_EQ(Player().PlayerGold(), gold);
  give(9, 1);
  EXPECT_EQ(Player().PlayerGold(), gold + 70) << "nobody needs the same icon twice";
}

TEST_F(PlayerTest, UnknownItemsGiveNothing) {
  EXPECT_EQ(FactoryBase(777).Produce(), nullptr);
  control.AddItemCount(777, 5);
  // ElementsAre also checks order and number: Produce complains that it cannot create the item,
  // then AddItemCount that it cannot find it, and nothing else is reported.
  EXPECT_THAT(troubles, testing::ElementsAre("无法创建当前道具的id :777", "加道具失败, 未找到道具id: 777"));
}
