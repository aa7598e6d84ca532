/*
 * Carries a loader from request to answer. Start either answers at once or queues the loader at
 * the module, LoadBundle runs when the module grants a slot, and Answer calls the gathered
 * callbacks and then lets the module take the slot back. Assets are loaded once and answered from
 * their record afterwards, while scenes load on every start.
 */
#include "resources/loading/res_loader.h"

#include "framework/core/text/clog.h"
#include "framework/core/text/game_frame_exception.h"
#include "resources/loading/asset_bundle_manager.h"
#include "resources/loading/resources_module.h"

namespace GameFrame {
namespace {

// Runs over a copy, since a handler may ask for more and so change the list. An exception is
// logged and the remaining handlers still get their call.
template <class Handlers, class... Args>
void CallAll(const Handlers& handlers, const Args&... args) {
  const auto called = handlers;
  for (const auto& handler : called) {
    try {
      if (handler) handler(args...);
    } catch (...) {
      CLog::Error(DescribeCurrentException());
    }
  }
}

}  // namespace

void ResLoader::Answer(const ResourcesInfoRef& info) {
  // The list is emptied before the calls, so a request made inside a callback waits for the next
  // answer instead of being lost.
  CallAll(std::exchange(onComplete, {}), info);
  module_.OnLoaderComplete(*this);
}

void AssetResLoader::Start() {
  if (state == LoadState::State_Complete) return Answer(info_);
  // The new callback is already in onComplete and is answered when the running load ends.
  if (state == LoadState::State_Loading) return;
  state = LoadState::State_Loading;
  module_.EnqueueLoader(*this);
}

void AssetResLoader::LoadBundle() {
  AssetBundleManager::LoadAssetBundleAsync(
      bundleName,
      [self = std::static_pointer_cast<AssetResLoader>(shared_from_this())](
          const AssetBundleLoadOperation& operation) { self->Loaded(operation.GetAssetBundle()); });
}

void AssetResLoader::Loaded(const std::shared_ptr<AssetBundle>& bundle) {
  CLog::CodeLog("LoadrID" + bundleName + "加载完成");
  if (!bundle) {
    // Back to the start, so that the next request tries again rather than finding a finished
    // loader without a record.
    state = LoadState::State_None;
    return Answer(nullptr);
  }
  state = LoadState::State_Complete;
  info_ = module_.AddResourcesInfo(*this, bundle);
  info_->args = args;
  // The loader holds the record, so a strong pointer back would keep both alive for good.
  info_->onUnloaded = [loader = std::weak_ptr(std::static_pointer_cast<AssetResLoader>(shared_from_this()))] {
    const auto self = loader.lock();
    if (!self) return;
    self->state = LoadState::State_None;
    self->info_.reset();
    AssetBundleManager::UnloadAssetBundle(self->bundleName);
  };
  Answer(info_);
}

// There is no test of the state: a scene asked for again during its load is queued once more, and
// one loader can then hold several slots.
void SceneLoader::Start() {
  state = LoadState::State_Loading;
  module_.EnqueueLoader(*this);
}

void SceneLoader::LoadBundle() {
  AssetBundleManager::LoadLevelAsync(
      bundleName, sceneName, isAdditive,
      [self = std::static_pointer_cast<SceneLoader>(shared_from_this())](const AssetBundleLoadOperation&) {
        // Cleared before the answer, so that progress handlers added by a callback for the next
        // load survive.
        self->onProgress.clear();
        self->state = LoadState::State_Complete;
        self->Answer(nullptr);
      },
      [self = std::static_pointer_cast<SceneLoader>(shared_from_this())](float progress) {
        CallAll(self->onProgress, progress);
      });
}

}  // namespace GameFrame
