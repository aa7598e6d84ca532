/*
 * Drives the SDK manager and the parts it starts through a test device whose screens are replaced
 * by NotedScreens. A test calls InitSDK, lets time pass with Frame or Play, and then plays the
 * user by calling the callbacks kept in screens. What reached the user is read from the noted
 * questions and pages, what reached the game from callbacks and global flags. Where a test starts
 * the device again with hooks of its own, it also hands the screens over again. Several settings
 * touched here are static, so the tests that change them put them back.
 */
#include <set>

#include "engine/app/window.h"
#include "engine/input/input.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/controls.h"
#include "fixture.h"
#include "framework/core/storage/global_data.h"
#include "framework/server/http_protocol.h"
#include "noted_screens.h"
#include "sdk/ads/ads_manager.h"
#include "sdk/core/sdk_extension.h"
#include "sdk/core/sdk_tool_manager.h"
#include "sdk/core/util.h"
#include "sdk/user/app_user_manager.h"
#include "sdk/user/login_procedure.h"
#include "sdk/user/permission_mgr.h"

using KRMSDK::KRMSDKManager;
using KRMSDK::SDKExtension;
using KRMSDK::SDKOpenFunction;

namespace {

class ManagerTest : public DeviceTest {
 protected:
  // The base class and the screens member are both constructed before this body runs, so the
  // device is there and the pointer is valid.
  ManagerTest() { device->SetScreens(&screens); }
  static engine::Button* MakeButton() { return engine::SceneObject::Create("button")->Add<engine::Button>(); }
  NotedScreens screens;
};

}  // namespace

TEST_F(ManagerTest, SecondStartAddsNothing) {
  KRMSDKManager::InitSDK();
  Frame();
  const auto* object = KRMSDKManager::Instance().Object();
  const size_t parts = object->Components().size();
  // Pins the number of components after the first frame. Adding or removing a part of the
  // manager's object means changing this number too.
  EXPECT_EQ(parts, 7u);
  KRMSDKManager::InitSDK();
  Frame();
  // The same address and the same count show that a second start neither replaced the object nor
  // added to it.
  EXPECT_EQ(KRMSDKManager::Instance().Object(), object);
  EXPECT_EQ(object->Components().size(), parts);

  // Shutdown takes the tool manager with it, and a later InitSDK must bring it back, so a start
  // after a shutdown is not mistaken for a repeated one.
  KRMSDKManager::Instance().Shutdown();
  EXPECT_FALSE(KRMSDK::SDKToolManager::Exists());
  KRMSDKManager::InitSDK();
  EXPECT_TRUE(KRMSDK::SDKToolManager::Exists());
}

TEST_F(ManagerTest, EscapeAsksWhetherToLeaveOnce) {
  int quits = 0;
  StartDevice({.quit = [&] { ++quits; }});
  device->SetScreens(&screens);
  KRMSDKManager::InitSDK();
  Frame();
  // Press and release get a frame each, so the device sees two separate presses. The second one
  // comes while the first question is still open and must not ask again.
  for (int i = 0; i < 2; ++i) {
    engine::Input::PushKey("Escape", true);
    Frame();
    engine::Input::PushKey("Escape", false);
    Frame();
  }
  EXPECT_EQ(screens.questions, (std::vector<std::string>{"Exit.Title"}));
  // Declining keeps the program running but closes the question, so the next press may ask again
  // and adds a second answer.
  screens.answers[0](false);
  EXPECT_EQ(quits, 0);
  engine::Input::PushKey("Escape", true);
  Frame();
  ASSERT_EQ(screens.answers.size(), 2u);
  screens.answers[1](true);
  EXPECT_EQ(quits, 1);
}

TEST_F(ManagerTest, ButtonsFollowWhatTheDeviceOffers) {
  // The script answers only for feedback. The policy button has no entry and stays active.
  device->ReadScript(R"({"answers": {"isShowFeedback": false}})");
  KRMSDKManager::InitSDK();
  Frame();
  engine::Button* closed = MakeButton();
  engine::Button* open = MakeButton();
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowFeedback, closed);
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowPolicy, open);
  // Binding the same button again must not stack handlers: one click below opens one page, not
  // two.
  SDKExtension::BindFunctionBtn(SDKOpenFunction::ShowPolicy, open);
  EXPECT_FALSE(closed->Object()->ActiveSelf());
  EXPECT_TRUE(open->Object()->ActiveSelf());
  open->Click();
  EXPECT_EQ(screens.pages, (std::vector<std::string>{"Privacy.Title"}));

  device->ReadScript(R"({"answers": {"isShowFeedback": true}})");
  // The answer from the first script is remembered, so the plain call still says no. Passing true
  // asks the device again and sees the new script.
  EXPECT_FALSE(SDKExtension::IsOpen(SDKOpenFunction::ShowFeedback));
  EXPECT_TRUE(SDKExtension::IsOpen(SDKOpenFunction::ShowFeedback, true));
}

// Six quick taps at the edges of the screen.
TEST_F(ManagerTest, TestModeNeedsQuickTapsAtTheEdgesOnly) {
  engine::Window::Resize(1920, 1080);
  KRMSDKManager::InitSDK();
  Frame();
  // A tap is a touch and a release with a frame after each, so it lasts twice the given time: 0.1
  // seconds by default. The two seconds at the end keep one series from running into the next;
  // otherwise the five taps of the first call could be completed by those of the second.
  const auto tap = [this](std::initializer_list<float> heights, float seconds = 0.05f) {
    for (const float y : heights) {
      engine::Input::PushTouch(0, engine::TouchPhase::Began, {500, y});
      Frame(seconds);
      engine::Input::PushTouch(0, engine::TouchPhase::Ended, {500, y});
      Frame(seconds);
    }
    Play(2);
    return KRMSDK::SDKToolManager::Instance().GetAppDebugStatic();
  };
  EXPECT_EQ(tap({50, 50, 50, 50, 50}), 0);
  // On a screen 1080 high, 50 and 1050 are at the edges and 500 is not. The tap in the middle
  // breaks the series, so five before it and one after do not make six.
  EXPECT_EQ(tap({50, 50, 50, 50, 50, 500, 1050}), 0);
  // Six taps at the edge, but at 0.4 seconds each they take 2.4 seconds instead of 0.6, which is
  // too slow.
  EXPECT_EQ(tap({50, 50, 50, 50, 50, 50}, 0.2f), 0);
  EXPECT_EQ(tap({50, 1050, 50, 1050, 50, 1050}), 1);
  // The same gesture switches the mode off again; both edges count alike, as the mixed series
  // above shows.
  EXPECT_EQ(tap({50, 50, 50, 50, 50, 50}), 0);
}

TEST_F(ManagerTest, VideosAnswerOnce) {
  KRMSDKManager::InitSDK();
  // Outcomes are used up in order: the first video reports its end twice, the second never does.
  device->script.ads.next = {"twice", "silent"};
  std::vector<std::string> answers;
  const auto note = [&](const std::string& kind, bool watched) {
    // Writes a watched video as "1+" and an unwatched one as "1-". Flag2 arrives here as kind 1
    // and Flag3 as kind 2.
    answers.push_back(kind + (watched ? "+" : "-"));
  };
  auto& ads = KRMSDK::AdsManager::Instance();
  ads.ShowVide(KRMSDK::VideFlag::Flag2, note);
  ads.ShowVide(KRMSDK::VideFlag::Flag1, note);  // too soon
  Play(1);
  EXPECT_TRUE(GameFrame::GlobalData::IsLookVideo);
  ads.ShowVide(KRMSDK::VideFlag::Flag1, note);  // one runs
  // Closing the video does not answer within the call. The answer comes during the next second,
  // and the doubled report still yields a single entry. The two refused requests above leave no
  // entry at all.
  screens.video(true);
  EXPECT_TRUE(answers.empty());
  Play(1);
  EXPECT_EQ(answers, (std::vector<std::string>{"1+"}));
  EXPECT_FALSE(GameFrame::GlobalData::IsLookVideo);

  ads.ShowVide(KRMSDK::VideFlag::Flag3, note);
  Play(1);
  screens.video(true);
  Play(100);
  // After 100 seconds the request is still open. Within the next 100 the manager gives up by
  // itself, answers "not watched" and clears IsLookVideo, so the game is not left waiting.
  EXPECT_EQ(answers.size(), 1u);
  Play(100);  // a device that never answers
  EXPECT_EQ(answers.back(), "2-");
  EXPECT_FALSE(GameFrame::GlobalData::IsLookVideo);
}

TEST_F(ManagerTest, LoginReachesItsProcedure) {
  struct Procedure : GameFrame::Login::ILoginProcedure {
    void loginCallback(int32_t newCode, const std::string& text) override { code = newCode, user = text; }
    // Differs from the expected 1, so the check before the frame can tell that no callback has
    // come yet.
    int32_t code = -1;
    std::string user;
  } procedure;
  KRMSDKManager::InitSDK();
  auto& users = KRMSDK::AppUserManager::Instance();
  users.LoginProcedure = &procedure;
  users.LoginComStatic(1);
  EXPECT_EQ(procedure.code, -1);
  Frame();
  EXPECT_EQ(procedure.code, 1);
  // The screen replies "Ann, the = first". The comma and the equals sign separate fields in a user
  // text, so they are dropped from the name while the spaces around them stay, which leaves two
  // before "first".
  EXPECT_NE(procedure.user.find("nickName=Ann the  first}"), std::string::npos) << procedure.user;
  // The procedure is a local of this test, so the manager must let go of the pointer before it
  // ends.
  users.LoginProcedure = nullptr;

  using GameFrame::Login::ILoginProcedure;
  ILoginProcedure::accountType = GameFrame::Login::AccountType::Account;
  // Code 1005 leaves the account in use, while 1006 ends it.
  GameFrame::Msg::GF_HttpServerErrorCode.Send(1005, "busy");
  EXPECT_TRUE(KRMSDK::AppUserManager::IsUseServer());
  GameFrame::Msg::GF_HttpServerErrorCode.Send(1006, "expired");
  EXPECT_FALSE(KRMSDK::AppUserManager::IsUseServer());
  // Both are static and would carry the invalid login into later tests.
  ILoginProcedure::accountType = GameFrame::Login::AccountType::None;
  ILoginProcedure::IsLoginInvalid = false;
}

TEST_F(ManagerTest, TheDueRequestOfTheHighestPriorityIsRaised) {
  using KRMSDK::Permission::PermissionMgr;
  using KRMSDK::Permission::PermissionType;
  // Both numbers have to be reached: 1 and 60 fails on the first, 2 and 10 on the second, 2 and 30
  // meets both.
  device->ReadScript(R"({"params": {"Notice_touchtime": "2_30"}})");
  KRMSDKManager::InitSDK();
  PermissionMgr::DefineRequestPermission(PermissionType::Push);
  PermissionMgr::CheckRequestPermission(1, 60);
  PermissionMgr::CheckRequestPermission(2, 10);
  EXPECT_TRUE(screens.questions.empty());
  PermissionMgr::CheckRequestPermission(2, 30);
  EXPECT_EQ(screens.questions, (std::vector<std::string>{"Notifications.Title"}));
  screens.answers[0](true);
  EXPECT_TRUE(PermissionMgr::UserNotificationPermission());
  PermissionMgr::CheckRequestPermission(3, 90);
  EXPECT_EQ(screens.questions.size(), 1u);
  PermissionMgr::ClearPermissions();
}

// Whatever the device may show stands in the language table.
TEST_F(ManagerTest, EveryTextOfTheDeviceIsWritten) {
  const auto file = engine::files::Read(KEYLIGHT_TEST_DATA "/../../content/tables/GFLanguageConfig.json");
  ASSERT_TRUE(file);
  std::set<std::string> written, asked;
  for (const auto& row : KRMSDK::Util::DataParses(*file)) {
    for (const char* language : {"zh_cn", "zh_tw", "en", "ja", "ko"}) {
      EXPECT_NE(KRMSDK::Util::TextOf(row, language), "")
          << KRMSDK::Util::TextOf(row, "id") << " " << language;
    }
    written.insert(KRMSDK::Util::TextOf(row, "id"));
  }
  // The hook returns the key itself and notes it. insert gives the position of the key whether it
  // was new or already there.
  StartDevice({.text = [&](const std::string& key) { return *asked.insert(key).first; }});
  device->SetScreens(&screens);
  for (const sdk::CallInfo& call : sdk::AllCalls()) {
    device->Call(call.deviceClass, call.Method(), {});
    // The list is taken out before it is answered, because an answer may ask a further question
    // and so grow the vector during the loop.
    for (auto& answer : std::exchange(screens.answers, {})) answer(true);
  }
  // Keeps the loop below from passing merely because no text was asked for.
  EXPECT_GT(asked.size(), 40u);
  for (const std::string& key : asked) EXPECT_TRUE(written.contains(key)) << key;
}

TEST_F(ManagerTest, OnlyNamesOfGamesStartOne) {
  std::vector<std::string> started;
  KRMSDKManager::InitSDK();
  KRMSDKManager::Instance().AdddStartGameAction([&](const std::string& name) { started.push_back(name); });
  device->Send("showVantuGame", R"({"gameName":"Proj_Pvlo"})");
  // A name that holds a path must not reach the start action; only the plain name arrives after
  // the frame.
  device->Send("showVantuGame", R"({"gameName":"../../etc"})");
  Frame();
  EXPECT_EQ(started, (std::vector<std::string>{"Proj_Pvlo"}));
}
