#pragma once
#include <atomic>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "resources/bundles/bundle_file.h"
#include "resources/loading/asset.h"

namespace GameFrame {

// An opened bundle with what it holds. Main thread, where nothing else is said.
class AssetBundle : public std::enable_shared_from_this<AssetBundle> {
 public:
  // Reads and unpacks the whole bundle; any thread. None, with the reason, when the file is missing or
  // damaged. A damaged asset in it is logged and missing.
  static std::shared_ptr<AssetBundle> Read(const std::string& bundleName, const std::string& path,
                                           uint64_t start, std::string& error,
                                           std::atomic<float>* share = nullptr);  // read so far, 0 to 1

  // Once after Read: makes the sprites of its atlases known, for as long as the bundle lives.
  void Open();
  bool IsInUse() const;  // sprites of it are shown somewhere

  // Whether atlases are read as finely as a large screen shows them.
  static inline std::atomic<bool> forLargeScreen = false;
  // Reads the atlases that are shown once more, when that has changed.
  void FollowScreen();

  std::vector<std::string> GetAllAssetNames() const;
  // What of it is in memory now.
  struct LoadedAsset {
    std::string name;
    AssetObject asset;
    uint64_t storedBytes;  // in the bundle's file
  };
  std::vector<LoadedAsset> GetLoadedAssets() const;
  bool Holds(std::string_view name) const { return file_->Find(name) != nullptr; }
  // Without regard to case. Reads again what had ended in the meantime; none when there is no such asset.
  AssetObject LoadAsset(std::string_view name);
  // The same, reading beside the main thread; answers at once when the asset is there.
  void LoadAssetAsync(std::string_view name, std::function<void(const AssetObject&)> whenLoaded);
  // The pixels of one sprite of an atlas; any thread. Empty when there is no such sprite.
  engine::Pixels ReadSpritePixels(std::string_view atlas, std::string_view sprite) const;

 private:
  // Makes the asset out of what was unpacked: pictures go to the graphics device.
  using Maker = std::function<AssetObject()>;
  struct Item {
    const bundles::BundleFile::Asset* source;
    Maker maker;  // unpacked and not asked for yet
    AssetMemory memory;
    bool isDamaged = false;
  };
  Maker Unpack(const bundles::BundleFile::Asset& source) const;
  const bundles::BundleFile::Asset& ForScreen(const bundles::BundleFile::Asset& source) const;
  static void Fill(Item& item, Maker maker);
  Item* Find(std::string_view name);
  static AssetObject Take(Item& item);

  std::string name_;
  std::shared_ptr<const bundles::BundleFile> file_;
  std::vector<Item> items_;
  std::vector<AssetRef<SpriteAtlas>> atlases_;
};

}  // namespace GameFrame
