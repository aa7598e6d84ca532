#include <thread>

#include "engine/net/net.h"
#include "fixture.h"
#include "framework/core/modules/fsm.h"
#include "framework/core/storage/global_data.h"
#include "framework/server/http_protocol.h"
#include "sdk/core/app_info_manager.h"
#include "sdk/core/util.h"
#include "sdk/login/login_procedure_base.h"
#include "sdk/user/app_user_manager.h"
#include "support/data_responder.h"

namespace GameFrame::Login {
namespace {

// A game that notes what it is told.
class NotingLogin : public LoginProcedureBase {
 public:
  void SuccessToConnectionServer() override { told += "connected "; }
  void ShowBindConfirmTips() override { told += "asks "; }
  void LoginSuccess() override { told += "in "; }
  void LoginFail(LoginFailCode code) override {
    LoginProcedureBase::LoginFail(code);
    told += "failed" + std::to_string(static_cast<int>(code)) + " ";
  }
  std::string told;
};

class LoginTest : public DeviceTest {
 protected:
  LoginTest() { StartGame(); }
  ~LoginTest() override { login.reset(); }

  void StartGame() {
    KRMSDK::KRMSDKManager::InitSDK();
    GameFrameEntry::GetModule<FsmManager>();
    GameFrameEntry::Start();
    login = std::make_unique<NotingLogin>();
    login->Init(server.Url());
  }
  // Until the login stands still, in real time.
  void Settle() {
    do {
      // Without this the frames would race ahead, and limits in game time could run out before the
      // server has answered.
      engine::Net::KeepPace(1.0 / 64);
      Frame();
    } while (login->IsUnderWay() && !login->IsWithPlayer());
  }
  std::string LogIn() {
    login->told.clear();
    login->CheckServerConnection();
    Settle();
    // Also called when the connection has failed; nothing more may be told then, so such an
    // attempt reads just "failed1 ".
    login->Login();
    Settle();
    return login->told;
  }
  std::string ChangeAccount() {
    login->told.clear();
    login->CutoverLogin();
    for (int i = 0; i < 4; ++i) Settle(), Frame();  // the device answers a little later
    return login->told;
  }
  static std::string Account() {
    const auto user = KRMSDK::Util::ReadLoginUserInfo();
    return user ? user->userId.value_or("") : "none";
  }

  DataResponder server;
  std::unique_ptr<NotingLogin> login;
};

TEST_F(LoginTest, AGuestIsThisDevice) {
  EXPECT_EQ(LogIn(), "connected in ");
  const std::string guest = KRMSDK::AppInfoManager::Instance().GetDeviceId();
  EXPECT_EQ(Account(), guest);
  EXPECT_EQ(login->Uid(), server.NumberOf("0:" + guest));
  EXPECT_EQ(GlobalData::LoginUserID.Get(), std::to_string(login->Uid()));

  Msg::GF_HttpServerErrorCode.Send(HttpErrorCode::TOKEN_INVALID, "another device");
  // Both have to be false. The login after this works without a pause, unlike one after a failure.
  EXPECT_FALSE(login->IsLoggedIn() || KRMSDK::AppUserManager::IsUseServer());
  EXPECT_EQ(LogIn(), "connected in ");
  EXPECT_TRUE(KRMSDK::AppUserManager::IsUseServer());
}

TEST_F(LoginTest, EveryFailureLeadsBackToTheBeginning) {
  const std::string time = "/sys/nowTime", user = "/auth/login", versions = "/data/private/version";
  const auto answer = [](const std::string& data) {
    return WebServer::Reply{.body = R"({"msg":"","code":0,"data":)" + data + "}"};
  };
  // Path, faulty reply, and what is told: the time fails with 1, the user with 3, the versions
  // with 4, whatever code the server gave. Well-formed replies are refused too: a time of 0 or of
  // 14 digits, a negative uid, an empty token or one with a line break, and a foreign userId.
  const std::tuple<std::string, WebServer::Reply, std::string> faults[] = {
      {time, {.status = 500}, "failed1 "},
      {time, {.body = "<html>"}, "failed1 "},
      {time, answer(R"({"nowTime":0})"), "failed1 "},
      {time, answer(R"({"nowTime":99999999999999})"), "failed1 "},
      {user, {.body = R"({"msg":"full","code":5})"}, "connected failed3 "},
      {user, answer(R"({"uid":-7,"token":"a"})"), "connected failed3 "},
      {user, answer(R"({"uid":7,"token":""})"), "connected failed3 "},
      {user, answer(R"({"uid":7,"token":"a\r\nHost: b"})"), "connected failed3 "},
      {user, answer(R"({"uid":7,"token":"a","userId":"somebody else"})"), "connected failed3 "},
      {versions, {.status = 404}, "connected failed4 "},
  };
  for (const auto& [path, fault, told] : faults) {
    server.web.ServeOnce("/mini-data" + path, fault);
    EXPECT_EQ(LogIn(), told) << path << " " << fault.body;
    // Two checks in one: the stored login id must be empty and no user may be kept, or the joined
    // text isn't "none".
    EXPECT_EQ(GlobalData::LoginUserID.Get() + Account(), "none");
    EXPECT_EQ(LogIn(), "") << "not again at once";
    // Lets the pause between attempts go by; without it the next fault would also read as empty.
    Play(10);
  }
  server.web.ServeOnce("/mini-data" + user, {.delaySeconds = 60});
  login->told.clear();
  login->CheckServerConnection();
  Settle();
  login->Login();
  // Settle would run on until the login ends, however late. Here the attempt must have failed
  // after 31 seconds of game time, though the reply is set to take 60.
  Play(31);
  EXPECT_EQ(login->told, "connected failed3 ");
}

TEST_F(LoginTest, AGuestIsAskedWhetherTheProgressComesAlongToANewAccount) {
  EXPECT_EQ(LogIn(), "connected in ");
  const int64_t guest = login->Uid();
  EXPECT_EQ(ChangeAccount(), "") << "this device has no accounts";

  device->ReadScript(R"({"login": {"offered": true, "next": ["failed", "ok"]}})");
  const std::string before = Account();
  EXPECT_EQ(ChangeAccount(), "failed5 ");
  EXPECT_EQ(Account(), before);
  Play(10);
  EXPECT_EQ(LogIn(), "connected in ");

  EXPECT_EQ(ChangeAccount(), "asks ");
  Play(100);  // there is no hurry
  login->SendBindConfirm(true);
  Settle();
  EXPECT_EQ(login->told, "asks in ");
  // The server's number is still the guest's while the account on the device is another: the
  // progress came along. The account is known from then on, so the next change asks nothing.
  EXPECT_EQ(login->Uid(), guest);
  EXPECT_NE(Account(), before);
  EXPECT_EQ(ChangeAccount(), "in ") << "an account that is known already";
}

}  // namespace
}  // namespace GameFrame::Login
