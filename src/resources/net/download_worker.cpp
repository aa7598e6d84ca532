#include "resources/net/download_worker.h"

#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <set>
#include <system_error>
#include <utility>

#include "engine/base/workers.h"
#include "engine/files/files.h"
#include "framework/core/events/event.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"
#include "resources/net/agent_helpers.h"

namespace GameFrame {

// The temporary file beside the target. Only one worker at a time writes for a target.
class DownloadWorker::File {
 public:
  explicit File(const std::string& target) : target_(target), path_(target + ".download") {
    engine::files::MakeFolder(engine::files::FolderOf(path_));
    file_ =
        std::fopen(path_.c_str(), "wb");  // an old one is emptied: every download starts from its first byte
    if (!file_) Raise("open");
    Targets().insert(target_);
  }
  ~File() {
    if (file_) std::fclose(file_);
    Targets().erase(target_);
  }
  File(const File&) = delete;
  File& operator=(const File&) = delete;

  static bool IsTaken(const std::string& target) { return Targets().contains(target); }

  void Write(std::string_view bytes) {
    if (std::fwrite(bytes.data(), 1, bytes.size(), file_) != bytes.size()) Raise("write");
  }
  void Flush() {
    if (std::fflush(file_) != 0) Raise("write");
  }
  void MoveToTarget() {
    Flush();
    ::fsync(::fileno(file_));
    if (std::fclose(std::exchange(file_, nullptr)) != 0) Raise("write");
    if (std::rename(path_.c_str(), target_.c_str()) != 0) Raise("rename");
  }
  void Delete() { std::remove(path_.c_str()); }

 private:
  static std::set<std::string>& Targets() {
    // Never destroyed: workers may end with the program, after its statics.
    static auto* const targets = new std::set<std::string>;
    return *targets;
  }
  [[noreturn]] void Raise(const char* action) const {
    throw std::system_error(errno, std::generic_category(), action + (" " + path_));
  }

  std::string target_;
  std::string path_;
  std::FILE* file_ = nullptr;
};

DownloadWorker::DownloadWorker(std::shared_ptr<IDownloadAgentHelper> helper) : helper_(std::move(helper)) {
  if (!helper_) throw GameFrameException("Download agent helper is invalid.");
}
DownloadWorker::~DownloadWorker() = default;

void DownloadWorker::Initialize() {
  subscriptions_.clear();
  subscriptions_.push_back(helper_->DownloadAgentHelperUpdateBytes.Subscribe(
      [this](const DownloadAgentHelperUpdateBytesEventArgs& args) {
        OnBytes(args.GetBytes().substr(static_cast<size_t>(args.Offset), static_cast<size_t>(args.Length)));
      }));
  subscriptions_.push_back(helper_->DownloadAgentHelperUpdateLength.Subscribe(
      [this](const DownloadAgentHelperUpdateLengthEventArgs& args) { OnLength(args.DeltaLength); }));
  subscriptions_.push_back(helper_->DownloadAgentHelperComplete.Subscribe(
      [this](const DownloadAgentHelperCompleteEventArgs& args) { OnComplete(args.Length); }));
  subscriptions_.push_back(
      helper_->DownloadAgentHelperError.Subscribe([this](const DownloadAgentHelperErrorEventArgs& args) {
        Fail(args.DeleteDownloading, std::string(args.ErrorMessage));
      }));
}

void DownloadWorker::Shutdown() {
  helper_->Shutdown();
  file_.reset();
  subscriptions_.clear();
}

void DownloadWorker::Reset() {
  helper_->Reset();
  file_.reset();
  task_.reset();
  startLength_ = downloadedLength_ = savedLength_ = unflushed_ = 0;
  waitTime_ = 0;
  isWhole_ = false;
}

StartTaskStatus DownloadWorker::Start(std::shared_ptr<DownloadJob> job) {
  if (!job) throw GameFrameException("Task is invalid.");
  if (File::IsTaken(job->DownloadPath)) return StartTaskStatus::HasToWait;
  task_ = job;
  job->Status = DownloadJobStatus::Doing;
  startLength_ = downloadedLength_ = savedLength_ = unflushed_ = 0;
  waitTime_ = 0;
  isWhole_ = false;
  try {
    file_ = std::make_shared<File>(job->DownloadPath);
    if (DownloadAgentStart) DownloadAgentStart(*this);
    if (task_ == job) helper_->Download(job->DownloadUri, job->UserData);
    return StartTaskStatus::CanResume;
  } catch (...) {
    const std::string message = DescribeCurrentException();
    CLog::CodeLog("exception=" + message);
    Fail(false, message);
    return StartTaskStatus::UnknownError;
  }
}

void DownloadWorker::Update(float elapseSeconds, float realElapseSeconds) {
  if (!task_ || task_->Status != DownloadJobStatus::Doing || isWhole_) return;
  waitTime_ += realElapseSeconds;
  if (waitTime_ < task_->Timeout) return;
  CLog::CodeLog("任务超时了=" + TextValue(waitTime_).ToString());
  Fail(false, "Timeout");
}

void DownloadWorker::OnBytes(std::string_view bytes) {
  if (!file_) return;
  const int64_t most = task_->Size >= 0 ? task_->Size : LargestSize;
  if (savedLength_ + static_cast<int64_t>(bytes.size()) > most)
    return Fail(true, "The file is larger than it should be.");
  try {
    file_->Write(bytes);
    savedLength_ += static_cast<int64_t>(bytes.size());
    unflushed_ += static_cast<int64_t>(bytes.size());
    if (unflushed_ < task_->FlushSize) return;
    file_->Flush();
    unflushed_ = 0;
  } catch (...) {
    Fail(false, DescribeCurrentException());
  }
}

void DownloadWorker::OnLength(int32_t delta) {
  if (!file_) return;
  downloadedLength_ += delta;
  if (DownloadAgentUpdate) DownloadAgentUpdate(*this, delta);
}

void DownloadWorker::OnComplete(int64_t length) {
  if (!file_) return;
  downloadedLength_ = length;
  if (CurrentLength() != savedLength_) return Fail(false, "Internal download error.");
  if (task_->Size >= 0 && savedLength_ != task_->Size)
    return Fail(true, "The file is shorter than it should be.");
  helper_->Reset();
  isWhole_ = true;
  PutInPlace();
}

// The disk takes its time, and frames don't wait for it. The last hold on the file ends on the main thread.
void DownloadWorker::PutInPlace() {
  const auto problem = std::make_shared<std::string>();
  engine::Workers::RunOnDisk(
      [file = file_, problem] {
        try {
          file->MoveToTarget();
        } catch (...) {
          *problem = DescribeCurrentException();
        }
      },
      [file = file_, problem, job = task_, self = weak_from_this()] {
        const auto worker = self.lock();
        if (!worker || worker->task_ != job || worker->file_ != file) return;  // removed meanwhile
        problem->empty() ? worker->Succeed() : worker->Fail(false, *problem);
      });
}

void DownloadWorker::Succeed() {
  const auto job = task_;
  file_.reset();
  waitTime_ = 0;
  job->Status = DownloadJobStatus::Done;
  try {
    if (DownloadAgentSuccess) DownloadAgentSuccess(*this, downloadedLength_);
  } catch (...) {
    LogCallbackException();
  }
  if (task_ == job) job->Done = true;  // otherwise the callback has taken the job away
}

void DownloadWorker::Fail(bool deleteDownloading, const std::string& message) {
  const auto job = task_;
  if (!job || job->Status != DownloadJobStatus::Doing) return;
  helper_->Reset();
  if (file_ && deleteDownloading) file_->Delete();
  file_.reset();
  job->Status = DownloadJobStatus::Error;
  try {
    if (DownloadAgentFailure) DownloadAgentFailure(*this, message);
  } catch (...) {
    LogCallbackException();
  }
  if (task_ == job) job->Done = true;
}

}  // namespace GameFrame
