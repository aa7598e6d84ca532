#pragma once

#include <any>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/base/subscription.h"
#include "framework/core/events/event.h"
#include "framework/core/events/jobs.h"
#include "resources/net/download_event_args.h"
#include "resources/net/download_speed_meter.h"

namespace GameFrame {

class DownloadWorker;

// Fetches files into local files, in the background. They wait in one queue, highest priority first, and some
// twenty are fetched at a time. A file takes its place when it is whole; a failure leaves there what was.
// Every download ends with DownloadSuccess or DownloadFailure, unless it is removed. Main thread.
class DownloadManager {
 public:
  static constexpr int32_t DefaultFlushSize = 1 << 20;

  static DownloadManager& Instance();
  static void Shutdown();  // no event follows; the next use makes a fresh one

  // Returns its serial id. A file that hasn't `size` bytes is a failure; with -1 any size will do that is not
  // absurd. Raises for an empty path or address.
  int32_t AddDownload(const std::string& downloadPath, const std::string& downloadUri, int32_t priority = 0,
                      std::any userData = {}, int64_t size = -1);
  bool RemoveDownload(int32_t serialId);  // no event follows
  void RemoveAllDownloads();

  int32_t HaveDownTask(const std::string& downloadUri) const;  // the serial id, or -1
  bool HaveDownTask(int32_t serialId) const { return taskPool_.HaveDownTask(serialId); }
  // Of one that still waits.
  void ChangeDownTaskPriority(int32_t serialId, int32_t priority) {
    taskPool_.ChangeTaskPriority(serialId, priority);
  }
  std::vector<TaskInfo> GetAllDownloadInfos() const { return taskPool_.GetAllTaskInfos(); }

  Event<const DownloadStartEventArgs&> DownloadStart;
  Event<const DownloadUpdateEventArgs&> DownloadUpdate;
  Event<const DownloadSuccessEventArgs&> DownloadSuccess;
  Event<const DownloadFailureEventArgs&> DownloadFailure;

  // Of downloads added from now on.
  int32_t FlushSize = DefaultFlushSize;  // bytes
  float Timeout = 300;                   // seconds for the whole file; large ones have more

  float CurrentSpeed() const { return speedMeter_.CurrentSpeed(); }  // bytes per second
  TaskPool& Tasks() { return taskPool_; }

 private:
  DownloadManager();
  void Update(float elapseSeconds, float realElapseSeconds);
  void AddDownloadAgentHelper();
  void Forget(int32_t serialId);

  AgentTaskPool<DownloadJob> taskPool_;
  DownloadSpeedMeter speedMeter_{1, 10};
  std::map<std::string, int32_t> uriTaskMap_;  // the first one for each address
  engine::Subscription everyFrame_;
};

}  // namespace GameFrame
