#include <stdexcept>

#include "fixture.h"
#include "sdk/core/app_info_manager.h"
#include "sdk/core/sdk_tool_manager.h"
#include "sdk/start/probe.h"
#include "sdk/user/app_user_manager.h"

using KRMSDK::DeviceBridge;
using sdk::SdkValue;

namespace {

// A device that answers what the test tells it.
class OddDevice : public sdk::SdkPort {
 public:
  SdkValue Call(std::string_view, std::string_view, std::span<const SdkValue>) override {
    ++calls;
    // Sent from inside the call, so the bridge has to accept a message while a call is still
    // running.
    if (Send) Send("afterVideo", "{}");
    if (fails) throw std::runtime_error("broken");
    return answer;
  }
  SdkValue answer;
  bool fails = false;
  int calls = 0;
};

struct Owner : engine::Mortal {};

class BridgeTest : public DeviceTest {
 protected:
  OddDevice& Odd() {
    auto odd = std::make_unique<OddDevice>();
    // Taken before the move; the bridge owns the device from then on, so use this only until
    // another is connected.
    OddDevice& device = *odd;
    DeviceBridge::Connect(std::move(odd));
    return device;
  }
};

}  // namespace

TEST_F(BridgeTest, MessagesComeInOrderAtTheStartOfALaterFrame) {
  OddDevice& odd = Odd();
  Owner owner;
  auto passing = std::make_unique<Owner>();
  std::vector<std::string> got;
  DeviceBridge::OnMessage(&owner, "first", [&](const std::string& text) {
    got.push_back("first" + text);
    odd.Send("second", "+");
    // Destroys the owner of the next handler for this message while it is being handed out, so
    // "gone" must not appear.
    passing.reset();
  });
  DeviceBridge::OnMessage(passing.get(), "first", [&](const std::string&) { got.push_back("gone"); });
  DeviceBridge::OnMessage(&owner, "second", [&](const std::string& text) { got.push_back("second" + text); });

  odd.Send("second", std::nullopt);
  odd.Send("first", "!");
  EXPECT_TRUE(got.empty());
  DeviceBridge::StartFrame();
  // A message without text reads as empty. The "+" sent by a handler during this frame has to wait
  // for the next one.
  EXPECT_EQ(got, (std::vector<std::string>{"second", "first!"}));
  DeviceBridge::StartFrame();
  EXPECT_EQ(got.back(), "second+");

  odd.Send("unheard", "");
  DeviceBridge::StartFrame();
  EXPECT_TRUE(Logged("unheard"));
}

TEST_F(BridgeTest, BadAnswersReadAsNeutral) {
  OddDevice& odd = Odd();
  auto& tools = KRMSDK::SDKToolManager::Instance();
  odd.answer = std::string("yes");
  EXPECT_FALSE(tools.IsShowPolicy());
  EXPECT_EQ(tools.GetNetworkTypeStatic(), "yes");
  odd.answer = {};
  EXPECT_EQ(tools.GetNetworkTypeStatic(), "");
  odd.fails = true;
  EXPECT_EQ(tools.GetNetworkingStateStatic(), 0);
  EXPECT_TRUE(Logged("broken"));

  const int calls = odd.calls;
  GameFrame::AppSetting::IsIgnoreSDK = true;
  EXPECT_EQ(tools.GetNetworkingStateStatic(), 0);
  EXPECT_EQ(odd.calls, calls);
  DeviceBridge::Connect(nullptr);
  // The switch goes off again after the device is taken away, so the 0 below comes from the
  // missing device and not from the switch.
  GameFrame::AppSetting::IsIgnoreSDK = false;
  EXPECT_EQ(tools.GetNetworkingStateStatic(), 0);
}

TEST_F(BridgeTest, SecretsStayOutOfTheLog) {
  const std::string id = KRMSDK::AppInfoManager::Instance().GetDeviceId();
  // An empty id would be found in any log line, so the test stops here unless the id is complete.
  ASSERT_EQ(id.size(), 32u);
  auto& tools = KRMSDK::SDKToolManager::Instance();
  tools.CopyMsgToClipboard("my password");
  EXPECT_EQ(tools.GetClipboardMsg(), "my password");
  KRMSDK::AppUserManager::Instance().LoginUploadUserDataStatic("name", "Ann Example");
  tools.CheckSensitiveWord("Ann the Second");
  KRMSDK::KRMSDKManager::InitSDK();
  device->script.login.offered = true;
  KRMSDK::AppUserManager::Instance().LoginComStatic(1);
  Frame();
  Frame();
  EXPECT_TRUE(Logged("调用安卓copyMsgToClipboard: msg[***]"));
  // The short third text begins both the uploaded name and the checked word, so it covers the two
  // calls.
  for (const std::string& secret : {id, std::string("my password"), std::string("Ann")})
    EXPECT_FALSE(Logged(secret));
}

TEST_F(BridgeTest, ProbeMakesEveryCallAndTheStandInKnowsThemAll) {
  std::ostringstream out;
  sdk::Probe(out);
  for (const sdk::CallInfo& call : sdk::AllCalls()) {
    // The space and the bracket keep a name from being found inside a longer one.
    EXPECT_NE(out.str().find(" " + call.Method() + "("), std::string::npos) << call.Method();
  }
  EXPECT_NE(out.str().find("getSystemLanguage() -> "), std::string::npos);
  EXPECT_FALSE(Logged("does not know"));
  EXPECT_FALSE(Logged("another kind of value"));

  GameFrame::AppSetting::IsIgnoreSDK = true;
  std::ostringstream off;
  sdk::Probe(off);
  EXPECT_EQ(off.str().find("getSystemLanguage"), std::string::npos);
}
