#include "engine/net/net.h"

#include <unistd.h>

#include <gtest/gtest.h>
#include <httplib.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "engine/base/posted_jobs.h"
#include "engine/files/files.h"
#include "engine/net/offline_net.h"

namespace engine {
namespace {

using namespace std::chrono_literals;

// A server on this machine that notes what it was sent.
class NetTest : public testing::Test {
 protected:
  NetTest() {
    server_.Get("/text", [](const httplib::Request& request, httplib::Response& response) {
      response.set_content("hello " + request.get_header_value("token"), "text/plain");
    });
    server_.Post("/echo", [](const httplib::Request& request, httplib::Response& response) {
      response.set_content("[" + request.body + "]", "text/plain");
    });
    server_.Get("/large", [](const httplib::Request&, httplib::Response& response) {
      response.set_content(std::string(300000, 'x'), "application/octet-stream");
    });
    server_.Get("/slow", [](const httplib::Request&, httplib::Response& response) {
      std::this_thread::sleep_for(600ms);
      response.set_content("late", "text/plain");
    });
    server_.Get("/moved",
                [](const httplib::Request&, httplib::Response& response) { response.set_redirect("/text"); });
    server_.Get("/trap", [](const httplib::Request&, httplib::Response& response) {
      response.set_redirect("file:///etc/hostname");
    });
    port_ = server_.bind_to_any_port("127.0.0.1");
    thread_ = std::thread([this] { server_.listen_after_bind(); });
    while (!server_.is_running()) std::this_thread::sleep_for(1ms);
  }
  ~NetTest() override {
    Net::SetBackend(nullptr);  // first, or the server waits for the kept connection
    server_.stop();
    thread_.join();
  }

  WebRequest To(const std::string& path) {
    WebRequest request;
    request.address = "http://127.0.0.1:" + std::to_string(port_) + path;
    return request;
  }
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

  httplib::Server server_;
  int port_ = 0;
  std::thread thread_;
};

TEST_F(NetTest, AsksAndPosts) {
  WebRequest request = To("/text");
  request.headers["token"] = "abc";
  const WebAnswer text = Ask(request);
  EXPECT_EQ(text.body, "hello abc");
  EXPECT_EQ(text.status, 200);
  EXPECT_EQ(text.received, 9);

  WebRequest post = To("/echo");
  post.body = std::string("a\0b", 3);
  EXPECT_EQ(Ask(post).body, std::string("[a\0b]", 5));
  post.body = "";
  EXPECT_EQ(Ask(post).body, "[]");
}

TEST_F(NetTest, BringsLargeBodiesInPieces) {
  std::string body;
  const WebAnswer answer = Ask(To("/large"), [&body](const std::string& bytes) { body += bytes; });
  EXPECT_TRUE(answer.Good());
  EXPECT_EQ(answer.received, 300000);
  EXPECT_TRUE(answer.body.empty());
  EXPECT_EQ(body, std::string(300000, 'x'));
}

TEST_F(NetTest, NamesWhatWentWrong) {
  const WebAnswer missing = Ask(To("/none"));
  EXPECT_EQ(missing.status, 404);
  EXPECT_FALSE(missing.Good());
  EXPECT_TRUE(missing.body.empty());

  WebRequest slow = To("/slow");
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
    request.ownFiles = true;
    EXPECT_EQ(Ask(request).body, "list");
  }
  files::Delete(path);
}

TEST_F(NetTest, AnAbortedTransferStaysSilent) {
  int calls = 0;
  const auto transfer = Net::Send(To("/slow"), [&calls](const WebAnswer&) { ++calls; });
  transfer->Abort();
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
  EXPECT_TRUE(ask("http://a/c").body.empty());
  EXPECT_FALSE(ask("http://a/d").Good());
}

}  // namespace
}  // namespace engine
