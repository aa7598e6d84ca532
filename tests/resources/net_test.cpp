/*
 * Drives download and web request workers through a task pool, with fakes in place of the network.
 * The pool hands a job to a free worker when it is updated, the worker passes the address to its
 * fake, and the test then raises the events that a real helper would raise. Outcomes gather in one
 * string in the order in which they come, so a result that comes twice or too late shows. The
 * speed meter is checked on its own.
 */
#include "../framework/core/fixture.h"
#include "engine/base/posted_jobs.h"
#include "engine/base/workers.h"
#include "framework/core/storage/file_manager.h"
#include "framework/core/text/game_frame_exception.h"
#include "resources/net/agent_helpers.h"
#include "resources/net/download_speed_meter.h"
#include "resources/net/download_worker.h"
#include "resources/net/web_request_worker.h"

namespace GameFrame {
namespace {

// Notes the address of a download from the beginning. The overloads with positions note nothing,
// so a worker that resumed a partial file would leave the address empty.
class FakeDownload : public IDownloadAgentHelper {
 public:
  void Download(const std::string& uri, const std::any&) override { running = uri; }
  void Download(const std::string&, int64_t, const std::any&) override {}
  void Download(const std::string&, int64_t, int64_t, const std::any&) override {}
  void Reset() override { running.clear(); }
  void Shutdown() override {}

  // The length event tells of the new bytes only, not of the total: "new " and "song" report 4
  // each, and the worker adds them up to 8.
  void Receive(const std::string& bytes) {
    const auto size = static_cast<int32_t>(bytes.size());
    DownloadAgentHelperUpdateBytes(DownloadAgentHelperUpdateBytesEventArgs::Create(bytes, 0, size));
    DownloadAgentHelperUpdateLength(DownloadAgentHelperUpdateLengthEventArgs::Create(size));
  }
  void Complete(int64_t length) {
    DownloadAgentHelperComplete(DownloadAgentHelperCompleteEventArgs::Create(length));
    engine::Workers::Finish();  // the file is on the disk
    // Runs after the workers are done, so that jobs which they posted on the way are carried out
    // before Complete returns.
    engine::RunPostedJobs();
  }
  void Break(bool deleteFile) {
    DownloadAgentHelperError(DownloadAgentHelperErrorEventArgs::Create(deleteFile, "HTTP 416"));
  }
  std::string running;
};

class Downloads : public CoreTest {
 protected:
  // The worker goes to the pool; the helper is returned, so that the test can play the server for
  // it.
  std::shared_ptr<FakeDownload> AddWorker() {
    auto helper = std::make_shared<FakeDownload>();
    auto worker = std::make_shared<DownloadWorker>(helper);
    worker->DownloadAgentUpdate = [this](DownloadWorker& from, int32_t) { length = from.CurrentLength(); };
    worker->DownloadAgentSuccess = [this](DownloadWorker&, int64_t) {
      results += "ok ";
      if (failsInCallback) throw std::runtime_error("callback");
    };
    worker->DownloadAgentFailure = [this](DownloadWorker&, const std::string& why) { results += why + " "; };
    pool.AddAgent(worker);
    return helper;
  }
  // Reads path at the moment of the call, so a test can change it between jobs. Otherwise the jobs
  // share one target.
  std::shared_ptr<DownloadJob> Add(const std::string& uri, float timeout = 300) {
    auto job = DownloadJob::Create(path, uri, 0, 4, timeout, {}, nullptr);
    pool.AddTask(job);
    return job;
  }
  std::string path = engine::files::UserFolder() + "/songs/1.mp3";
  std::string results;
  int64_t length = 0;
  bool failsInCallback = false;
  // Declared last and so destroyed first, while the fields that the callbacks write to still
  // exist.
  AgentTaskPool<DownloadJob> pool;
};

// Bytes go to a ".download" file beside the target, whose old content stays readable until the
// end. What an earlier run left there is not continued.
TEST_F(Downloads, ReplaceTheTargetWhenComplete) {
  FileManager::SaveFile(path, "old");
  FileManager::SaveFile(path + ".download", "rest of an earlier run");
  const auto helper = AddWorker();
  const auto other = AddWorker();
  const auto job = Add("a");
  Add("b");
  pool.Update(1, 1);
  EXPECT_EQ(helper->running, "a");
  EXPECT_EQ(other->running, "");  // the same file: one after the other
  helper->Receive("new ");
  helper->Receive("song");
  EXPECT_EQ(length, 8);
  EXPECT_EQ(FileManager::ReadFileText(path), "old");
  // Although the success callback throws, the job is done and the waiting one starts at the next
  // update.
  failsInCallback = true;
  helper->Complete(8);
  EXPECT_EQ(FileManager::ReadFileText(path), "new song");
  EXPECT_FALSE(FileManager::IsFileExists(path + ".download"));
  EXPECT_TRUE(job->Done);
  pool.Update(1, 1);
  EXPECT_EQ(helper->running + other->running, "b");
}

TEST_F(Downloads, FailuresLeaveTheTargetAndFreeTheAgent) {
  FileManager::SaveFile(path, "old");
  const auto helper = AddWorker();
  // Two updates, so that the agent can let go of the job before and take the new one.
  const auto start = [&] {
    pool.Update(1, 1);
    pool.Update(1, 1);
    helper->Receive("half");
  };
  Add("short");
  start();
  // Only the 4 bytes of "half" came, so completion with 9 is a failure. The partial file stays,
  // unlike after Break(true).
  helper->Complete(9);
  EXPECT_TRUE(FileManager::IsFileExists(path + ".download"));
  Add("refused");
  start();
  helper->Break(true);
  EXPECT_FALSE(FileManager::IsFileExists(path + ".download"));
  Add("slow", 5);
  start();
  // Five updates of one second without new bytes reach the limit of 5.
  for (int second = 0; second < 5; ++second) pool.Update(1, 1);
  EXPECT_EQ(results, "Internal download error. HTTP 416 Timeout ");
  pool.Update(1, 1);
  EXPECT_EQ(pool.FreeAgentCount(), 1);
  EXPECT_EQ(FileManager::ReadFileText(path), "old");

  // No folder can be made where a file is, so this job fails as it starts and leaves the pool
  // within the same update.
  path = engine::files::UserFolder() + "/songs/1.mp3/below a file";
  Add("impossible");
  pool.Update(1, 1);
  EXPECT_EQ(pool.FreeAgentCount(), 1);
  EXPECT_EQ(pool.WaitingTaskCount(), 0);
}

class FakeRequest : public IWebRequestAgentHelper {
 public:
  void Request(const std::string& uri, const std::optional<HttpHeaders>& headers) override {
    // Plays a helper that fails while starting; the worker turns the exception into a failure with
    // the same text.
    if (uri.empty()) throw std::runtime_error("no address");
    sent = "GET " + uri + (headers ? headers->at("token") : "");
  }
  void Request(const std::string& uri, const std::string& data, const std::optional<HttpHeaders>&) override {
    sent = "POST " + uri + data;
  }
  void Reset() override {}
  void Shutdown() override {}
  std::string sent;
};

TEST(WebRequests, EndOnceAndForgetTheirHeaders) {
  const auto helper = std::make_shared<FakeRequest>();
  const auto worker = std::make_shared<WebRequestWorker>(helper);
  std::string results;
  worker->WebRequestAgentSuccess = [&](WebRequestWorker&, const std::string& bytes) { results += bytes; };
  worker->WebRequestAgentFailure = [&](WebRequestWorker&, const std::string& why) { results += why; };
  AgentTaskPool<WebRequestJob> pool;
  pool.AddAgent(worker);
  // Without data the request becomes a GET, with data a POST.
  const auto add = [&](const std::string& uri, std::optional<std::string> data) {
    auto job = WebRequestJob::Create(uri, std::move(data), 0, 3, {}, nullptr, HttpHeaders{{"token", "7"}});
    pool.AddTask(job);
    pool.Update(1, 1);
    return job;
  };
  const auto job = add("/a", std::nullopt);
  EXPECT_EQ(helper->sent, "GET /a7");
  helper->WebRequestAgentHelperComplete(WebRequestAgentHelperCompleteEventArgs::Create("body."));
  // The request has ended by now, so this error must not reach the results.
  helper->WebRequestAgentHelperError(WebRequestAgentHelperErrorEventArgs::Create("too late"));
  pool.Update(1, 1);
  EXPECT_FALSE(job->HttpHead);
  add("/b", "{}");
  EXPECT_EQ(helper->sent, "POST /b{}");
  for (int second = 0; second < 4; ++second) pool.Update(1, 1);
  add("", std::nullopt);
  EXPECT_EQ(results, "body.Timeoutno address");
  EXPECT_EQ(pool.FreeAgentCount(), 1);
}

TEST(DownloadSpeed, IsTheMeanOfTheRecentPast) {  // the oldest record leaves as a whole
  DownloadSpeedMeter meter(1, 10);
  for (int frame = 0; frame < 40; ++frame) {
    meter.RecordDownloadedLength(500);
    meter.Update(0.5f, 0.5f);
  }
  // 500 bytes in half a second are 1000 a second. A record that leaves takes about a tenth of the
  // 10 seconds with it, hence the wide tolerance.
  EXPECT_NEAR(meter.CurrentSpeed(), 1000, 101);
  // 21 updates of 0.5 make 10.5 seconds, just past the 10 that the meter looks back.
  for (int frame = 0; frame < 21; ++frame) meter.Update(0.5f, 0.5f);
  EXPECT_EQ(meter.CurrentSpeed(), 0);
  EXPECT_THROW(DownloadSpeedMeter(1, 0), GameFrameException);
}

}  // namespace
}  // namespace GameFrame
