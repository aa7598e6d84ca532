#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace GameFrame {

// Where a bundle is loaded from, and where it can be fetched when it is not on the device.
struct BundleAssetInfo {
  std::string BundleName;
  std::string LocalPath;  // a path or a "file://" address; empty: not on the device
  std::string RemoteURL;  // empty: nothing to fetch
  int32_t Version = 0;
  bool IsEncrypAB = false;  // the bundle begins behind 32 leading bytes
  int64_t Size = -1;        // of the file to fetch; -1: unknown
  std::string MD5;          // of the file; empty: unknown

  std::string PlainPath() const {
    constexpr std::string_view scheme = "file://";
    return LocalPath.starts_with(scheme) ? LocalPath.substr(scheme.size()) : LocalPath;
  }
  // Whether the local file has the content that it should have; reads all of it. Any thread.
  bool IsIntact() const;
};

// Knows the place of every bundle. The shipped list answers first; once the game has looked for patches, the
// patch manager takes its place in ResourcesModule::bundleServices.
class IBundleServices {
 public:
  virtual ~IBundleServices() = default;
  virtual bool CheckContentIntegrity(const std::string& bundleName) = 0;
  virtual BundleAssetInfo GetAssetBundleInfo(const std::string& bundleName) = 0;
  virtual bool CheckHaveLocalAsset(const std::string& bundleName) = 0;
  // The bundle's file can't be read. True when there is another one now.
  virtual bool ReplaceDamaged(const std::string& bundleName) { return false; }
};

}  // namespace GameFrame
