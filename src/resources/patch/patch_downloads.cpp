#include "resources/patch/patch_downloads.h"

#include <memory>
#include <set>
#include <utility>

#include "engine/base/workers.h"
#include "engine/files/files.h"
#include "framework/core/text/clog.h"
#include "framework/core/text/text.h"
#include "resources/net/download_event_args.h"
#include "resources/net/download_manager.h"
#include "resources/patch/patch_cache.h"

namespace GameFrame {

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
    const std::string path = cache_.PathOf(element);
    const auto size = static_cast<int64_t>(element.Size);
    if (engine::files::Size(path) == size) {
      tasks_[--foundId_] = {element, path};
      Check(foundId_);
    } else {
      const std::string address = baseUrl_ + element.ObfuscatorName;
      tasks_[DownloadManager::Instance().AddDownload(path, address, 0, {}, size)] = {element, path};
    }
  }
  if (tasks_.empty()) EndPass();
}

void PatchDownloads::Count(const DownloadBaseEventArgs& download) {
  const auto task = tasks_.find(download.SerialId);
  if (task == tasks_.end()) return;
  info_.DownBytes += download.CurrentLength - std::exchange(task->second.received, download.CurrentLength);
}

void PatchDownloads::Check(int32_t serialId) {
  const auto task = tasks_.find(serialId);
  if (task == tasks_.end()) return;
  const auto isIntact = std::make_shared<bool>(false);
  engine::Workers::Run(
      [isIntact, task = task->second] {
        *isIntact = PatchCache::IsIntact(task.path, task.element);
        if (!*isIntact) engine::files::Delete(task.path);
      },
      [isIntact, serialId, self = engine::Handle<PatchDownloads>(this)] {
        if (self) self->EndOne(serialId, *isIntact);
      });
}

void PatchDownloads::EndOne(int32_t serialId, bool isIntact) {
  const auto task = tasks_.extract(serialId);
  if (isIntact) {
    ++info_.DownTaskOverCount;
    fetched_.push_back(task.mapped().element);
  } else {
    info_.DownBytes -= task.mapped().received;
    failed_.push_back(task.mapped().element);
  }
  if (tasks_.empty()) EndPass();
}

void PatchDownloads::EndPass() {
  cache_.CacheDownloadPatchFiles(std::exchange(fetched_, {}));
  const auto failed = std::exchange(failed_, {});
  if (!failed.empty() && passes_ < kMostPasses) return StartPass(failed);
  listening_.clear();
  const auto ended = std::exchange(ended_, nullptr);  // the call may end this object
  ended(failed.empty());
}

DownPatchInfo PatchDownloads::Info() const {
  DownPatchInfo info = info_;
  info.DownSpped = DownloadManager::Instance().CurrentSpeed();
  return info;
}

}  // namespace GameFrame
