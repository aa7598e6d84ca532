/*
 * Sends requests through Net to a small web server in the same process and checks bodies, errors,
 * redirects and aborts. Answers arrive as posted jobs, so nothing is delivered until the test's
 * own thread calls RunPostedJobs; Ask does this until its answer is there. The last test swaps the
 * backend for one with stored answers and uses the same Ask.
 */
#include "engine/net/net.h"

#include <unistd.h>

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/base/posted_jobs.h"
#include "engine/files/files.h"
#include "engine/net/offline_net.h"
#include "support/web_server.h"

namespace engine {
namespace {

using namespace std::chrono_literals;

class NetTest : public testing::Test {
 protected:
  NetTest() {
    server_.Answer("/text", [](const WebServer::Request& request) {
      const auto token = request.headers.find("token");
      // Without a token the reply is "hello ", which shows whether the header came along.
      return WebServer::Reply{.body = "hello " + (token == request.headers.end() ? "" : token->second)};
    });
    server_.Answer("/echo", [](const WebServer::Request& request) {
      return WebServer::Reply{.body = "[" + request.body + "]"};
    });
    server_.Serve("/large", {.body = std::string(300000, 'x')});
    server_.Serve("/slow", {.body = "late", .delaySeconds = 0.6});
    server_.Serve("/moved", {.status = 302, .headers = {{"Location", "/text"}}});
    // Leads from the web to a local file, which must not be followed.
    server_.Serve("/trap", {.status = 302, .headers = {{"Location", "file:///etc/hostname"}}});
    // The connection ends after 20000 of 50000 bytes.
    server_.Serve("/broken", {.body = std::string(50000, 'x'), .closeAfter = 20000});
  }

  WebRequest To(const std::string& path) {
    WebRequest request;
    request.address = server_.Url(path);
    return request;
  }
  // Sends and waits, running posted jobs about every millisecond, for 3000 rounds at most. No
  // answer at all fails the count below, and so do two that arrive in the same round.
  WebAnswer Ask(WebRequest request, WebTransfer::OnPiece onPiece = nullptr) {
    WebAnswer got;
    int answers = 0;
    Net::Send(
        std::move(request), [&](const WebAnswer& answer) { got = answer, ++answers; }, std::move(onPiece));
    for (int i = 0; i < 3000 && answers == 0; ++i) {
      std::this_thread::sleep_for(1ms);
      RunPostedJobs();
    }
    EXPECT_EQ(answers, 1);
    return got;
  }

  WebServer server_;
};

TEST_F(NetTest, AsksAndPosts) {
  WebRequest request = To("/text");
  request.headers["token"] = "abc";
  const WebAnswer text = Ask(request);
  EXPECT_EQ(text.body, "hello abc");
  EXPECT_EQ(text.status, 200);
  // "hello abc" has 9 bytes.
  EXPECT_EQ(text.received, 9);

  WebRequest post = To("/echo");
  // Three bytes with a zero in the middle; with the brackets 5 must come back.
  post.body = std::string("a\0b", 3);
  EXPECT_EQ(Ask(post).body, std::string("[a\0b]", 5));
  // An empty body is still a body and has to reach the server.
  post.body = "";
  EXPECT_EQ(Ask(post).body, "[]");
}

TEST_F(NetTest, BringsLargeBodiesInPieces) {
  std::string body;
  const WebAnswer answer = Ask(To("/large"), [&body](const std::string& bytes) { body += bytes; });
  EXPECT_TRUE(answer.Good());
  EXPECT_EQ(answer.received, 300000);
  // What went to onPiece is not collected a second time in the answer; received still counts it.
  EXPECT_TRUE(answer.body.empty());
  EXPECT_EQ(body, std::string(300000, 'x'));
}

TEST_F(NetTest, NamesWhatWentWrong) {
  const WebAnswer missing = Ask(To("/none"));
  EXPECT_EQ(missing.status, 404);
  EXPECT_FALSE(missing.Good());
  // The page that comes with an error is not passed on as a body.
  EXPECT_TRUE(missing.body.empty());
  EXPECT_FALSE(Ask(To("/broken")).Good());

  WebRequest slow = To("/slow");
  // Shorter than the 0.6 seconds the server takes.
  slow.timeoutSeconds = 0.1;
  EXPECT_EQ(Ask(slow).error, "Timeout");

  WebRequest nobody;
  nobody.address = "http://127.0.0.1:1/";
  EXPECT_FALSE(Ask(nobody).Good());
}

TEST_F(NetTest, AddressesFromOutsideReachNoFilesAndNoOtherHostGetsTheHeaders) {
  WebRequest file;
  file.address = "file:///etc/hostname";
  EXPECT_FALSE(Ask(file).Good());
  EXPECT_FALSE(Ask(To("/trap")).Good());
  // A redirect is followed when the request has no headers of its own. With a token it is refused,
  // even though the target here is the same server.
  EXPECT_EQ(Ask(To("/moved")).body, "hello ");
  WebRequest secret = To("/moved");
  secret.headers["token"] = "abc";
  EXPECT_FALSE(Ask(secret).Good());
}

TEST_F(NetTest, ReadsOwnFiles) {
  const std::string path = testing::TempDir() + std::to_string(getpid()) + "net_test_file";
  files::Replace(path, "list");
  for (const std::string& address : {path, "file://" + path}) {
    WebRequest request;
    request.address = address;
    // The same kind of address fails without this flag, as the test above shows.
    request.ownFiles = true;
    EXPECT_EQ(Ask(request).body, "list");
  }
  files::Delete(path);
}

TEST_F(NetTest, AnAbortedTransferStaysSilent) {
  int calls = 0;
  const auto transfer = Net::Send(To("/slow"), [&calls](const WebAnswer&) { ++calls; });
  transfer->Abort();
  // A second slow request takes at least as long as the aborted one would have, so a stray answer
  // would have shown up by then.
  EXPECT_TRUE(Ask(To("/slow")).Good());
  EXPECT_EQ(calls, 0);
}

TEST_F(NetTest, TheOfflineNetKnowsItsAnswersOnly) {
  auto offline = std::make_unique<OfflineNet>();
  offline->SetAnswer("http://a/b", 200, "stored");
  offline->SetAnswer("http://a/c", 500, "trouble");
  Net::SetBackend(std::move(offline));
  const auto ask = [this](const std::string& address) {
    WebRequest request;
    request.address = address;
    return Ask(request);
  };
  EXPECT_EQ(ask("http://a/b").body, "stored");
  EXPECT_EQ(ask("http://a/c").status, 500);
  // As with the real net, the body stored for a 500 is held back.
  EXPECT_TRUE(ask("http://a/c").body.empty());
  EXPECT_FALSE(ask("http://a/d").Good());
}

}  // namespace
}  // namespace engine
