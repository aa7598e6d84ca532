#pragma once
#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/clock.h"
#include "resources/loading/asset.h"

namespace GameFrame {

namespace Utility {
// The folder of this platform's bundles; "" for platforms that have none.
std::string GetPlatformName();
}  // namespace Utility

class AssetBundle;

// A bundle in memory, on its way there, or refused.
struct LoadedAssetBundle {
  std::string bundleName;
  std::shared_ptr<AssetBundle> m_AssetBundle;  // none while it is being read, and when that failed
  int32_t m_ReferencedCount = 0;
  int32_t takes = 0;      // of these, those who asked for this bundle itself; each holds `needs`, too
  float unloadDelay = 0;  // seconds left for a bundle that nobody uses
  bool isReading = false;
  bool failed = false;                            // read again when it is asked for again
  std::vector<std::string> needs;                 // the bundles taken and released together with this one
  std::shared_ptr<std::atomic<float>> readShare;  // of the file, 0 to 1
};

// A load under way. It ends in one of the manager's passes, never in the call that asked for it.
class AssetBundleLoadOperation : public std::enable_shared_from_this<AssetBundleLoadOperation> {
 public:
  using WhenDone = std::function<void(AssetBundleLoadOperation&)>;
  virtual ~AssetBundleLoadOperation() = default;

  bool IsDone() const { return isDone_; }
  // 0 to 1, counted over the bundle and all that it needs.
  float Progress() const;
  // None when the bundle can't be loaded; it does not count as used then.
  const std::shared_ptr<AssetBundle>& GetAssetBundle() const { return bundle_; }

 protected:
  friend class AssetBundleManager;
  // Called every frame once the bundle is there with all that it needs; false as long as there is more to do.
  virtual bool GoOn() { return true; }

  std::string bundleName_;
  std::shared_ptr<AssetBundle> bundle_;

 private:
  WhenDone whenDone_;
  std::function<void(float)> onProgress_;
  bool isTaken_ = false;  // counted as a use of the bundle
  bool isDone_ = false;
};

class AssetBundleLoadAssetOperation : public AssetBundleLoadOperation {
 public:
  explicit AssetBundleLoadAssetOperation(std::string assetName) : assetName_(std::move(assetName)) {}
  const AssetObject& GetAsset() const { return asset_; }

 protected:
  bool GoOn() override;

 private:
  enum class State : uint8_t { Waiting, Loading, Loaded };
  std::string assetName_;
  AssetObject asset_;
  State state_ = State::Waiting;
};

class AssetBundleLoadLevelOperation : public AssetBundleLoadOperation {
 public:
  AssetBundleLoadLevelOperation(std::string levelName, bool isAdditive)
      : levelName_(std::move(levelName)), isAdditive_(isAdditive), start_(engine::Clock::SteadySeconds()) {}

 protected:
  bool GoOn() override;

 private:
  std::string levelName_;
  bool isAdditive_;
  double start_;
};

// Reads bundles beside the main thread, keeps them while somebody uses them and for a minute longer, each
// together with the bundles that it needs. Main thread.
class AssetBundleManager {
 public:
  enum class LogMode : uint8_t { All = 0, JustErrors = 1 };
  static inline LogMode logMode = LogMode::All;
  static constexpr float kUnloadDelay = 60;     // seconds of game time
  static constexpr float kLargeScreen = 1.25f;  // from here on, pixels a canvas unit, screens count as large

  // Until the manifest is there, all bundles are refused. Asked for again it is read anew, after a patch:
  // what is loaded then takes what it needs now, and what nobody uses is read again by the next who asks for
  // it.
  static void LoadManifest(const std::string& manifestBundleName, std::function<void(bool loaded)> whenDone);
  // Ends everything at once; open operations are dropped.
  static void Shutdown();

  // Each counts as one use of the bundle until UnloadAssetBundle, but for single atlases.
  using WhenDone = AssetBundleLoadOperation::WhenDone;
  using OnProgress = std::function<void(float progress)>;
  static void LoadAssetBundleAsync(const std::string& bundleName, WhenDone whenDone);
  static void LoadAssetAsync(const std::string& bundleName, const std::string& assetName,
                             std::function<void(const AssetObject& asset)> whenDone);
  // The progress is told every frame until the scene is there, and 1 then.
  static void LoadLevelAsync(const std::string& bundleName, const std::string& levelName, bool isAdditive,
                             WhenDone whenDone, OnProgress onProgress = nullptr);
  static void UnloadAssetBundle(const std::string& bundleName);
  // None while it or a bundle that it needs is still being read, and when it could not be read.
  static const LoadedAssetBundle* GetLoadedAssetBundle(const std::string& bundleName);
  static std::vector<std::shared_ptr<const AssetBundle>> GetAllLoadedAssetBundles();
  // None unless the bundle's file is being read.
  static const LoadedAssetBundle* GetAssetBundleWWW(const std::string& bundleName);

  // Ends finished operations in the order in which they were asked for, and lets go of what nobody uses any
  // more.
  static void Update(float elapseSeconds);

 private:
  static void Begin(std::shared_ptr<AssetBundleLoadOperation> operation, const std::string& bundleName,
                    WhenDone whenDone);
  static bool HasEnded(AssetBundleLoadOperation& operation);
};

}  // namespace GameFrame
