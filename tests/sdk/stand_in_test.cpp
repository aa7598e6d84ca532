/*
 * Exercises the scripted device behind the SDK: what it remembers between starts, how it follows
 * its script, and which files it writes. Calls go in through the SDK's managers, and answers come
 * back as return values or as later messages, which Hear gathers into one text. A further
 * StartDevice acts as the next start of the program on the same stored data. The last two tests
 * work on the event file and the crash note directly.
 */
#include <stdexcept>

#include "fixture.h"
#include "sdk/core/app_info_manager.h"
#include "sdk/core/sdk_tool_manager.h"
#include "sdk/iap/iap_manager.h"
#include "sdk/report/report_manager.h"
#include "sdk/standin/crash_note.h"
#include "sdk/user/app_user_manager.h"

using KRMSDK::AppInfoManager;
using KRMSDK::SDKToolManager;

namespace {

struct Owner : engine::Mortal {};

class StandInTest : public DeviceTest {
 protected:
  // Texts of the messages with these names, joined.
  void Hear(std::initializer_list<const char*> methods) {
    for (const char* method : methods) {
      // Every message adds one line, so counting line ends in heard counts messages. The callback
      // keeps its own copy of the name.
      KRMSDK::DeviceBridge::OnMessage(
          &owner_, method,
          [this, method = std::string(method)](const std::string& text) { heard += method + text + "\n"; });
    }
  }
  std::string heard;

 private:
  // Declared after heard and therefore destroyed before it. The callbacks registered for this
  // owner write to heard.
  Owner owner_;
};

}  // namespace

TEST_F(StandInTest, RemembersItsIdAndCountsStartsAndDays) {
  auto& info = AppInfoManager::Instance();
  const std::string id = info.GetDeviceId();
  EXPECT_TRUE(info.IsInstallVersion());
  EXPECT_TRUE(info.IsFirstStartVer());
  info.SetAppChannelId(4);

  engine::Clock::SetDate(engine::DateTime(2024, 3, 11, 0, 5));
  // The second start keeps the id and the channel, counts up to 2 and is no longer an
  // installation.
  StartDevice();
  EXPECT_EQ(info.GetDeviceId(), id);
  EXPECT_FALSE(info.IsInstallVersion());
  EXPECT_FALSE(info.IsFirstStartVer());
  EXPECT_EQ(info.GetStartNum(), 2);
  EXPECT_EQ(info.GetAppChannelId(), 4);
  EXPECT_EQ(SDKToolManager::Instance().GetDaysByFirstLaunch(), 2);

  // A new version is a first start of that version, but the version first installed stays on
  // record.
  StartDevice({.version = "1.0.1"});
  EXPECT_TRUE(info.IsFirstStartVer());
  EXPECT_EQ(info.GetInstallVersion(), "1.0.0");
}

TEST_F(StandInTest, FollowsItsScript) {
  ASSERT_TRUE(device->ReadScript(R"({"device": {"language": 11, "online": 0, "dayShift": 3},
                                     "params": {"EnShare": "Play "},
                                     "answers": {"isShowFeedback": false, "getPublishCountryCode": 86}})"));
  EXPECT_EQ(AppInfoManager::Instance().GetSystemLanguage(), 11);
  EXPECT_EQ(SDKToolManager::Instance().GetNetworkingStateStatic(), 0);
  // Being offline changes the networking state only; the network type is still told as wifi.
  EXPECT_EQ(SDKToolManager::Instance().GetNetworkTypeStatic(), "wifi");
  EXPECT_EQ(SDKToolManager::Instance().GetDaysByFirstLaunch(), 3);
  EXPECT_EQ(AppInfoManager::Instance().GetOnlineConfigParams("EnShare"), "Play ");
  EXPECT_EQ(AppInfoManager::Instance().GetOnlineConfigParams("missing"), "");
  EXPECT_FALSE(KRMSDK::AppUserManager::Instance().IsShowFeedback());
  EXPECT_EQ(AppInfoManager::Instance().GetPublishCountryCode(), 86);

  // The first text is valid JSON but no object, the second is cut off. Both are refused, and the
  // values of the earlier script stay in force.
  EXPECT_FALSE(device->ReadScript("[]"));
  EXPECT_FALSE(device->ReadScript("{\"device\": "));
  EXPECT_EQ(AppInfoManager::Instance().GetSystemLanguage(), 11);
}

TEST_F(StandInTest, OpensWebAddressesOnly) {
  std::vector<std::string> opened;
  StartDevice({.openUrl = [&](const std::string& url) { opened.push_back(url); }});
  // Only the first two, with http and https, may reach the hook. The others have another scheme or
  // none and are dropped.
  for (const char* url :
       {"https://a.example/b?c=d", "http://a.example", "file:///etc/passwd", "javascript:x", "a;b", ""}) {
    SDKToolManager::Instance().OpenUrl(url);
  }
  EXPECT_EQ(opened, (std::vector<std::string>{"https://a.example/b?c=d", "http://a.example"}));
}

TEST_F(StandInTest, OrdersFollowTheScript) {
  Hear(
      {"startNewOrderCallback", "platSucceedCallback", "payFailedCallback", "getFailedOrdersByPlatCallback"});
  auto& store = KRMSDK::IapManager::Instance();
  // Orders a product named after its outcome, lets the given seconds pass and returns the number
  // of messages heard. Nothing may be heard within the call itself, since answers come with later
  // frames.
  const auto order = [&](const char* outcome, int seconds) {
    heard.clear();
    device->script.store.next = {outcome};
    store.NewOrderInfoByGameStatic(outcome, "");
    EXPECT_EQ(heard, "");
    Play(seconds);
    return std::count(heard.begin(), heard.end(), '\n');
  };
  // A cancelled order gets a single message, with an empty orderId.
  EXPECT_EQ(order("cancelled", 1), 1);
  EXPECT_NE(heard.find(R"("orderId":"")"), std::string::npos);
  EXPECT_EQ(order("refused", 1), 2);
  EXPECT_NE(heard.find("payFailedCallback"), std::string::npos);
  EXPECT_FALSE(store.HasUnFinishOrderStatic("refused"));
  EXPECT_EQ(order("twice", 1), 3);
  // After 25 seconds only one message is there. The plain Play that follows does not clear heard,
  // so the late success shows up in it.
  EXPECT_EQ(order("late", 25), 1);
  Play(20);
  EXPECT_NE(heard.find("platSucceedCallback"), std::string::npos);
  EXPECT_EQ(order("left-open", 60), 1);

  // What was paid and never delivered is found again, and not paid twice, until the game confirms it.
  const size_t orders = device->State().orders.size();
  EXPECT_EQ(order("left-open", 1), 2);
  // Ordering the product again is answered from the open order: two messages arrive, but no order
  // is added.
  EXPECT_EQ(device->State().orders.size(), orders);
  EXPECT_TRUE(store.HasUnFinishOrderStatic("left-open"));
  for (const auto& open : device->State().orders) {
    // Confirms the paid orders by their id; those without a payment time are passed over.
    if (open.paidMs) store.BuySuccessCallBackFormUserStatic(open.id);
  }
  EXPECT_FALSE(store.HasUnFinishOrderStatic("left-open"));
  heard.clear();
  store.GetFailedOrdersByPlatStatic();
  Frame();
  EXPECT_EQ(heard, "getFailedOrdersByPlatCallback[]\n");
}

TEST_F(StandInTest, ReportsAreBoundedAndOnceMeansOnce) {
  const std::string folder = engine::files::UserFolder() + "/events";
  const std::vector<sdk::SdkValue> once = {std::string("first"), std::string("7"), int32_t{1}};
  {
    // The inner block ends this object before another one opens the same folder.
    sdk::EventFile events(folder, 1000);
    events.Write("onEventOnlyOnce", once);
    for (int i = 0; i < 100; ++i)
      events.Write("onEvent", std::vector<sdk::SdkValue>{std::string("many"), std::to_string(i)});
  }
  // A hundred events do not fit into 1000 bytes. The limit holds for the current file and the old
  // one alike, and the latest event must be in the current one.
  EXPECT_LE(engine::files::Size(folder + "/events.jsonl"), 1000);
  EXPECT_LE(engine::files::Size(folder + "/events.old.jsonl"), 1000);
  EXPECT_NE(engine::files::Read(folder + "/events.jsonl")->find("\"99\""), std::string::npos);

  // The larger limit leaves room, so the size changes only when something is written. A new object
  // must still know what was sent once before it existed.
  sdk::EventFile again(folder, 1 << 20);
  const auto before = engine::files::Size(folder + "/events.jsonl");
  again.Write("onEventOnlyOnce", once);
  EXPECT_EQ(engine::files::Size(folder + "/events.jsonl"), before);
  // Another label makes it another event, so this one is written.
  again.Write("onEventOnlyOnce",
              std::vector<sdk::SdkValue>{std::string("first"), std::string("8"), int32_t{1}});
  EXPECT_GT(engine::files::Size(folder + "/events.jsonl"), before);
}

TEST_F(StandInTest, AnErrorThatEndsTheProgramIsNoted) {
  const std::string path = engine::files::UserFolder() + "/crashes.txt";
  const std::function<void()> fail = [] { throw std::runtime_error("no way out"); };
  // The block runs in a child process. An exception that tries to leave the noexcept lambda calls
  // std::terminate, and the note reaches this process only through the file read below.
  EXPECT_DEATH(
      {
        sdk::KeepCrashNote(path);
        [&]() noexcept { fail(); }();
      },
      "no way out");
  EXPECT_NE(engine::files::Read(path).value_or("").find("no way out"), std::string::npos);
}
