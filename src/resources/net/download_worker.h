/*
 * Declares a pool agent that carries one DownloadJob at a time through a helper and keeps count of
 * the bytes. The pool drives it through the ITaskAgent overrides, while its owner listens through
 * four function slots. Each slot receives the worker itself, so a listener can read the job and
 * the lengths from it.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/subscription.h"
#include "framework/core/events/jobs.h"

namespace GameFrame {

class IDownloadAgentHelper;

// Fetches one file at a time: into a temporary file beside the target, which it replaces when complete and
// safe on the disk.
class DownloadWorker : public ITaskAgent<DownloadJob>, public std::enable_shared_from_this<DownloadWorker> {
 public:
  static constexpr int64_t LargestSize = int64_t{256} << 20;  // of files whose size nobody has told

  // The worker shares ownership of the helper. It must itself be held by a shared_ptr, since
  // shared_from_this throws std::bad_weak_ptr otherwise.
  explicit DownloadWorker(std::shared_ptr<IDownloadAgentHelper> helper);
  ~DownloadWorker() override;

  void Initialize() override;
  StartTaskStatus Start(std::shared_ptr<DownloadJob> job) override;
  void Update(float elapseSeconds, float realElapseSeconds) override;
  void Reset() override;
  void Shutdown() override;

  const std::shared_ptr<DownloadJob>& Task() const { return task_; }
  int64_t StartLength() const { return startLength_; }
  int64_t DownloadedLength() const { return downloadedLength_; }
  int64_t SavedLength() const { return savedLength_; }
  // Counts from the start of the file, not of this transfer: resumed at 600 with 400 bytes
  // received since, it gives 1000.
  int64_t CurrentLength() const { return startLength_ + downloadedLength_; }
  float WaitTime() const { return waitTime_; }

  std::function<void(DownloadWorker&)> DownloadAgentStart;
  std::function<void(DownloadWorker&, int32_t delta)> DownloadAgentUpdate;
  std::function<void(DownloadWorker&, int64_t length)> DownloadAgentSuccess;
  std::function<void(DownloadWorker&, const std::string& message)> DownloadAgentFailure;

 private:
  // Declared only; a shared_ptr member can hold the incomplete type, so users of this header need
  // not know it.
  class File;
  void OnBytes(std::string_view bytes);
  void OnLength(int32_t delta);
  void OnComplete(int64_t length);
  void PutInPlace();
  void Succeed();
  void Fail(bool deleteDownloading, const std::string& message);

  std::shared_ptr<IDownloadAgentHelper> helper_;
  std::shared_ptr<DownloadJob> task_;
  std::shared_ptr<File> file_;
  std::vector<engine::Subscription> subscriptions_;
  int64_t startLength_ = 0;
  int64_t downloadedLength_ = 0;
  int64_t savedLength_ = 0;
  int64_t unflushed_ = 0;
  float waitTime_ = 0;
  bool isWhole_ = false;  // and on its way to its place
};

}  // namespace GameFrame
