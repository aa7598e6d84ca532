#pragma once
#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "framework/core/data/ordered_map.h"
#include "framework/core/modules/game_frame_module.h"
#include "resources/bundles/bundle_services.h"
#include "resources/loading/res_loader.h"

namespace GameFrame {

// Loads bundles for whoever asks. Every asset lies in a bundle of its own; requests for one bundle share one
// load and one record. An answer always comes, on a later frame; without a record when the bundle is missing
// or damaged.
class ResourcesModule : public GameFrameModule {
 public:
  using LoadAssetCompleteHandler = ResLoader::CompleteHandler;
  using LoadProgressHandler = SceneLoader::ProgressHandler;
  static constexpr int32_t kLoadSlots = 100;  // loads at the same time

  int32_t Priority() const override { return 119; }
  void OnUpdate(float elapseSeconds, float realElapseSeconds) override;
  void Shutdown() override;
  bool UpdatesBeforeStart() const override { return true; }

  // The name with its extension, if it has one: "data/config", "Textures/Bg/Lake.png".
  void LoadAsset(const std::string& name, LoadAssetCompleteHandler callback, AssetArgs args = {});
  // The bundle's own name.
  void LoadAssetNoExtName(const std::string& name, LoadAssetCompleteHandler callback, AssetArgs args = {});
  // A template: "UI/MainMenu/HomeUI".
  void LoadPrefab(const std::string& name, LoadAssetCompleteHandler callback, AssetArgs args = {});
  // The callbacks get no record.
  void LoadScene(const std::string& scenePath, LoadAssetCompleteHandler callback, bool isAdditive = false,
                 LoadProgressHandler progress = nullptr);

  // Of the asset with this name, extension included ("UI/MainMenu/HomeUI.prefab"). Its file closes a minute
  // later.
  void UnloadUnusedBundle(const std::string& name);
  ResourcesInfoRef GetBundleInfo(const std::string& bundleName) const;
  bool CheckLocalAssetHave(const std::string& bundleName) const;

  // Fetches a bundle that is not on the device; the download manager tells when it is there. One that is
  // being fetched already gets the priority. Returns the download's serial id, or -1 when there is nothing to
  // fetch.
  int32_t DownloadAsset(const std::string& bundleName, int32_t priority);
  void ChangeDownloadPriority(int32_t taskId, int32_t priority);

  std::shared_ptr<IBundleServices> bundleServices;

  // For the loaders.
  void EnqueueLoader(ResLoader& loader);
  ResourcesInfoRef AddResourcesInfo(const ResLoader& loader, const std::shared_ptr<AssetBundle>& bundle);
  void OnLoaderComplete(ResLoader& loader);

 private:
  void Request(const std::shared_ptr<ResLoader>& loader, LoadAssetCompleteHandler callback);

  int32_t loadSlots_ = kLoadSlots;
  std::deque<std::shared_ptr<ResLoader>> waitingLoaders_;   // for a slot
  std::vector<std::shared_ptr<ResLoader>> pendingLoaders_;  // asked for since the last pass
  OrderedMap<std::string, std::shared_ptr<AssetResLoader>> loaderDict_;
  OrderedMap<std::string, std::shared_ptr<SceneLoader>> sceneLoaders_;
  OrderedMap<std::string, ResourcesInfoRef> infoDict_;
};

}  // namespace GameFrame
