#include "resources/net/download_manager.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "engine/base/reset.h"
#include "engine/time/game_time.h"
#include "framework/core/modules/update_manager.h"
#include "framework/core/text/game_frame_exception.h"
#include "resources/net/download_worker.h"
#include "resources/net/engine_web_request_download_agent_helper.h"

namespace GameFrame {
namespace {

constexpr float kSlowestPerSecond = 32 << 10;  // bytes: large files may take longer than the time-out

std::unique_ptr<DownloadManager>& Single() {
  static std::unique_ptr<DownloadManager> manager;
  return manager;
}

const engine::OnReset reset(engine::ResetStep::Modules, &DownloadManager::Shutdown);

}  // namespace

DownloadManager& DownloadManager::Instance() {
  if (!Single()) Single().reset(new DownloadManager);
  return *Single();
}
void DownloadManager::Shutdown() {
  Single().reset();
}

DownloadManager::DownloadManager()
    : everyFrame_(UpdateManager::EveryFrame(
          [this] { Update(engine::GameTime().Delta(), engine::GameTime().UnscaledDelta()); })) {}

void DownloadManager::Update(float elapseSeconds, float realElapseSeconds) {
  taskPool_.Update(elapseSeconds, realElapseSeconds);
  speedMeter_.Update(elapseSeconds, realElapseSeconds);
}

int32_t DownloadManager::AddDownload(const std::string& downloadPath, const std::string& downloadUri,
                                     int32_t priority, std::any userData, int64_t size) {
  if (downloadPath.empty()) throw GameFrameException("Download path is invalid.");
  if (downloadUri.empty()) throw GameFrameException("Download uri is invalid.");
  if (taskPool_.TotalAgentCount() <= taskPool_.Capacity &&
      taskPool_.WaitingTaskCount() >= taskPool_.FreeAgentCount())
    AddDownloadAgentHelper();
  const float timeout = std::max(Timeout, static_cast<float>(size) / kSlowestPerSecond);
  auto job = DownloadJob::Create(downloadPath, downloadUri, priority, FlushSize, timeout, std::move(userData),
                                 nullptr);
  job->Size = size;
  const int32_t serialId = job->SerialId;
  taskPool_.AddTask(std::move(job));
  uriTaskMap_.emplace(downloadUri, serialId);
  return serialId;
}

void DownloadManager::AddDownloadAgentHelper() {
  const auto worker =
      std::make_shared<DownloadWorker>(std::make_shared<EngineWebRequestDownloadAgentHelper>());
  worker->DownloadAgentStart = [this](DownloadWorker& from) {
    DownloadStart(DownloadStartEventArgs(*from.Task(), from.CurrentLength()));
  };
  worker->DownloadAgentUpdate = [this](DownloadWorker& from, int32_t delta) {
    speedMeter_.RecordDownloadedLength(delta);
    DownloadUpdate(DownloadUpdateEventArgs(*from.Task(), from.CurrentLength()));
  };
  // Forgotten first: a handler may ask for the same address again.
  worker->DownloadAgentSuccess = [this](DownloadWorker& from, int64_t) {
    Forget(from.Task()->SerialId);
    DownloadSuccess(DownloadSuccessEventArgs(*from.Task(), from.CurrentLength()));
  };
  worker->DownloadAgentFailure = [this](DownloadWorker& from, const std::string& message) {
    Forget(from.Task()->SerialId);
    DownloadFailure(DownloadFailureEventArgs(*from.Task(), message));
  };
  taskPool_.AddAgent(worker);
}

bool DownloadManager::RemoveDownload(int32_t serialId) {
  Forget(serialId);
  return taskPool_.RemoveTask(serialId);
}

void DownloadManager::RemoveAllDownloads() {
  uriTaskMap_.clear();
  taskPool_.RemoveAllTasks();
}

int32_t DownloadManager::HaveDownTask(const std::string& downloadUri) const {
  const auto found = uriTaskMap_.find(downloadUri);
  return found == uriTaskMap_.end() ? -1 : found->second;
}

void DownloadManager::Forget(int32_t serialId) {
  std::erase_if(uriTaskMap_, [serialId](const auto& entry) { return entry.second == serialId; });
}

}  // namespace GameFrame
