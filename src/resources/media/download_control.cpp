#include "resources/media/download_control.h"

#include <algorithm>
#include <limits>
#include <utility>

#include "engine/files/files.h"
#include "framework/core/modules/game_frame_entry.h"
#include "framework/core/text/clog.h"
#include "resources/loading/resources_module.h"
#include "resources/net/download_manager.h"
#include "sdk/core/sdk_tool_manager.h"

namespace GameFrame {
namespace {

constexpr float kTimeoutSeconds = 30;
constexpr size_t kMostTasks = 21;
constexpr int kAheadAtOnce = 2;  // what somebody waits for needs the connection, too

ResourcesModule& Resources() {
  return *GameFrameEntry::GetModule<ResourcesModule>();
}

BundleAssetInfo InfoOf(const std::string& aseetName) {
  const auto& services = Resources().bundleServices;
  return services ? services->GetAssetBundleInfo(aseetName) : BundleAssetInfo();
}

}  // namespace

void DownloadControl::OnInit() {
  DownloadManager::Instance().Timeout = kTimeoutSeconds;
}

void DownloadControl::OnDispose() {
  listening_.clear();
  dicDownTasks_.Clear();
  ControlBase::OnDispose();
}

bool DownloadControl::GetNetworkingState() {
  return KRMSDK::SDKToolManager::Instance().GetNetworkingStateStatic() == 1;
}
bool DownloadControl::GetWifiState() {
  return GetNetworkingState() && KRMSDK::SDKToolManager::Instance().GetNetworkTypeStatic() == "wifi";
}

bool DownloadControl::HasToBeFetched(const std::string& aseetName) {
  return !InfoOf(aseetName).RemoteURL.empty();
}

std::string DownloadControl::RequestLoadAseet(const std::string& aseetName, RequestResult requestResult) {
  if (DownTask* const task = dicDownTasks_.Find(aseetName); task && task->downTaskId != -1) {
    if (!requestResult) return "";
    task->results.Add(std::move(requestResult));
    Start(aseetName, *task);
    return "";
  }
  dicDownTasks_.Remove(aseetName);  // it has waited for its turn; now is the time
  const BundleAssetInfo info = InfoOf(aseetName);
  if (info.RemoteURL.empty() || !GetNetworkingState()) {
    const std::string path = info.RemoteURL.empty() ? info.PlainPath() : "";
    const bool isHere = engine::files::Exists(path);
    if (requestResult) requestResult(aseetName, isHere);
    return isHere ? path : "";
  }
  if (!requestResult && dicDownTasks_.Count() >= kMostTasks) {
    CLog::Log("曲目下载数量达到最大值");
    return "";
  }
  Listen();
  DownTask& task = dicDownTasks_[aseetName];
  task.size = info.Size;
  if (!requestResult) {
    StartAhead();
    return "";
  }
  task.results.Add(std::move(requestResult));
  Start(aseetName, task);
  return "";
}

void DownloadControl::Listen() {
  if (!listening_.empty()) return;
  DownloadManager& downloads = DownloadManager::Instance();
  listening_.push_back(downloads.DownloadUpdate.Subscribe([this](const DownloadUpdateEventArgs& args) {
    for (auto& [name, task] : dicDownTasks_)
      if (task.downTaskId == args.SerialId && task.size > 0)
        task.progress = static_cast<float>(args.CurrentLength) / static_cast<float>(task.size);
  }));
  listening_.push_back(downloads.DownloadSuccess.Subscribe(
      [this](const DownloadSuccessEventArgs& args) { DownloadOver(args, true); }));
  listening_.push_back(downloads.DownloadFailure.Subscribe([this](const DownloadFailureEventArgs& args) {
    if (!NamesOf(args.SerialId).empty())
      CLog::Warning("下载失败：" + args.DownloadUri + "==" + args.ErrorMessage);
    DownloadOver(args, false);
  }));
}

// One that waits in the manager's queue moves to its front.
void DownloadControl::Start(const std::string& aseetName, DownTask& task) {
  const int32_t priority = task.results.IsEmpty() ? 0 : std::numeric_limits<int32_t>::max();
  task.downTaskId = Resources().DownloadAsset(aseetName, priority);
}

void DownloadControl::StartAhead() {
  int running = 0;
  for (const auto& [name, task] : dicDownTasks_) running += task.downTaskId != -1;
  for (auto item = dicDownTasks_.begin(); item != dicDownTasks_.end() && running < kAheadAtOnce;) {
    auto& [name, task] = *item++;
    if (task.downTaskId != -1) continue;
    Start(name, task);
    if (task.downTaskId == -1)
      dicDownTasks_.Remove(std::string(name));  // it has come under another name
    else
      ++running;
  }
}

std::vector<std::string> DownloadControl::NamesOf(int32_t downTaskId) const {
  std::vector<std::string> names;
  for (const auto& [name, task] : dicDownTasks_)
    if (task.downTaskId == downTaskId) names.push_back(name);
  return names;
}

void DownloadControl::DownloadOver(const DownloadBaseEventArgs& download, bool isHere) {
  for (const std::string& name : NamesOf(download.SerialId)) {
    const bool isIntact = isHere && Resources().bundleServices->CheckContentIntegrity(name);
    if (isHere && !isIntact) {
      CLog::Error("下载资源失败" + name);
      engine::files::Delete(download.DownloadPath);
    }
    ResultCallBack(name, isIntact);
  }
}

void DownloadControl::ResultCallBack(const std::string& aseetName, bool isHere) {
  DownTask* const task = dicDownTasks_.Find(aseetName);
  if (!task) return;  // called off by somebody who has just been answered
  const auto results = std::exchange(task->results, {});
  dicDownTasks_.Remove(aseetName);
  StartAhead();
  results(aseetName, isHere);
  if (dicDownTasks_.empty()) listening_.clear();
}

void DownloadControl::StopBigPictureDownTask(const std::string& aseetName) {
  const DownTask* const task = dicDownTasks_.Find(aseetName);
  if (!task) return;
  // Another asset may be the same file, and somebody may wait for that.
  if (task->downTaskId != -1 && NamesOf(task->downTaskId).size() == 1)
    DownloadManager::Instance().RemoveDownload(task->downTaskId);
  dicDownTasks_.Remove(aseetName);
  StartAhead();
  if (dicDownTasks_.empty()) listening_.clear();
}

std::optional<float> DownloadControl::DownProgress(const std::string& aseetName) const {
  const DownTask* const task = dicDownTasks_.Find(aseetName);
  if (!task || task->results.IsEmpty()) return std::nullopt;
  return task->progress;
}

}  // namespace GameFrame
