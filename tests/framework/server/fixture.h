/*
 * Lets one process play several devices against one test server. A device is a user folder below a
 * common home: Start releases the running one, changes the folder and loads what is stored there.
 * Win changes and saves the records, LogIn compares them with the server's, and WaitFor runs
 * frames until something has happened. Gold and stars are always won in equal numbers, so Owned
 * can tell a whole state from a mixed one.
 */
#pragma once

#include <chrono>
#include <thread>

#include "../core/fixture.h"
#include "engine/base/posted_jobs.h"
#include "engine/time/game_time.h"
#include "framework/core/data/json.h"
#include "framework/core/modules/update_manager.h"
#include "framework/core/storage/data_manager.h"
#include "framework/server/game_data_version_mgr.h"
#include "framework/server/http_manager.h"
#include "resources/net/web_request_manager.h"
#include "support/data_responder.h"

namespace GameFrame {

struct Count {
  int count = 0;
  GF_RECORD(count)
};

// Keeps one number as text such as {"count":5}. Its two heirs differ by ClassName only, the key of
// their records on the server.
class CountManager : public DataManagerBase {
 public:
  void OnInit() override { UpdataData(); }
  void OnSave() override { SaveLocalData(Tools::Json::ToJson(data)); }
  void OnRelease() override {}
  void UpdateDataCallBack(const std::string& text) override {
    // Text that cannot be read as a Count gives 0 instead of the old number.
    data = Tools::Json::ToObject<Count>(text).value_or(Count());
  }
  Count data;
};
class GoldManager : public CountManager {
 public:
  static constexpr const char* ClassName = "GoldManager";
};
class StarsManager : public CountManager {
 public:
  static constexpr const char* ClassName = "StarsManager";
};

// Several devices whose players own as much gold as stars, unless states were mixed.
class ServerTest : public CoreTest {
 protected:
  ServerTest() {
    Pool().Register<GoldManager>("TestGame", true);
    Pool().Register<StarsManager>("TestGame", true);
  }
  ~ServerTest() override { End(); }

  static DataManagerPool& Pool() { return DataManagerPool::Instance(); }

  // The program starts on a device.
  void Start(const std::string& device) {
    // Read once, while the folder is still the common one. At a later Start it is the last
    // device's folder, and "tablet" would end up inside "phone".
    if (home.empty()) home = engine::files::UserFolder();
    // The old device is released while its own folder is still set.
    End();
    engine::files::SetUserFolder(home + "/" + device);
    Restart();
    Pool().OnInit();
  }
  // Also runs before the first Start and after each test, so no state of these shared instances
  // reaches the next test.
  void End() {
    Pool().OnRelease();
    GameDataVersionMgr::Dispose();
    HttpManager::Dispose();
    WebRequestManager::Shutdown();
    if (!home.empty()) engine::files::SetUserFolder(home);
  }

  // Checks the equality at each call, so waiting on it tests every frame.
  static int Owned() {
    const int gold = Pool().GetModel<GoldManager>()->data.count;
    EXPECT_EQ(Pool().GetModel<StarsManager>()->data.count, gold) << "half of one state and half of another";
    return gold;
  }
  // Both numbers change before the one save, so no half state is stored from here.
  static void Win(int count) {
    Pool().GetModel<GoldManager>()->data.count = count;
    Pool().GetModel<StarsManager>()->data.count = count;
    Pool().SaveData();
  }

  void Frame() {
    // The server answers in real time, so a frame has to last a real millisecond as well.
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    engine::GameTime().Begin(clock += 0.001);
    engine::RunPostedJobs();
    UpdateManager::Instance().Update();
  }
  template <class Condition>
  bool WaitFor(Condition condition) {
    // At most 5000 frames, so five seconds or more. The condition is asked once again for the
    // result and should change nothing itself.
    for (int i = 0; i < 5000 && !condition(); ++i) Frame();
    return condition();
  }

  // True when this device's state and the server's are one.
  bool LogIn(const std::string& user) {
    bool isOver = false, hasFailed = false;
    const auto over = Msg::GF_LoginSynDataOver.Listen([&] { isOver = true; });
    const auto failed = Msg::HttpFailed.Listen([&] { hasFailed = true; });
    // The number that the server gives the user is passed on, and the comparison of states starts
    // from there.
    const auto known = Msg::GF_ReceiveLogin.Listen(
        [](const LoginInfo& login) { GameDataVersionMgr::Instance().UserLogin(login.uid); });
    HttpManager::Instance().Init(server.Url());
    RequestLogin request;
    request.userId = user;
    HttpManager::Instance().Send(HttpProtocolType::Login, request);
    // Waiting ends in three ways, and only the first gives true: the states are one, a request
    // failed, or a state waits to be taken over.
    WaitFor([&] { return isOver || hasFailed || GameDataVersionMgr::Instance().IsStateWaiting(); });
    return isOver;
  }
  // As saving does while the player plays.
  void WinAndUpload(int count) {
    const int before = server.web.Count("/mini-data/data/private/update");
    Win(count);
    WaitFor([&] { return server.web.Count("/mini-data/data/private/update") > before; });
    // The count rises when the request arrives. These frames leave time for the answer to come
    // back and be handled.
    for (int i = 0; i < 20; ++i) Frame();
  }

  // Stands before the server, so it is made earlier and destroyed later and hears all that is
  // logged in between. No line may show either of these texts.
  engine::Subscription secrets = engine::Log::Listen([](const engine::LogLine& line) {
    for (const char* secret : {"secret-", "/7000"})
      EXPECT_EQ(line.text.find(secret), line.text.npos) << line.text;
  });
  DataResponder server;
  std::string home;
  double clock = 0;
};

}  // namespace GameFrame
