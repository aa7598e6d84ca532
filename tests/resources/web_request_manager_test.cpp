/*
 * Tests the web request manager without a network. A backend made for the test keeps each started
 * transfer in the fixture's list, and a test answers one by its place there and steps the frames
 * by hand. The handlers write name, code and body or error into one string, so a single comparison
 * shows what was told, how often and in which order.
 */
#include "resources/net/web_request_manager.h"

#include "../framework/core/fixture.h"
#include "engine/base/posted_jobs.h"
#include "engine/net/net.h"
#include "engine/time/game_time.h"
#include "framework/core/modules/update_manager.h"
#include "framework/core/text/game_frame_exception.h"
#include "resources/net/web_request_event_args.h"

namespace GameFrame {
namespace {

using engine::WebTransfer;

// A net that keeps what it was given until the test answers.
class Line : public engine::NetBackend {
 public:
  explicit Line(std::vector<std::shared_ptr<WebTransfer>>& sent) : sent_(sent) {}
  void Start(std::shared_ptr<WebTransfer> transfer) override { sent_.push_back(std::move(transfer)); }

 private:
  std::vector<std::shared_ptr<WebTransfer>>& sent_;
};

class WebRequestManagerTest : public CoreTest {
 protected:
  WebRequestManagerTest() { engine::Net::SetBackend(std::make_unique<Line>(sent)); }
  // The backend refers to the list in this fixture, so it is taken out while that list still
  // exists.
  ~WebRequestManagerTest() override { engine::Net::SetBackend(nullptr); }

  void Frame(double seconds = 0.01) {
    // Begin takes the running total, not the step. Posted jobs run before the update, so what they
    // bring is handled in the same frame.
    engine::GameTime().Begin(clock += seconds);
    engine::RunPostedJobs();
    UpdateManager::Instance().Update();
  }
  void Answer(size_t place, const std::string& body, const std::string& error = "") {
    engine::NetBackend::PassAnswer(sent.at(place), {.body = body, .error = error});
    Frame();
  }
  WebRequestManager::ResultHandler Note(const std::string& name) {
    // Code 0 is a start, 1 a success and 2 a failure: a request d that gets an answer notes d0,
    // later d1body.
    return [this, name](int32_t code, GameFrameEventArgs& args) {
      results += name + std::to_string(code);
      if (const auto* success = dynamic_cast<WebRequestSuccessEventArgs*>(&args))
        results += success->GetWebResponseBytes();
      if (const auto* failure = dynamic_cast<WebRequestFailureEventArgs*>(&args))
        results += failure->ErrorMessage;
      results += ' ';
    };
  }

  std::vector<std::shared_ptr<WebTransfer>> sent;
  std::string results;
  double clock = 0;
  WebRequestManager& manager = WebRequestManager::Instance();
};

TEST_F(WebRequestManagerTest, RunsSoManyAtATimeAndTellsEachOnce) {
  EXPECT_THROW(manager.AddWebRequest("", nullptr), GameFrameException);
  manager.Tasks().Capacity = 2;
  Frame();
  manager.AddWebRequest("http://a", Note("a"));
  const int32_t removed = manager.AddWebRequest("http://b", "", 0, {}, Note("b"));
  manager.AddWebRequest("http://c", Note("c"));
  // Only two run at a time: d goes first for its priority of 5, then a. c waits until d is
  // answered, and b is removed while waiting, so it is never sent.
  manager.AddWebRequest("http://d", std::nullopt, 5, {}, Note("d"));
  Frame();
  EXPECT_EQ(results, "d0 a0 ");
  EXPECT_EQ(manager.Tasks().TotalAgentCount(), 2);
  EXPECT_TRUE(manager.RemoveWebRequest(removed));
  EXPECT_FALSE(manager.RemoveWebRequest(removed));
  Answer(0, "body");
  Answer(1, "", "no such page");
  Frame();
  EXPECT_EQ(results, "d0 a0 d1body c0 a2no such page ");
  EXPECT_EQ(sent.size(), 3u);
}

TEST_F(WebRequestManagerTest, TimeRunsOutAlsoWhileTheGameStandsStill) {
  engine::GameTime().SetTimeScale(0);
  manager.Timeout = 3;
  Frame();
  manager.AddWebRequest("http://slow", Note("slow"));
  // The limit is taken when a request is added: slow keeps its 3 seconds although the value is 30
  // before either is sent. Four seconds then pass the first limit only.
  manager.Timeout = 30;
  manager.AddWebRequest("http://patient", Note("patient"));
  Frame();
  for (int i = 0; i < 4; ++i) Frame(1);
  Answer(0, "too late");
  EXPECT_EQ(results, "slow0 patient0 slow2Timeout ");
  EXPECT_TRUE(sent.at(0)->IsAborted());
}

TEST_F(WebRequestManagerTest, TheTokenStaysWithItsServer) {
  manager.SetRequestHeader("http://game/data", "token", "secret");
  // The number is how many token headers are expected. An address matches if it is the given one
  // or goes on with a slash, so data/get does and database doesn't; a match further inside the
  // address doesn't count.
  const std::pair<std::string, size_t> addresses[] = {{"http://game/data/get", 1},
                                                      {"http://game/data", 1},
                                                      {"http://game/database", 0},
                                                      {"http://game.evil.com/data/get", 0},
                                                      {"http://files/list?http://game/data/get", 0}};
  for (const auto& [address, tokens] : addresses) manager.AddWebRequest(address, nullptr);
  // Cleared after adding but before sending: headers are fixed on adding, so the first two
  // requests still carry the token.
  manager.ClearRequestHeader();
  manager.AddWebRequest("http://game/data/later", nullptr);
  Frame();
  for (size_t i = 0; i < std::size(addresses); ++i)
    EXPECT_EQ(sent.at(i)->request.headers.count("token"), addresses[i].second) << addresses[i].first;
  EXPECT_EQ(sent.back()->request.headers.size(), 1u);
}

}  // namespace
}  // namespace GameFrame
