// What is paid for with money, through the device's store and back, whatever happens on the way.
#include <functional>
#include <iterator>
#include <memory>
#include <random>

#include "framework/core/data/config_read.h"
#include "framework/core/storage/global_data.h"
#include "framework/server/game_data_version_mgr.h"
#include "game/config/tables/music_tables.h"
#include "game/progress/items/game_product.h"
#include "game/progress/items/iap_control.h"
#include "game/progress/items/item_const.h"
#include "game/progress/player/iap_manager.h"
#include "player_fixture.h"
#include "sdk/core/device_bridge.h"
#include "sdk/core/krm_sdk_manager.h"
#include "sdk/iap/iap_manager.h"
#include "sdk/standin/stand_in_device.h"
#include "support/full_disk.h"

using namespace Proj_Pvlo;
using std::chrono::hours;

namespace {

constexpr int kStones = 110, kOnce = 111, kWeek = 112, kMonth = 113;
constexpr int kDay = 24 * 3600;

// Products for money: 60 stones, 500 gold once in a lifetime, and the subscription for a week or a month.
class PurchaseTest : public PlayerTest {
 protected:
  // The product list and the table rows must be in place before Restart, which starts the game and
  // the SDK and opens the shop.
  PurchaseTest() {
    engine::files::SetContentFolder(engine::files::UserFolder() + "-content");
    engine::files::Replace(engine::files::ContentFolder() + "/ProductConfigs.xml", kProducts);
    AddProducts();
    Restart();
  }
  ~PurchaseTest() override {
    // Delete comes first, because ContentFolder still names the test's own folder here. After the
    // next line the same call would remove the real content.
    engine::files::Delete(engine::files::ContentFolder());
    engine::files::SetContentFolder(content_);
  }

  // The game and its device begin anew with what the disk holds.
  void Restart(double secondsLater = 0) {
    Kill();
    engine::Reset(engine::ResetStep::Running);
    // The time passes between Kill and Start, so the game meets it as time it was closed and not
    // as time played.
    engine::Clock::Advance(secondsLater);
    auto made = std::make_unique<sdk::StandInDevice>(engine::files::UserFolder() + "/device");
    // Connect takes over the unique_ptr, so the tests keep a plain pointer. The folder is the same
    // each time, which lets the store's orders outlive a Restart.
    device = made.get();
    device->script.store.products = {{"store.week", {.days = 7}}, {"store.month", {.days = 30}}};
    // The script belongs to the new device and is set afresh here, so a test that wants renewals
    // has to switch them on after its last Restart.
    device->script.store.renews = false;
    KRMSDK::DeviceBridge::Connect(std::move(made));
    Start();
    KRMSDK::KRMSDKManager::InitSDK();
    IapControl::I().InitIap(true, true);
  }
  void Play(double seconds) {
    // Half-second steps let answers from the device reach the game between frames. Play(2) makes
    // four rounds, and Play(0) makes none, which the random test relies on.
    for (; seconds > 0; seconds -= 0.5) {
      Run(0.5);
      KRMSDK::DeviceBridge::StartFrame();
      KRMSDK::IapManager::Instance().OnFrame(0.5f);
    }
  }

  // Leaves the scripted outcome alone, so a test can click once more without announcing a new one.
  static void Buy(int product) {
    ItemConst::GetProduct(ItemTables::Instance().dicGameProduct.At(product), 1)->BuyAndUse();
  }
  void Buy(int product, const char* outcome) {
    device->script.store.next = {outcome};
    Buy(product);
  }
  // Needs at least one order on the device, since back() on an empty list is undefined.
  const std::string& LastOrder() const { return device->State().orders.back().id; }
  // Sends a store message by hand for whatever order id is given, known to the store or not, so
  // late, repeated and stray messages can be played.
  void Tell(const char* message, const std::string& orderId) {
    device->Send(message, R"({"orderId": ")" + orderId + R"("})");
  }
  // Paid orders that the store still waits to hear of.
  size_t OpenOrders() const {
    // Reads the device's record and not the game's, so zero means that the delivery was confirmed
    // to the store. Refused and cancelled orders have no time of payment and don't count.
    const auto& orders = device->State().orders;
    return std::count_if(orders.begin(), orders.end(),
                         [](const auto& order) { return order.paidMs > 0 && !order.delivered; });
  }
  // Week and month both give item 11, so they share this one remaining time, in seconds.
  static int Left() { return Player().playerItemDatas.At(11).holdTime; }
  static bool IsOpen(int song) {
    return Player::PlayerConst::CheckMusicCanPlay(MusicTables::Instance().dicMusic.At(song));
  }

  // Points to the device that the latest Restart made. Don't keep a copy of it across a Restart.
  sdk::StandInDevice* device = nullptr;

 private:
  // Initialised before the constructor's body runs, so it holds the folder from before the test
  // changed it, and the destructor can put that back.
  const std::string content_ = engine::files::ContentFolder();
  static constexpr const char* kProducts = R"(<Products ProductKey="key">
    <Product GameKey="stones" productID="store.stones" productType="1"/>
    <Product GameKey="once" productID="store.once" productType="1"/>
    <Product GameKey="week" productID="store.week" productType="2"/>
    <Product GameKey="month" productID="store.month" productType="2"/></Products>)";

  static void AddProducts() {
    // The price column holds a GameKey of the XML above, not an amount: row 110 says "stones",
    // which leads to store.stones.
    const auto products = GameFrame::ConfigRead::readConfigB<GameProductConfig>("test", R"([
      {"id": 110, "storeType": 1, "itemId": 2, "itemCount": 60, "getType": 3, "price": "stones"},
      {"id": 111, "itemId": 1, "itemCount": 500, "getType": 3, "price": "once", "buyLimit": 2, "buyLimitParam": 1},
      {"id": 112, "itemId": 11, "itemCount": 1, "getType": 3, "price": "week"},
      {"id": 113, "itemId": 11, "itemCount": 1, "getType": 3, "price": "month"}])");
    ItemTables& tables = ItemTables::Instance();
    for (const auto& [id, product] : *products) {
      tables.dicGameProduct.Add(id, product);
      ProductChannelConfig row;
      // This row links the two lists. The product's id serves as row id and product id, and its
      // price text becomes the key that is looked up in the store's list.
      row.id = id, row.channelId = 1, row.productId = id, row.productGameKey = product.price;
      tables.dicProductChannel.Add(id, row);
    }
  }
};

}  // namespace

// The stories follow one another on one player, so an order that is paid out late or twice also
// spoils the sums of the next story. Ten of the twelve are paid, which takes the stones from 50 to
// 650.
TEST_F(PurchaseTest, EveryOrderIsGivenOnce) {
  const auto buy = [this](const char* outcome) { return [this, outcome] { Buy(kStones, outcome); }; };
  const struct {
    const char* what;
    std::function<void()> happens;
    int orders;  // that are paid
  } stories[] = {
      {"paid", buy("paid"), 1},
      {"refused", buy("refused"), 0},
      {"cancelled", buy("cancelled"), 0},
      {"paid late", buy("late"), 1},
      {"left open", buy("left-open"), 1},
      {"repaired by the store", buy("fixed"), 1},
      {"told twice", buy("twice"), 1},
      {"two clicks",
       [this] {
         // Both clicks come before any frame has run, and together they may lead to one paid order
         // only.
         Buy(kStones, "paid");
         Buy(kStones);
       },
       1},
      {"clicks while the store thinks",
       [this] {
         Buy(kStones, "late");
         // The comma in the loop's step plays five seconds after each click, so the extra clicks
         // come 0, 5 and 10 seconds after the first.
         for (int click = 0; click < 3; ++click, Play(5)) Buy(kStones);
       },
       1},
      {"found in the list before the message comes",
       [this] {
         // The order is left without a message, and six seconds give the game time to find it by
         // itself. The two success messages after that name an order that was already given and
         // must add nothing.
         Buy(kStones, "left-open");
         Play(6);
         Tell("platSucceedCallback", LastOrder());
         Play(1);
         Tell("platSucceedCallback", LastOrder());
       },
       1},
      {"another order fails meanwhile",
       [this] {
         Buy(kStones, "late");
         Play(1);
         // The failure names an order that isn't ours. It must not close the one still waiting,
         // whose money arrives later.
         Tell("payFailedCallback", "another");
       },
       1},
      {"the game ends before the money arrives",
       [this] {
         Buy(kStones, "late");
         Play(1);
         Restart(60);
       },
       1},
  };
  int stones = 50;
  for (const auto& story : stories) {
    SCOPED_TRACE(story.what);
    story.happens();
    Play(50);
    // The expected sum is raised inside the check. The macro evaluates its arguments once, so each
    // story adds 60 or nothing, and the check after the restart uses the same sum.
    EXPECT_EQ(Player().PlayerStone(), stones += 60 * story.orders);
    EXPECT_EQ(OpenOrders(), 0u);
    Restart();
    Play(50);
    EXPECT_EQ(Player().PlayerStone(), stones) << "after the next start";
  }
}

TEST_F(PurchaseTest, WhateverHappensInWhateverOrderOnePaidOrderIsOneGift) {
  // A fixed seed repeats the same events on each run with the same standard library, so a failure
  // can be replayed. Another library may draw other numbers from it.
  std::mt19937 random(7);
  const auto pick = [&random](size_t count) {
    return std::uniform_int_distribution<size_t>(0, count - 1)(random);
  };
  const char* const outcomes[] = {"paid", "refused", "cancelled", "late", "left-open", "fixed", "twice"};
  const char* const messages[] = {"startNewOrderCallback", "platSucceedCallback", "payFailedCallback"};
  const std::function<void()> events[] = {
      [&] { Buy(kStones, outcomes[pick(std::size(outcomes))]); },
      [&] { Play(static_cast<double>(pick(20))); },
      [&] { Restart(static_cast<double>(pick(90))); },
      [&] { engine::Clock::ShiftDate(hours(pick(5))); },
      [&] {
        const auto& orders = device->State().orders;
        // The order is picked from the whole list, finished, refused and cancelled ones included,
        // so success may be told for an order that nobody paid.
        if (!orders.empty()) Tell(messages[1 + pick(2)], orders[pick(orders.size())].id);
      },
      [] { IapControl::I().RequestRestore(); },
      [] { Save(); },
  };
  for (int i = 0; i < 600; ++i) {
    events[pick(std::size(events))]();
    // Checks after events 59, 119 and so on up to 599, ten times in all. In between, the state may
    // be unsettled, with orders on their way.
    if (i % 60 != 59) continue;
    // A minute closed and forty seconds of play let what is still pending come to its end before
    // anything is counted.
    Restart(60);
    Play(40);
    const auto& orders = device->State().orders;
    const auto paid =
        std::count_if(orders.begin(), orders.end(), [](const auto& order) { return order.paidMs > 0; });
    // The device's list is the measure: three paid orders must make 50 + 180 = 230 stones. ASSERT
    // stops here because each later sum would be wrong as well.
    ASSERT_EQ(Player().PlayerStone(), 50 + 60 * paid) << "after " << i << " events";
    ASSERT_EQ(OpenOrders(), 0u);
  }
}

TEST_F(PurchaseTest, ACrashAfterAnyWriteLeavesAllOfAPurchaseOrNothing) {
  const struct {
    const char* what;
    int product, item, count;
  } cases[] = {{"stones", kStones, 2, 60}, {"once in a lifetime", kOnce, 1, 500}, {"a week", kWeek, 11, 1}};
  for (const auto& [what, product, item, count] : cases) {
    SCOPED_TRACE(what);
    // Puts the present state on the disk, so that a crash early in the purchase falls back to
    // exactly the amount read on the next line.
    Save();
    const int before = Player().ItemCount(item);
    // The init capture copies product, which is a structured binding that not every compiler lets
    // a lambda capture by name.
    const int writes = NoteEachWrite([this, product = product] {
      Buy(product, "paid");
      Play(2);
    });
    EXPECT_EQ(Player().ItemCount(item), before + count);
    // Guards the loop below: with too few writes noted it would pass without trying the moments
    // that matter.
    EXPECT_GE(writes, 4) << "the order, the player's files, the store's receipt";
    for (int write = 1; write <= writes; ++write) {
      CrashAfterWrite(write);
      Restart();
      const int found = Player().ItemCount(item);
      EXPECT_TRUE(found == before || found == before + count) << "after write " << write;
      // The lifetime product allows one purchase, so a count of 0 means that it is used up. Only
      // this product gives gold, so gold above the first 100 must go with a used limit in all
      // three cases.
      const bool isCounted = Items().GetProductLastBuyCount(kOnce) == 0;
      EXPECT_EQ(isCounted, Player().PlayerGold() > 100) << "after write " << write;
      // Ten seconds are enough for the game to take up the paid order again, wherever the crash
      // cut it off.
      Play(10);
      EXPECT_EQ(Player().ItemCount(item), before + count) << "paid before write " << write;
      EXPECT_EQ(OpenOrders(), 0u) << "after write " << write;
    }
  }
}

TEST_F(PurchaseTest, TheStoreRemembersAnOrderUntilTheDiskHoldsIt) {
  {
    const FullDisk full;
    Buy(kStones, "left-open");
    Play(10);
    // The stones are there in memory at once, but the order stays open, because confirming it now
    // would lose it if the game ended before a save.
    EXPECT_EQ(Player().PlayerStone(), 110);
    EXPECT_EQ(OpenOrders(), 1u);
  }
  // The disk has room again since the guard went out of scope. The next start then shows that the
  // stones were really saved, and given only once.
  engine::files::TryAgain();
  Play(10);
  EXPECT_EQ(OpenOrders(), 0u);
  Restart();
  Play(10);
  EXPECT_EQ(Player().PlayerStone(), 110);
}

TEST_F(PurchaseTest, AnOrderWaitsForThePlayerWhoPaid) {
  // The user has to be stored before Restart, so that the new start reads that player's files.
  const auto logIn = [this](const char* user) {
    GameFrame::GlobalData::LoginUserID = user;
    GameFrame::UserDataPrefs::OnSave();
    Restart();
  };
  logIn("12");
  Buy(kStones, "late");
  Play(1);
  logIn("34");
  // A minute is ample for the late money to arrive, yet it must not go to the player who is logged
  // in now.
  Play(60);
  EXPECT_EQ(Player().PlayerStone(), 50);
  logIn("12");
  Play(10);
  EXPECT_EQ(Player().PlayerStone(), 110);
}

TEST_F(PurchaseTest, AStateFromAnotherDeviceCostsNothingThatWasPaidHere) {
  // Waiting writes are flushed before the folder is deleted, so that none lands in it later. The
  // empty folder is then read again and the login message sent, as if the server had just replaced
  // the state.
  const auto takeOver = [this](const char* user) {  // a state that knows of no order
    GameFrame::GlobalData::LoginUserID = user;
    GameFrame::GamePath::Instance().RefreshMineGamePath();
    engine::files::Flush();
    engine::files::Delete(GameFrame::GamePath::Instance().MineGameDataPath());
    GameFrame::GamePath::Instance().CreateUserFolder(user);
    GameFrame::DataManagerPool::Instance().ReadAgain();
    GameFrame::Msg::GF_LoginSynDataOver.Send();
    Play(2);
  };
  Buy(kStones, "paid");
  Play(2);
  takeOver("12");
  // The fresh state holds 50 stones, and the guest's order brings its 60 again. The order now
  // belongs to player 12, so player 34 gets nothing from it below.
  EXPECT_EQ(Player().PlayerStone(), 110) << "bought as a guest";
  Buy(kStones, "paid");
  Play(2);
  takeOver("12");
  // Both orders are restored to the empty state: 50 + 2 * 60.
  EXPECT_EQ(Player().PlayerStone(), 170);
  Restart();
  Play(2);
  EXPECT_EQ(Player().PlayerStone(), 170);
  takeOver("34");
  EXPECT_EQ(Player().PlayerStone(), 50) << "somebody else";
}

TEST_F(PurchaseTest, AnOrderWaitsForItsProduct) {
  // A copy and not a reference, because the row is removed from the table and put back later.
  const GameProductConfig product = ItemTables::Instance().dicGameProduct.At(kStones);
  Buy(kStones, "left-open");
  ItemTables::Instance().dicGameProduct.Remove(kStones);
  Play(60);
  EXPECT_EQ(OpenOrders(), 1u) << "the store must not forget it";
  ItemTables::Instance().dicGameProduct.Add(kStones, product);
  Restart();
  Play(10);
  EXPECT_EQ(Player().PlayerStone(), 110);
  EXPECT_EQ(OpenOrders(), 0u);
}

TEST_F(PurchaseTest, ALimitCountsWhatWasPaid) {
  // One object serves the whole test, so CheckBuy has to look at the present count each time and
  // not at the one from its creation.
  const auto once = ItemConst::GetProduct(ItemTables::Instance().dicGameProduct.At(kOnce), 1);
  for (const char* outcome : {"cancelled", "refused"}) {
    Buy(kOnce, outcome);
    Play(10);
    EXPECT_TRUE(once->CheckBuy()) << outcome;
  }
  Buy(kOnce, "paid");
  Play(10);
  EXPECT_EQ(Player().PlayerGold(), 600);
  EXPECT_FALSE(once->CheckBuy());
}

TEST_F(PurchaseTest, ASubscriptionRunsByTheStoresDate) {
  Buy(kWeek, "paid");
  Play(2);
  EXPECT_NEAR(Left(), 7 * kDay, 5);
  EXPECT_TRUE(IsOpen(3));

  // Every second once: while it is closed, while the device sleeps, and whatever is done to the clock.
  int left = Left();
  // The time left is read again after each step, so the few seconds of play don't add up beyond
  // the tolerance of 5. The second Play gives the check time to get its answer.
  const auto expectPassed = [this, &left](int seconds, const char* when) {
    Play(2);
    IapControl::I().CheckAllSubscribeProduct();
    Play(2);
    EXPECT_NEAR(Left(), left -= seconds, 5) << when;
    left = Left();
  };
  Save();
  Restart(kDay);
  EXPECT_TRUE(IsOpen(3)) << "at once after the start";
  expectPassed(kDay, "closed");
  engine::Clock::ShiftDate(hours(2));
  expectPassed(2 * 3600, "asleep");
  engine::Clock::ShiftZone(hours(9));
  expectPassed(0, "a journey");
  // From here the date runs two days behind, and neither that nor the restart may lengthen or
  // shorten the subscription.
  engine::Clock::ShiftDate(-hours(48));
  expectPassed(0, "set back");
  Save();
  Restart();
  expectPassed(0, "set back, and started anew");
  // A jump forward looks like sleep, but this one only returns to a date that was already reached,
  // so no second of it may count again.
  engine::Clock::ShiftDate(hours(48));
  expectPassed(0, "put right");

  Save();
  // Starts one minute after the end. The songs must be closed before the first frame, without
  // waiting for the store.
  Restart(left + 60);
  EXPECT_FALSE(IsOpen(3)) << "it ended while the game was closed";
  EXPECT_TRUE(Data<IapManager>().GetSubscribe_AdvanceVer_State());
  Play(2);
  EXPECT_FALSE(IsOpen(3));
  Buy(kMonth, "paid");
  Play(2);
  EXPECT_NEAR(Left(), 30 * kDay, 5) << "the week that is over doesn't end the month";
}

TEST_F(PurchaseTest, ASubscriptionThatTheStoreRenewsGoesOn) {
  device->script.store.renews = true;
  Buy(kWeek, "paid");
  Play(2);
  // Only the game runs through the week, with no frames for the device. The renewal therefore
  // arrives in the Play that follows, and about 7 days are left again.
  Run(7 * kDay);
  Play(2);
  EXPECT_NEAR(Left(), 7 * kDay, 10);
  EXPECT_TRUE(IsOpen(3));
}

TEST_F(PurchaseTest, ANewDeviceGetsTheSubscriptionBackAndNothingElse) {
  Buy(kWeek, "paid");
  Play(2);
  Buy(kStones, "paid");
  Play(2);
  // The player's files are gone, the store remembers.
  Kill();
  engine::files::Delete(GameFrame::GamePath::Instance().MineGameDataPath());
  engine::files::Delete(GameFrame::GamePath::Instance().UserDataPath());
  Restart();
  Play(2);
  EXPECT_FALSE(IsOpen(3));
  // The second click must change nothing. The stones were delivered and confirmed, so restoring
  // brings back the subscription alone.
  for (int click = 0; click < 2; ++click) {
    IapControl::I().RequestRestore();
    Play(2);
    EXPECT_TRUE(IsOpen(3));
    EXPECT_EQ(Player().PlayerStone(), 50);
  }
}
