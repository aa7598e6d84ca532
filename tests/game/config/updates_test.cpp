/*
 * Sends the same upload twice through one local server, tearing the update machinery down in
 * between. The server's count of requests runs on over both rounds, so the second passes only if
 * uploads are driven again after the teardown.
 */
#include "game/config/main/updates.h"

#include <gtest/gtest.h>

#include <chrono>
#include <string>
#include <thread>

#include "engine/base/posted_jobs.h"
#include "engine/base/reset.h"
#include "framework/core/modules/update_manager.h"
#include "framework/server/http_manager.h"
#include "support/web_server.h"

using GameFrame::HttpManager;
using GameFrame::UpdateManager;

TEST(Updates, ProgressStillGoesToTheServerWhenTheGameHasStartedAnew) {
  const std::string path = "/data/private/update";
  WebServer server;
  server.ServeOnce(path, {.delaySeconds = 30});
  const auto upload = [&](int number) {
    HttpManager::Instance().Init(server.Url());
    HttpManager::Instance().RequestUploadGameData("record", "text");
    // Gives up after 2000 sleeps of 1 ms, so a lost request fails the count instead of hanging.
    for (int frame = 0; frame < 2000 && server.Count(path) < number; ++frame) {
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      engine::RunPostedJobs();
      UpdateManager::Instance().Update();
    }
    return server.Count(path);
  };
  EXPECT_EQ(upload(1), 1);
  Proj_Pvlo::Updates::End();
  UpdateManager::Destroy();
  EXPECT_EQ(upload(2), 2);
  engine::Reset();
}
