/*
 * Fetches a list of patch files in passes and reports once whether all arrived whole. Each file
 * becomes a task that takes one of three ways: a file already there with the right size is only
 * checked, a small one is fetched into memory, and a larger one goes through the DownloadManager.
 * All ways end in EndOne, and the one that empties tasks_ ends the pass. EndPass records the good
 * files in the cache and starts another pass for the failed ones, until none is left or the passes
 * are used up.
 */
#include "resources/patch/patch_downloads.h"

#include <memory>
#include <set>
#include <utility>

#include "engine/base/workers.h"
#include "engine/files/files.h"
#include "engine/files/many_files.h"
#include "engine/net/net.h"
#include "framework/core/storage/game_path.h"
#include "framework/core/storage/md5_utils.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "resources/bundles/bundle_services.h"
#include "resources/net/download_event_args.h"
#include "resources/net/download_manager.h"
#include "resources/patch/patch_cache.h"

namespace GameFrame {
namespace {

// 262144; a file of exactly this size still counts as small.
constexpr int64_t kSmallFile = 256 << 10;  // bytes
// Tested before each fetch, so the sum may go beyond it by one file: four files of 262144 bytes
// reach 1048576 and stop the loop, but at 1048575 one more is still sent.
constexpr size_t kMostAwaited = 1 << 20;   // bytes
constexpr double kTimeout = 60;            // seconds

}  // namespace

// `ended` must be callable, for EndPass calls it without a test. With nothing to fetch, that
// happens before Start returns.
void PatchDownloads::Start(const std::string& baseUrl, const std::vector<PatchElement>& elements,
                           std::function<void(bool isWhole)> ended) {
  baseUrl_ = baseUrl;
  ended_ = std::move(ended);
  std::vector<PatchElement> different;  // several bundles may have the same content
  std::set<std::string> digests;
  for (const PatchElement& element : elements) {
    if (!digests.insert(element.MD5).second) continue;
    different.push_back(element);
    info_.TotalBytes += static_cast<int64_t>(element.Size);
  }
  info_.Total = static_cast<int32_t>(different.size());
  CLog::Log("下载文件总个数：" + std::to_string(info_.Total));

  auto& downloads = DownloadManager::Instance();
  // These events tell of all the manager's downloads, so each handler first looks for the id in
  // tasks_ and ignores the others.
  listening_.push_back(downloads.DownloadUpdate.Subscribe(
      [this](const DownloadUpdateEventArgs& download) { Count(download); }));
  listening_.push_back(downloads.DownloadSuccess.Subscribe(
      [this](const DownloadSuccessEventArgs& download) { Check(download.SerialId); }));
  listening_.push_back(downloads.DownloadFailure.Subscribe([this](const DownloadFailureEventArgs& download) {
    if (!tasks_.contains(download.SerialId)) return;
    CLog::Warning("DownPatch下载失败事件", download.SerialId, download.ErrorMessage, download.DownloadUri);
    EndOne(download.SerialId, false);
  }));
  StartPass(different);
}

void PatchDownloads::StartPass(const std::vector<PatchElement>& elements) {
  ++passes_;
  for (const PatchElement& element : elements) {
    const Task task{element, cache_.PathOf(element)};
    const auto size = static_cast<int64_t>(element.Size);
    // The right size doesn't prove the right content, so the digest is still checked. If it
    // differs, Check deletes the file and the next pass fetches it.
    if (engine::files::Size(task.path) == size) {
      // Own ids share one map with the DownloadManager's and must not meet them; they count
      // downwards.
      tasks_[--ownId_] = task;
      Check(ownId_);
    } else if (size <= kSmallFile) {
      tasks_[--ownId_] = task;
      small_.push_back(ownId_);
    } else {
      // The server knows the file by the element's own name, while the local path may have the
      // digest added.
      const std::string address = baseUrl_ + element.ObfuscatorName;
      tasks_[DownloadManager::Instance().AddDownload(task.path, address, 0, {}, size)] = task;
    }
  }
  // Sent only when the whole list is in tasks_, since EndOne takes an empty tasks_ for the end of
  // the pass.
  FetchSmall();
  if (tasks_.empty()) EndPass();
}

// Many at once, so that frames don't come between them; not all, for the player may want something meanwhile.
void PatchDownloads::FetchSmall() {
  for (; awaited_ < kMostAwaited && !small_.empty(); small_.pop_front())
    Fetch(small_.front(), tasks_.at(small_.front()));
}

void PatchDownloads::Fetch(int32_t serialId, const Task& task) {
  engine::WebRequest request;
  request.address = baseUrl_ + task.element.ObfuscatorName;
  request.timeoutSeconds = kTimeout;
  // An answer needs no more than the size in the manifest.
  request.mostBytes = task.element.Size;
  awaited_ += task.element.Size;
  // This object may be gone when the answer comes; the handle is then empty and the answer is
  // dropped.
  const auto answered = [self = engine::Handle<PatchDownloads>(this),
                         serialId](const engine::WebAnswer& answer) {
    if (self) self->Keep(serialId, answer);
  };
  engine::Net::Send(std::move(request), answered);
}

void PatchDownloads::Keep(int32_t serialId, const engine::WebAnswer& answer) {
  const Task task = tasks_.at(serialId);
  // Frees this file's share and sends the next requests at once, before the digest is reckoned.
  awaited_ -= task.element.Size;
  FetchSmall();
  if (!answer.Good()) {
    CLog::Warning("DownPatch下载失败事件", answer.error, task.element.ObfuscatorName);
    return EndOne(serialId, false);
  }
  // Carries the result from the worker's function to the one that follows it. The first works on
  // copies and touches no member of this object.
  const auto isIntact = std::make_shared<bool>(false);
  engine::Workers::Run(
      [task, isIntact, body = answer.body] {
        // Checked before anything is written, so wrong content doesn't reach the path.
        if (MD5Utils::MD5(body) != task.element.MD5) return;
        engine::files::Put(task.path, body);
        *isIntact = true;
      },
      [self = engine::Handle<PatchDownloads>(this), isIntact, serialId] {
        if (self) self->EndOne(serialId, *isIntact);
      });
}

void PatchDownloads::Count(const DownloadBaseEventArgs& download) {
  const auto task = tasks_.find(download.SerialId);
  if (task == tasks_.end()) return;
  // Adds only what is new since the last event: after 300, a length of 500 adds 200. A download
  // that begins again from a lower length takes the difference back.
  info_.DownBytes += download.CurrentLength - std::exchange(task->second.received, download.CurrentLength);
}

void PatchDownloads::Check(int32_t serialId) {
  const auto task = tasks_.find(serialId);
  if (task == tasks_.end()) return;
  const auto isIntact = std::make_shared<bool>(false);
  engine::Workers::Run(
      [isIntact, task = task->second] {
        *isIntact = BundleAssetInfo{.LocalPath = task.path, .MD5 = task.element.MD5}.IsIntact();
        // Otherwise the next pass would find a file of the right size and check the same bad bytes
        // again.
        if (!*isIntact) engine::files::Delete(task.path);
      },
      [isIntact, serialId, self = engine::Handle<PatchDownloads>(this)] {
        if (self) self->EndOne(serialId, *isIntact);
      });
}

void PatchDownloads::EndOne(int32_t serialId, bool isIntact) {
  // The id must be in tasks_, as the members of an empty node can't be read. Taking the task out
  // first lets the test at the end see whether it was the last.
  const auto task = tasks_.extract(serialId);
  if (isIntact) {
    // Adds what the events haven't counted: 100 for a file of 1000 with 900 received, and the full
    // size for a small file, which has no such events.
    info_.DownBytes += static_cast<int64_t>(task.mapped().element.Size) - task.mapped().received;
    ++info_.DownTaskOverCount;
    fetched_.push_back(task.mapped().element);
  } else {
    // Takes back what was counted, so that the next pass doesn't count it twice.
    info_.DownBytes -= task.mapped().received;
    failed_.push_back(task.mapped().element);
  }
  if (tasks_.empty()) EndPass();
}

void PatchDownloads::EndPass() {
  if (!fetched_.empty()) engine::files::SettleLater(GamePath::Instance().PatchAseetsPath());
  cache_.CacheDownloadPatchFiles(std::exchange(fetched_, {}));
  // Emptied before StartPass, which gathers the failures of the next pass in the same member.
  const auto failed = std::exchange(failed_, {});
  if (!failed.empty() && passes_ < kMostPasses) return StartPass(failed);
  listening_.clear();
  const auto ended = std::exchange(ended_, nullptr);  // the call may end this object
  // Uses only local values, since the members may no longer exist once the call is under way.
  ended(failed.empty());
}

DownPatchInfo PatchDownloads::Info() const {
  DownPatchInfo info = info_;
  // The manager's speed, asked for anew at each call; small files are fetched without the manager
  // and are not part of it.
  info.DownSpped = DownloadManager::Instance().CurrentSpeed();
  return info;
}

}  // namespace GameFrame
