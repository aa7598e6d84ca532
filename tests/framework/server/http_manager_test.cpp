/*
 * Tests the HTTP manager against the local test server, first the order and merging of uploads,
 * then what listeners hear of good and bad answers. Replies are set for one request each, and
 * frames are run until the effect is seen.
 */
#include "fixture.h"

namespace GameFrame {
namespace {

struct Wish {
  std::string nick;
  GF_RECORD(nick)
};

TEST_F(ServerTest, UploadsOfAFewFramesLeaveAsOneAndOneAfterTheOther) {
  const std::string path = "/mini-data/data/private/update";
  // The late answer keeps the first upload under way while the next change is made.
  server.web.ServeOnce(path, {.body = "{}", .delaySeconds = 0.3});
  HttpManager& http = HttpManager::Instance();
  http.Init(server.Url());
  http.RequestUploadGameData("a", "1");
  http.RequestUploadGameData("b", "2");
  Frame();
  // Still in time for the first upload: "3" takes the place of "1", and "b" goes along in the same
  // body.
  http.RequestUploadGameData("a", "3");
  ASSERT_TRUE(WaitFor([&] { return server.web.Count(path) == 1; }));
  EXPECT_EQ(server.web.Asked().back().body, R"({"Datas":{"a":"3","b":"2"}})");

  http.RequestUploadGameData("a", "4");
  // About 50 ms, well within the 300 ms of the first answer, so the second upload has to be held
  // back here.
  for (int i = 0; i < 50; ++i) Frame();
  EXPECT_EQ(server.web.Count(path), 1) << "the newer one might arrive first";
  EXPECT_TRUE(WaitFor([&] { return server.web.Count(path) == 2; }));
}

// Each answer is told once: as what it brings, or as the reason why it brings nothing.
TEST_F(ServerTest, AnswersReachTheirProtocolOrSayWhyNot) {
  HttpManager& http = HttpManager::Instance();
  http.Init(server.Url() + "/");
  // All three listeners write into one text, so an answer told twice or in two ways shows up.
  std::string told;
  http.AddProtocol<Wish>(1001, "/wish", [&](const Wish& wish) { told += wish.nick; });
  const auto codes = Msg::GF_HttpServerErrorCode.Listen(
      [&](int32_t code, const std::string& text) { told += std::to_string(code) + text + " "; });
  const auto failures = Msg::HttpFailed.Listen(
      [&](int32_t protocol, int32_t code) { told += std::to_string(protocol) + ":" + std::to_string(code); });
  // A code of the server's own is told with its text and again as a failure, "1006who 1001:1006".
  // An answer that arrives whole but does not fit gives -2. Another status, a redirect, which is
  // not followed, or a body cut after 20 bytes gives -1, even where the text would be readable.
  const std::pair<WebServer::Reply, std::string> answers[] = {
      {{.body = R"({"msg":"","code":0,"data":{"nick":"Ann"}})"}, "Ann"},
      {{.body = R"({"msg":"who","code":1006,"data":null})"}, "1006who 1001:1006"},
      {{.body = R"({"msg":"","code":0,"data":[1]})"}, "1001:-2"},
      {{.body = "Please pay for the wireless net"}, "1001:-2"},
      {{.status = 500, .body = R"({"msg":"","code":0,"data":{"nick":"Ann"}})"}, "1001:-1"},
      {{.status = 302, .headers = {{"Location", server.web.Url("/elsewhere")}}}, "1001:-1"},
      {{.body = R"({"msg":"","code":0,"data":{"nick":"Ann"}})", .closeAfter = 20}, "1001:-1"},
  };
  for (const auto& [reply, expected] : answers) {
    told.clear();
    server.web.ServeOnce("/mini-data/wish", reply);
    http.Send(1001, Wish{"Ann"});
    WaitFor([&] { return !told.empty(); });
    // Some frames more, in which a second message about the same answer would come in.
    for (int i = 0; i < 5; ++i) Frame();
    EXPECT_EQ(told, expected) << reply.status << reply.body;
  }
}

}  // namespace
}  // namespace GameFrame
