// The purchase engine between a game and the device's store.
#include <gmock/gmock.h>

#include "fixture.h"
#include "framework/core/storage/game_path.h"
#include "sdk/iap/iap_manager.h"
#include "sdk/iap/iap_new_procedure_base.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A game that is told what it gets, and writes it down.
class Buyer : public KRMSDK::Iap::IapNewProcedureBase {
 public:
  std::vector<std::string> received, questions;
  // Goes up when the waiting sign is shown and down when it is closed: 0 means none is open, and
  // one close too many would give -1.
  int waits = 0;
  int answer = 1;

 private:
  using Channel = KRMSDK::Iap::CommdityChannel;
  bool ReceiveConsumableCommodity(Channel, const std::string& gameKey, const std::string&) override {
    received.push_back(gameKey);
    return true;
  }
  void ReshNonConsumableState(const std::string& gameKey) override {
    // Asks the engine from within its own callback, so the new state has to be known by then.
    received.push_back(gameKey + (HaveCommodity(gameKey) ? " is owned" : " has ended"));
  }
  void ShowUnFinishOrderTips(std::function<void(int)> result) override {
    questions.push_back("again?");
    result(answer);
  }
  void ShowWaitLodingUI() override { ++waits; }
  void CloseWaitLodingUI() override { --waits; }
};

// A store with a small product list and a game that buys from it. The list is written before the
// SDK and the game start, and lies under the user folder, so the base class removes it.
class IapTest : public DeviceTest {
 protected:
  IapTest() {
    engine::files::SetContentFolder(engine::files::UserFolder() + "/content");
    engine::files::Replace(engine::files::ContentFolder() + "/ProductConfigs.xml",
                           R"(<Products ProductKey="key">
                                <Product GameKey="gold" productID="store.gold" productType="1"/>
                                <Product GameKey="gold" productID="store.other" productType="1"/>
                                <Product GameKey="piano" productID="store.piano" productType="0"/>
                                <Product GameKey="week" productID="store.week" productType="2"/>
                              </Products>)");
    // The paths may have been worked out for the former content folder, so they are dropped and
    // found again.
    GameFrame::GamePath::Forget();
    GameFrame::GamePath::Instance().FindMineGamePath();
    // A week lasts 7 days and isn't renewed, so it can run out within a test.
    device->script.store.products = {{"store.week", {.days = 7}}};
    device->script.store.renews = false;
    KRMSDK::KRMSDKManager::InitSDK();
    Enter();
  }
  ~IapTest() override { engine::files::SetContentFolder(content_); }

  void Enter() {
    // A new buyer stands for a restart of the game: what the old object held in its own fields is
    // gone.
    buyer = std::make_unique<Buyer>();
    buyer->InitIap(false, false);
  }
  void Buy(const char* key, const char* outcome, int seconds = 1) {
    device->script.store.next = {outcome};
    buyer->received.clear();
    buyer->RequestBuyProduct(key, "");
    Play(seconds);
  }

  std::unique_ptr<Buyer> buyer;

 private:
  // Read before the constructor body changes the folder, so the destructor can put the old one
  // back.
  const std::string content_ = engine::files::ContentFolder();
};

}  // namespace

TEST_F(IapTest, RemembersWhatIsOwnedForGood) {
  Buy("gold", "paid");
  Buy("gold", "twice");
  EXPECT_THAT(buyer->received, ElementsAre("gold")) << "used up, and bought again";
  Buy("piano", "paid");
  EXPECT_THAT(buyer->received, ElementsAre("piano is owned"));
  Buy("week", "paid");
  EXPECT_THAT(buyer->received, ElementsAre("week is owned"));
  // Three purchases of one second each come before this one, so it begins three seconds after the
  // fixture's noon and ends 7 days later.
  EXPECT_EQ(buyer->TryGetCommodity("week")->dataTime, "2024-03-16 12:00:03");

  Enter();
  Buy("piano", "paid");
  EXPECT_THAT(buyer->received, IsEmpty()) << "it is known after a start, and can't be bought twice";
  engine::Clock::ShiftDate(std::chrono::hours(8 * 24));
  buyer->RequestCheckAllSubscription();
  Play(1);
  EXPECT_THAT(buyer->received, ElementsAre("week has ended"));
  EXPECT_FALSE(buyer->HaveCommodity("week"));
}

TEST_F(IapTest, AsksThreeTimesWhetherToGoOnWithAnUnfinishedOrder) {
  device->script.store.next = {"left-open"};
  // Begun at the manager and not by the buyer, so the buyer's first click already meets an open
  // order.
  KRMSDK::IapManager::Instance().NewOrderInfoByGameStatic("store.gold", "");
  for (size_t click = 1; click <= 4; ++click) {
    buyer->RequestBuyProduct("gold", "");
    // Clicks 1 to 4 give 1, 2, 3 and 3 questions. The fourth shows the wait instead, and the open
    // order is delivered later without a second one being made.
    EXPECT_EQ(buyer->questions.size(), std::min<size_t>(click, 3));
    EXPECT_EQ(buyer->waits, click == 4 ? 1 : 0);
  }
  Play(8);
  EXPECT_THAT(buyer->received, ElementsAre("gold"));
  EXPECT_EQ(device->State().orders.size(), 1u) << "it was paid once";
  EXPECT_EQ(buyer->waits, 0);
}

TEST_F(IapTest, AWaitEndsWithItsOwnOrderOnly) {
  Buy("gold", "late");
  // Neither number is that of the running order, so the failure and the success both leave the
  // wait open.
  device->Send("payFailedCallback", R"({"orderId": "other", "errorMsg": "refused"})");
  device->Send("platSucceedCallback", R"({"orderId": "unknown"})");
  Play(1);
  EXPECT_EQ(buyer->waits, 1);
  buyer->RequestBuyProduct("piano", "");
  EXPECT_EQ(device->State().orders.size(), 1u) << "one at a time";
  Play(50);
  EXPECT_EQ(buyer->waits, 0);
  EXPECT_THAT(buyer->received, ElementsAre("gold"));
  Buy("gold", "cancelled");
  EXPECT_EQ(buyer->waits, 0);
}

TEST_F(IapTest, ARequestThatTheStoreHasLostIsNotWaitedForForEver) {
  const auto loseNumber = [this] {  // the order begins and ends without the game's hearing of it
    const auto send =
        std::exchange(device->Send, [](const std::string&, const std::optional<std::string>&) {});
    Buy("gold", "refused");
    device->Send = send;
  };
  loseNumber();
  EXPECT_EQ(buyer->waits, 1);
  // The game never heard its order's number, so a failure without a number has to end the wait; in
  // the test above, one with a foreign number doesn't.
  device->Send("payFailedCallback", R"({"orderId": "", "errorMsg": "no net"})");
  Play(1);
  EXPECT_EQ(buyer->waits, 0);
  Buy("gold", "paid");
  EXPECT_THAT(buyer->received, ElementsAre("gold"));
}

TEST_F(IapTest, GoesOnWithoutAListOfProducts) {
  for (const char* broken : {"", "<Products><Product", "[]"}) {
    engine::files::Replace(engine::files::ContentFolder() + "/ProductConfigs.xml", broken);
    // A new buyer starts with each list: an empty file, XML cut short, and something that isn't
    // XML. None of them may lead to an order.
    Enter();
    Buy("gold", "paid");
    EXPECT_THAT(device->State().orders, IsEmpty());
    EXPECT_TRUE(Logged("加载商品配置表发生错误="));
  }
}
