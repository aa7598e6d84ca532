/*
 * Turns requests by name into loads with a limit on how many run at once. A request finds or
 * creates the loader of its bundle, adds its callback and marks the loader as pending. OnUpdate
 * starts the pending loaders, which answer from their record or queue for a slot, and then hands
 * out free slots. When a load ends, the loader files its record here, answers, and returns its
 * slot through OnLoaderComplete.
 */
#include "resources/loading/resources_module.h"

#include <algorithm>

#include "framework/core/text/clog.h"
#include "resources/bundles/bundle_names.h"
#include "resources/loading/asset_bundle_manager.h"
#include "resources/net/download_manager.h"

namespace GameFrame {

using bundles::BundleNames;

void ResourcesModule::OnUpdate(float elapseSeconds, float realElapseSeconds) {
  // Swapped out before anything runs, so requests made by callbacks go into a fresh list and don't
  // disturb the loop over this one.
  const auto asked = std::exchange(pendingLoaders_, {});
  AssetBundleManager::Update(elapseSeconds);
  for (const auto& loader : asked) loader->Start();
  // Callbacks have asked for more: reading begins at once, but what is loaded already is answered in the next
  // frame.
  for (const auto& loader : std::exchange(pendingLoaders_, {}))
    loader->isComplete() ? pendingLoaders_.push_back(loader) : loader->Start();
  // Comes after the starts, so a loader queued in this pass can begin in the same frame. With 103
  // waiting and all 100 slots free, the last three wait until loads end.
  while (loadSlots_ > 0 && !waitingLoaders_.empty()) {
    const auto loader = waitingLoaders_.front();
    waitingLoaders_.pop_front();
    // Slots are counted before LoadBundle, so that a load answered within the call finds its slot
    // to give back.
    --loadSlots_;
    ++loader->slots;
    loader->LoadBundle();
  }
}

void ResourcesModule::Shutdown() {
  GameFrameModule::Shutdown();
  pendingLoaders_.clear();
  waitingLoaders_.clear();
  infoDict_.Clear();
  loaderDict_.Clear();
  sceneLoaders_.Clear();
  loadSlots_ = kLoadSlots;
}

// Three requests for one bundle in the same frame leave one pending entry with three callbacks,
// which are answered in the order they came.
void ResourcesModule::Request(const std::shared_ptr<ResLoader>& loader, LoadAssetCompleteHandler callback) {
  loader->onComplete.push_back(std::move(callback));
  if (std::find(pendingLoaders_.begin(), pendingLoaders_.end(), loader) == pendingLoaders_.end())
    pendingLoaders_.push_back(loader);
}

void ResourcesModule::LoadAsset(const std::string& name, LoadAssetCompleteHandler callback, AssetArgs args) {
  LoadAssetNoExtName(BundleNames::Asset(name), std::move(callback), std::move(args));
}

void ResourcesModule::LoadAssetNoExtName(const std::string& name, LoadAssetCompleteHandler callback,
                                         AssetArgs args) {
  // Lower case makes names that differ only in case share one loader and one record.
  const std::string bundleName = BundleNames::Lower(name);
  auto& loader = loaderDict_[bundleName];
  if (!loader) loader = std::make_shared<AssetResLoader>(*this, bundleName);
  // Each request replaces the args, and the loader copies them into the record when the load ends.
  // Requests answered from an existing record leave its args as they are.
  loader->args = std::move(args);
  Request(loader, std::move(callback));
}

void ResourcesModule::LoadPrefab(const std::string& name, LoadAssetCompleteHandler callback, AssetArgs args) {
  LoadAssetNoExtName(BundleNames::Prefab(name), std::move(callback), std::move(args));
}

void ResourcesModule::LoadScene(const std::string& scenePath, LoadAssetCompleteHandler callback,
                                bool isAdditive, LoadProgressHandler progress) {
  const std::string bundleName = BundleNames::Scene(scenePath);
  auto& loader = sceneLoaders_[bundleName];
  if (!loader) loader = std::make_shared<SceneLoader>(*this, bundleName);
  // Name and mode are read when the slot is granted, so the latest request before that decides
  // both. Progress handlers add up instead.
  loader->sceneName = BundleNames::Last(scenePath);
  loader->isAdditive = isAdditive;
  if (progress) loader->onProgress.push_back(std::move(progress));
  Request(loader, std::move(callback));
}

void ResourcesModule::UnloadUnusedBundle(const std::string& name) {
  CLog::Log("准备卸载资源：[" + name + "]");
  const std::string bundleName = BundleNames::Asset(name);
  // The local reference keeps the record alive until it is out of the dictionary, even when nobody
  // else holds it.
  const ResourcesInfoRef info = GetBundleInfo(bundleName);
  if (!info) return CLog::Log("卸载资源失败，未找到资源：[" + bundleName + "]");
  // Also puts the loader back to its first state, so the next request for this bundle loads it
  // anew.
  info->Unload();
  infoDict_.Remove(bundleName);
}

// The name is compared as given, while records are filed in lower case.
ResourcesInfoRef ResourcesModule::GetBundleInfo(const std::string& bundleName) const {
  const ResourcesInfoRef* info = infoDict_.Find(bundleName);
  return info ? *info : nullptr;
}

bool ResourcesModule::CheckLocalAssetHave(const std::string& bundleName) const {
  return bundleServices && bundleServices->CheckHaveLocalAsset(bundleName);
}

// Asks the services where the bundle lies, then joins a known download or adds a new one. If task
// 7 already fetches this address and priority 5 is asked for, task 7 gets priority 5 and 7 is
// returned.
int32_t ResourcesModule::DownloadAsset(const std::string& bundleName, int32_t priority) {
  if (!bundleServices) return -1;
  const BundleAssetInfo info = bundleServices->GetAssetBundleInfo(bundleName);
  // An empty remote address is the sign that there is nothing to fetch.
  if (info.RemoteURL.empty()) {
    CLog::CodeLog("不进行资源下载-因为资源已经存在与本地=" + bundleName);
    return -1;
  }
  DownloadManager& downloads = DownloadManager::Instance();
  const int32_t taskId = downloads.HaveDownTask(info.RemoteURL);
  if (taskId == -1) return downloads.AddDownload(info.LocalPath, info.RemoteURL, priority, {}, info.Size);
  ChangeDownloadPriority(taskId, priority);
  CLog::CodeLog("资源已经在等待下载中" + bundleName);
  return taskId;
}

void ResourcesModule::ChangeDownloadPriority(int32_t taskId, int32_t priority) {
  DownloadManager::Instance().ChangeDownTaskPriority(taskId, priority);
}

// Only queues; the slot is granted in OnUpdate.
void ResourcesModule::EnqueueLoader(ResLoader& loader) {
  waitingLoaders_.push_back(loader.shared_from_this());
}

ResourcesInfoRef ResourcesModule::AddResourcesInfo(const ResLoader& loader,
                                                   const std::shared_ptr<AssetBundle>& bundle) {
  auto info = std::make_shared<ResourcesInfo>(BundleNames::Lower(loader.bundleName));
  info->bundle_ = bundle;
  // Takes the place of an earlier record of the same name. Callers who still hold the old one keep
  // it.
  infoDict_[info->bundleName] = info;
  return info;
}

// Runs once per answer, after the callbacks. A scene loader with two running loads has two slots,
// and each answer returns one of them.
void ResourcesModule::OnLoaderComplete(ResLoader& loader) {
  if (loader.slots == 0) return;  // answered without a load
  --loader.slots;
  ++loadSlots_;
}

}  // namespace GameFrame
